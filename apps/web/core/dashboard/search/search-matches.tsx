/*
 * Turns the typed text, the member's rights and the hits of the remote search into one flat,
 * ordered list of rows. Rows for pages are built from the tables and areas known in the browser
 * and matched against the text here; people, conversations, mails and records arrive as hits and
 * are reshaped and ranked, not matched again. The builders share one row shape, so ranking,
 * keyboard and list can treat a mail like a page. Nothing is kept between calls: the same search
 * must be put together anew whenever text, hits or language change.
 */
import type { ReactNode } from 'react';
import { BOOKING_SECTION_LABELS } from '#business/bookings/section-words.ts';
import type { Membership } from '#contracts/accounts/session.ts';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { Language } from '#contracts/language.ts';
import { areaIcon, areaLabel } from '#core/dashboard/area-navigation.tsx';
import { repeatedIn } from '#core/kit/forms/use-namesakes.ts';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { canOpenArea, visibleAreas } from '#core/session/navigation-areas.ts';
import { WORLD_TEXTS } from '#core/texts/dictionary.ts';
import { ENTITY_SINGULAR } from '#core/texts/record-kinds.ts';
import { ENTITY_ROUTES, recordPath } from '#rules/records/record-paths.ts';
import { SUPPORT_CHANNEL_WORDS } from '#rules/support/channel-words.ts';
import { withoutDirections } from '#rules/texts/bidi.ts';
import { bestFirst, containsFolded, nameFit } from '#rules/texts/search-matching.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import type { RemoteHits } from './remote-search.ts';

/**
 * The key must be unique across all groups, as it serves both as React key and as part of the
 * element id; hence the prefixes such as `p:`, `sc:` and `r:`.
 */
export interface SearchRow {
  key: string;
  group: 'pages' | 'people' | 'support' | 'email' | 'records' | 'ailune';
  label: string;
  /** Finds the row too: an area's short name, such as "Home". */
  alias?: string;
  /**
   * Only shown: neither matching nor ranking looks at it.
   */
  meta?: string;
  icon?: ReactNode;
  /** Below the company's home. */
  path: string;
}

interface Search {
  /** Without blanks around it. */
  query: string;
  membership: Membership;
  language: Language;
  hits: RemoteHits;
}

const NOTHING = '—';
/**
 * Cuts the question in the label only; the path still carries the whole query.
 */
const LONGEST_QUOTE = 80;

const TEXTS = defineTexts({
  ...SUPPORT_CHANNEL_WORDS,
  askAilune: ['Ask Ailune about “{q}”', 'اسأل Ailune عن «{q}»'],
});

const WORK_PAGES = [
  { path: 'work', text: 'myWork' },
  { path: 'work/projects', text: 'projects' },
  { path: 'work/tasks', text: 'tasks' },
  { path: 'work/calendar', text: 'calendar' },
  { path: 'work/goals', text: 'goals' },
] as const;

/**
 * Each name is at once the last part of the path, part of the key and the index into the labels.
 */
const BOOKINGS_TABS = ['types', 'availability', 'widget'] as const;

/** In the order that the arrow keys follow: what bears the name first, then as the groups are here. */
export function searchRows(search: Search): SearchRow[] {
  // Without a query the areas are listed as they come, with no hits, no ranking and no assistant
  // row.
  if (!search.query) return areaPages(search);
  // Applied to pages alone. A remote hit stays even if its label lacks the query, since the label
  // need not be the text that was found.
  const matches = ({ label, alias = '' }: SearchRow) =>
    [label, alias].some((name) => containsFolded(name, search.query));
  const groups = [
    workPages(search).filter(matches),
    bookingsPages(search).filter(matches),
    peopleRows(search.hits.people),
    search.hits.support.map((hit) => conversationRow(hit, search.language)),
    search.hits.email.map(threadRow),
    recordRows(search),
    areaPages(search).filter(matches),
  ].map((rows) => bestFirst(rows, (row) => rowFit(row, search.query)));
  // Looking at the first row is enough, because each group has just been ranked by the same fit. A
  // group scores 1 or 0: if a person bears the typed name and no page does, people move ahead of
  // the pages. An empty group scores 0 and vanishes on flattening.
  const found = bestFirst(groups, ([first]) => Number(!!first && isNamed(first, search.query)));
  // Added after the ranking, so that asking the assistant stays the last row.
  return [...found.flat(), ...assistantRows(search)];
}

/** Whether it bears the name that was typed. A mail's subject is only something said about it. */
export function isNamed(row: SearchRow, query: string): boolean {
  const isThing = row.group === 'pages' || row.group === 'people' || row.group === 'records';
  return isThing && rowFit(row, query) > 0;
}

