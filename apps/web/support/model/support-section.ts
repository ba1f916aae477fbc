/*
 * Derives the open support section, and the filters of the inbox, from the address alone.
 */
import { INBOX_VIEWS, type InboxView } from '#contracts/support/conversations.ts';
import { type ChannelType, SUPPORT_CHANNELS } from '#contracts/support/support.ts';

/**
 * For '/app/acme/support/settings/queues' the groups hold 'settings' and 'queues'; a deeper path
 * is accepted and its rest ignored.
 */
const SECTION_PATH = /^\/app\/[^/]+\/support\/([^/?]+)(?:\/([^/?]+))?/;

export interface SupportSection {
  section: 'inbox' | 'tickets' | 'visitors' | 'analytics' | 'settings';
  page: string | null;
  channel: ChannelType | null;
  /** Null also when the address names a view that is none of the menu's. */
  view: InboxView | null;
}

export function parseSupportSection(pathname: string, search: string): SupportSection {
  const [, section, page = null] = SECTION_PATH.exec(pathname) ?? [];
  const nothing = { page: null, channel: null, view: null };
  if (section === 'settings') return { ...nothing, section, page };
  if (section === 'tickets' || section === 'visitors' || section === 'analytics')
    return { ...nothing, section };
  // A path with no section or an unknown one lands here too. An absent `view` means 'all', whereas
  // an unknown one gives null, so that no view is passed off as chosen.
  const query = new URLSearchParams(search);
  return {
    section: 'inbox',
    page: null,
    channel: SUPPORT_CHANNELS.find((channel) => channel === query.get('channel')) ?? null,
    view: INBOX_VIEWS.find((view) => view === (query.get('view') || 'all')) ?? null,
  };
}
