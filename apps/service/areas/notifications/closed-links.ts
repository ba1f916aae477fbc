import type { MemberContext } from '#service/frame/context.ts';
import { namedFor } from '#service/records/readable-records.ts';

/** How links begin that lead to what is open to few, with its word for `namedFor`. */
const THINGS = Object.entries({
  'email/m/': 'mailbox',
  'meetings?meeting=': 'meeting',
  'messages/': 'conversation',
  'sign/envelopes/': 'sign_envelopes',
  'support/inbox/': 'ticket',
  'support/tickets/': 'ticket',
});

/** Tells of a link whether it leads to something that the reader may not, or no longer, read. */
export function closedLinksFor(reader: MemberContext): (link: string) => boolean {
  // Much news can be about one thing.
  const known = new Map<string, boolean>();
  return (link) => {
    const [start, type] = THINGS.find(([beginning]) => link.startsWith(beginning)) ?? [];
    if (!start || !type) return false;
    const [id = ''] = link.slice(start.length).split(/[/?&]/, 1);
    const isClosed = known.get(id) ?? !namedFor(reader, type, id);
    known.set(id, isClosed);
    return isClosed;
  };
}