function rowFit({ label, alias = '' }: SearchRow, query: string): number {
  return Math.max(nameFit(label, query), nameFit(alias, query));
}

/**
 * The area's label and its dictionary word may differ; with the second as alias, either one finds
 * the page.
 */
function areaPages({ membership, language }: Search): SearchRow[] {
  return visibleAreas(membership).map(({ area, path, label }) => ({
    key: `page:${area}`,
    group: 'pages',
    label: areaLabel(area, language, WORLD_TEXTS[language][label]),
    alias: WORLD_TEXTS[language][label],
    icon: areaIcon(area),
    path,
  }));
}

function workPages({ language }: Search): SearchRow[] {
  return WORK_PAGES.map(({ path, text }) => ({
    // With a slash, or "My work" and the area "Work" would share a key.
    key: `page:/${path}`,
    group: 'pages',
    label: WORLD_TEXTS[language][text],
    meta: WORLD_TEXTS[language].navWork,
    icon: areaIcon('work'),
    path,
  }));
}

function bookingsPages({ membership, language }: Search): SearchRow[] {
  if (!canOpenArea(membership, 'bookings')) return [];
  const isAdmin = membership.permissions.includes('bookings.admin');
  // Without `bookings.admin` two tabs remain, types and availability.
  return BOOKINGS_TABS.filter((tab) => isAdmin || tab !== 'widget').map((tab) => ({
    key: `page:bookings/${tab}`,
    group: 'pages',
    label: BOOKING_SECTION_LABELS[tab][language],
    meta: WORLD_TEXTS[language].navBookings,
    icon: areaIcon('bookings'),
    path: `bookings/${tab}`,
  }));
}

/**
 * The email appears only beside names that occur more than once among these hits, to tell
 * namesakes apart.
 */
function peopleRows(people: RemoteHits['people']): SearchRow[] {
  const repeated = repeatedIn(people.map(({ name }) => name));
  return people.map(({ userId, name, email }) => ({
    key: `p:${userId}`,
    group: 'people',
    label: name,
    meta: repeated.has(name) ? email : undefined,
    icon: <Avatar size="sm" name={name} seed={userId} />,
    path: encoded`people?member=${userId}`,
  }));
}

function conversationRow(
  { id, subject, customer, ticket, channelType }: RemoteHits['support'][number],
  language: Language,
): SearchRow {
  // An empty subject falls through to the customer's name, and an empty name to the dash. With
  // ticket 12 and the subject "Refund" the label becomes "#12 Refund".
  const about = subject || customer.name || NOTHING;
  return {
    key: `sc:${id}`,
    group: 'support',
    label: ticket ? `#${ticket.number} ${about}` : about,
    meta: [customer.name, TEXTS.text(language, `ch_${channelType}`)].filter(Boolean).join(' · '),
    icon: areaIcon('support'),
    path: encoded`support/inbox/${id}`,
  };
}

/**
 * Mailbox and thread together make the key, so equal thread ids in two mailboxes remain two rows.
 * A subject that is missing, or empty once its direction marks are gone, shows the dash.
 */
function threadRow({ mailboxId, threadId, subject, from }: RemoteHits['email'][number]): SearchRow {
  return {
    key: `em:${mailboxId}:${threadId}`,
    group: 'email',
    label: withoutDirections(subject ?? '') || NOTHING,
    meta: withoutDirections(from),
    icon: areaIcon('email'),
    path: encoded`email/m/${mailboxId}/t/${threadId}`,
  };
}

function recordRows({ hits, membership, language }: Search): SearchRow[] {
  // A kind without a route has no page to open, and tickets also need access to the support area.
  const isOpenable = (kind: string) =>
    kind in ENTITY_ROUTES && (kind !== 'tickets' || canOpenArea(membership, 'support'));
  // Filtering comes first, so `recordPath` is asked only for kinds found among the routes. The
  // second text is the record's note, else the translated word for its kind, else the bare kind.
  return hits.records
    .filter((record) => isOpenable(record.entity_type))
    .map(({ id, name, entity_type: kind, note }) => ({
      key: `r:${id}`,
      group: 'records',
      label: name || NOTHING,
      meta: note || (ENTITY_SINGULAR[kind] ? WORLD_TEXTS[language][ENTITY_SINGULAR[kind]] : kind),
      path: recordPath(kind, id),
    }));
}

function assistantRows({ query, membership, language }: Search): SearchRow[] {
  if (!canOpenArea(membership, 'ailune')) return [];
  const label = TEXTS.text(language, 'askAilune', { q: query.slice(0, LONGEST_QUOTE) });
  return [
    {
      key: 'ailune',
      group: 'ailune',
      label,
      icon: areaIcon('ailune'),
      path: encoded`ailune?q=${query}`,
    },
  ];
}
