/*
 * Offers the office templates and loads their documents from JSON files in the web app's public
 * folder. Both the list of offers and the parsed documents are read synchronously on first use and
 * then kept in module state, so a changed file shows only after a restart. The list is built from
 * raw JSON, while a document that becomes an office goes through WorldSerializer.
 */
import { readFileSync } from 'node:fs';
import type { InstantOption, InstantTemplate } from '#contracts/accounts/instant.ts';
import { TEMPLATE_DESCRIPTIONS, TEMPLATE_NAMES } from '#rules/office/catalogue/template-words.ts';
import { templateUrl } from '#rules/office/catalogue/templates.ts';
import { WorldSerializer } from '#rules/office/format/world-codec.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { Refusal } from '#service/frame/refusals.ts';

interface Listing {
  key: keyof typeof TEMPLATE_DESCRIPTIONS;
  category: string;
  recommendedTeamSize?: InstantOption<'teamSize'>;
}

/** In the order in which they are offered. */
const LISTINGS: readonly Listing[] = [
  { key: 'vk-courtyard-studio', category: 'minimal', recommendedTeamSize: '1-10' },
  { key: 'startup', category: 'startup', recommendedTeamSize: '11-25' },
  { key: 'gulf-majlis', category: 'gulf', recommendedTeamSize: '1-10' },
  { key: 'vk-headquarters', category: 'campus', recommendedTeamSize: '51-100' },
  { key: 'vk-green-consulting', category: 'modern', recommendedTeamSize: '11-25' },
  { key: 'creative', category: 'creative', recommendedTeamSize: '1-10' },
  { key: 'corporate', category: 'garden', recommendedTeamSize: '11-25' },
  { key: 'meeting', category: 'training', recommendedTeamSize: '26-50' },
  { key: 'cafe', category: 'cafe', recommendedTeamSize: '11-25' },
  { key: 'executive', category: 'executive', recommendedTeamSize: '1-10' },
  { key: 'reception', category: 'social', recommendedTeamSize: '1-10' },
  { key: 'empty', category: 'minimal' },
];

/**
 * Resolves to apps/web/public/. The closing slash matters: without it, URL resolution would drop
 * "public" from paths joined to it.
 */
const PUBLIC_FOLDER = new URL('../../../web/public/', import.meta.url);

/**
 * Filled one key at a time by templateDocument. Only listed keys get in, so it can't outgrow
 * LISTINGS.
 */
const documents = new Map<string, WorldDocument>();
let offers: InstantTemplate[] | undefined;

export function offeredTemplates(): InstantTemplate[] {
  offers ??= LISTINGS.map(describe);
  return offers;
}

/** Shared among all callers: whoever changes it makes a copy. */
export function templateDocument(key: string): WorldDocument {
  // Must run before the key is used, since readTemplate builds a file path from it.
  if (!LISTINGS.some((listing) => listing.key === key)) {
    throw new Refusal(400, 'INVALID_TEMPLATE', 'There is no such template.');
  }
  const document = documents.get(key) ?? WorldSerializer.deserialize(readTemplate(key));
  documents.set(key, document);
  return document;
}

/**
 * Throws if the template's file is missing or is not JSON, and then offers stays unset, so the
 * next call tries again.
 */
function describe(listing: Listing): InstantTemplate {
  const [name, nameAr] = TEMPLATE_NAMES[listing.key];
  const [description, descriptionAr] = TEMPLATE_DESCRIPTIONS[listing.key];
  // Unchecked: validating a dozen offices only to count their rooms would hold up the first page.
  const { settings, rooms, floors }: WorldDocument = JSON.parse(readTemplate(listing.key));
  return {
    ...listing,
    name,
    nameAr,
    description,
    descriptionAr,
    preview: templateUrl(listing.key).replace(/json$/, 'webp'),
    capacity: settings.maxPlayers,
    rooms: rooms.length,
    floors: floors.length,
  };
}

function readTemplate(key: string): string {
  // The dot makes a URL with a leading slash relative: "/a/b.json" becomes "./a/b.json", inside
  // the public folder, instead of starting at the file system's root.
  return readFileSync(new URL(`.${templateUrl(key)}`, PUBLIC_FOLDER), 'utf8');
}
