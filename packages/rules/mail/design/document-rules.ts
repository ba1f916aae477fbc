/*
 * Creates, reads and walks email designs, and decides what marketing mail must keep. A stored
 * design is first stripped of nulls, then given a version if it needs one, then cleared of empty
 * overrides, and at the end checked by the schema, which throws on what is still wrong. Searches
 * over blocks go through walkBlocks. carriesUnsubscribe is the one test for a link to unsubscribe,
 * and both hasUnsubscribe and protectedItems build on it.
 */
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import {
  type EmailColumn,
  EmailDocument,
  type EmailSection,
} from '#contracts/mail/design/email-document.ts';
import { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import { isRecord } from '#rules/office/plain-data.ts';

/** The service puts each reader's own address in its place. */
export const UNSUBSCRIBE_TOKEN = /\{\{\s*unsubscribe_url\s*\}\}/;

/** The design itself, or its error with the list of issues that the schema found. */
export function newEmailDocument(
  settings: Partial<EmailDocumentSettings> = {},
  { withFooter = true, unsubscribe = 'Unsubscribe' } = {},
): EmailDocument {
  // Parsing fills in the settings that were not given and throws on a value out of range, such as
  // a content width of 900.
  return {
    version: 1,
    settings: EmailDocumentSettings.parse(settings),
    sections: withFooter ? [complianceSection(unsubscribe)] : [],
  };
}

/**
 * Footer and link share one section, which is what makes protectedItems protect the footer too.
 */
function complianceSection(text: string): EmailSection {
  const padding = { top: 24, right: 24, bottom: 24, left: 24 };
  const look = { align: 'center', fontSize: 12 } as const;
  const blocks: EmailBlock[] = [
    { id: newDocumentId('b'), type: 'footer', html: '', showAddress: true, ...look },
    { id: newDocumentId('b'), type: 'unsubscribe', text, ...look },
  ];
  return {
    id: newDocumentId('s'),
    type: 'section',
    padding,
    columns: [{ id: newDocumentId('c'), width: 100, blocks }],
  };
}

/** Reads a stored design of any age. What is broken fails: repairing it would hide a loss. */
export function normalizeEmailDocument(stored: unknown): EmailDocument {
  // withoutNulls gives a copy, so the assignments below do not reach the caller's object. Anything
  // that is no record becomes an empty one and fails in the schema.
  const value: Record<string, unknown> = isRecord(stored) ? withoutNulls(stored) : {};
  const { version } = value;
  if (version === undefined || (typeof version === 'number' && version < 1)) value.version = 1;
  // Designs of another version are left as they are for the schema to judge.
  if (value.version === 1) value.sections = eachOf(value.sections, withoutEmptyOverrides);
  return EmailDocument.parse(value);
}

/** A service may write null for what a design leaves unset. Gives a copy. */
export function withoutNulls<Value extends object>(value: Value): Value {
  // Returning undefined from the replacer drops a property. In an array JSON writes null again, so
  // list items keep their positions and a null among them stays.
  return JSON.parse(JSON.stringify(value, (_, inside) => inside ?? undefined));
}

/**
 * Runs before the schema has checked anything, so columns and blocks may still have any shape.
 */
function withoutEmptyOverrides(section: Record<string, unknown>) {
  const columns = eachOf(section.columns, (column) => ({
    ...column,
    blocks: eachOf(column.blocks, (block) => withoutEmpty(block, ['mobile', 'box'])),
  }));
  return { ...withoutEmpty(section, ['mobile']), columns };
}

function withoutEmpty(item: Record<string, unknown>, names: readonly string[]) {
  const isEmpty = (value: unknown) => isRecord(value) && Object.keys(value).length === 0;
  return Object.fromEntries(
    Object.entries(item).filter(([name, value]) => !(names.includes(name) && isEmpty(value))),
  );
}

function eachOf(list: unknown, change: (item: Record<string, unknown>) => unknown): unknown {
  // What is no list, or no record within one, passes through untouched, so that the schema reports
  // it.
  if (!Array.isArray(list)) return list;
  return list.map((item) => (isRecord(item) ? change(item) : item));
}

/**
 * Up to eight random characters and the last four of the time in base 36, after a prefix such as
 * s_ for sections. Nothing compares the id with those already in a document.
 */
export function newDocumentId(prefix = 'n'): string {
  const random = Math.random().toString(36).slice(2, 10);
  return `${prefix}_${random}${Date.now().toString(36).slice(-4)}`;
}

export interface PlacedBlock {
  block: EmailBlock;
  section: EmailSection;
  column: EmailColumn;
  path: { section: number; column: number; block: number };
}

/** In reading order. */
export function* walkBlocks(document: EmailDocument): Generator<PlacedBlock> {
  // Yields the document's own objects, not copies, with their positions counted from 0. As a
  // generator it lets findBlock stop at the first match.
  for (const [s, section] of document.sections.entries())
    for (const [c, column] of section.columns.entries())
      for (const [b, block] of column.blocks.entries())
        yield { block, section, column, path: { section: s, column: c, block: b } };
}

export function findBlock(document: EmailDocument, blockId: string): PlacedBlock | undefined {
  for (const placed of walkBlocks(document)) if (placed.block.id === blockId) return placed;
  return undefined;
}

export function carriesUnsubscribe(block: EmailBlock): boolean {
  if (block.type === 'unsubscribe') return true;
  const holdsHtml = block.type === 'text' || block.type === 'html' || block.type === 'footer';
  // The pattern has no global flag, so test keeps no position between calls and the same block
  // gives the same answer each time.
  return holdsHtml && UNSUBSCRIBE_TOKEN.test(block.html);
}

/** Hidden blocks count too. */
export function hasUnsubscribe(document: EmailDocument): boolean {
  return [...walkBlocks(document)].some(({ block }) => carriesUnsubscribe(block));
}

export interface ProtectedItems {
  sections: ReadonlySet<string>;
  blocks: ReadonlySet<string>;
}

/** What marketing mail must keep: the links to unsubscribe, with their sections and footers. */
export function protectedItems(document: Pick<EmailDocument, 'sections'>): ProtectedItems {
  const sections = new Set<string>();
  const blocks = new Set<string>();
  for (const section of document.sections) {
    // Blocks of all columns are taken together, so a link in one column protects a footer in
    // another.
    const inside = section.columns.flatMap((column) => column.blocks);
    if (!inside.some(carriesUnsubscribe)) continue;
    sections.add(section.id);
    for (const block of inside)
      if (block.type === 'footer' || carriesUnsubscribe(block)) blocks.add(block.id);
  }
  return { sections, blocks };
}

/**
 * The columns are built anew because a deep copy alone would keep the old ids of columns and
 * blocks, and edits look items up by id.
 */
export function cloneSection(section: EmailSection): EmailSection {
  return {
    ...structuredClone(section),
    id: newDocumentId('s'),
    columns: section.columns.map((column) => ({
      ...structuredClone(column),
      id: newDocumentId('c'),
      blocks: column.blocks.map(cloneBlock),
    })),
  };
}

export function cloneBlock(block: EmailBlock): EmailBlock {
  return { ...structuredClone(block), id: newDocumentId('b') };
}
