/*
 * Gives the mail navigation its icons and finds which entry to mark as current. Addresses are
 * compared by whole path segments and by their `tab` parameter; other parameters play no part.
 */
import {
  AtSign,
  ChartColumn,
  ClipboardList,
  Funnel,
  LayoutTemplate,
  List,
  type LucideIcon,
  Mail,
  Plug,
  ReceiptText,
  Send,
  Settings,
  Users,
  Workflow,
} from 'lucide-react';
import type { ReactNode } from 'react';

/**
 * A map finds only the keys listed here, whereas a plain object would also answer to inherited
 * names such as "constructor".
 */
const MAIL_ICONS = new Map(
  Object.entries<LucideIcon>({
    overview: Mail,
    campaigns: Send,
    contacts: Users,
    lists: List,
    analytics: ChartColumn,
    senders: AtSign,
    integrations: Plug,
    settings: Settings,
    templates: LayoutTemplate,
    segments: Funnel,
    automations: Workflow,
    forms: ClipboardList,
    transactional: ReceiptText,
  }),
);

export function mailNavIcon(key: string): ReactNode {
  const Icon = MAIL_ICONS.get(key);
  return Icon ? <Icon /> : null;
}

/** The entry that says most about the current page: the longest path, then the one with its tab. */
export function bestMailNavEntry(
  entries: readonly { to: string }[],
  path: string,
  search: string,
): string | null {
  const here = readTarget(`${path}?${search.replace(/^\?/, '')}`);
  // An entry fits if its segments begin the current path: `mail/lists` fits `mail/lists/7` but not
  // `mail/listings`. An entry without a tab fits whichever tab is open.
  const matches = entries
    .map(({ to }) => ({ to, ...readTarget(to) }))
    .filter(({ segments }) => segments.every((segment, index) => segment === here.segments[index]))
    .filter(({ tab }) => tab === null || tab === here.tab);
  // Two segments score 4, or 5 with a tab, and three score 6, so a longer path outweighs a tab.
  const score = ({ segments, tab }: typeof here) => 2 * segments.length + (tab === null ? 0 : 1);
  return matches.sort((one, other) => score(other) - score(one))[0]?.to ?? null;
}

function readTarget(target: string) {
  const [path = '', query] = target.split('?');
  return { segments: path.split('/').filter(Boolean), tab: new URLSearchParams(query).get('tab') };
}
