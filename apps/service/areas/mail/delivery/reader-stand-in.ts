import { createHash } from 'node:crypto';
import { HOUR_MS, MINUTE_MS, SECOND_MS } from '#service/frame/clock.ts';
import type { MailEventType, StoredMail } from './mails.ts';

/** What will be heard of a mail, this long after it was sent. */
export interface ExpectedEvent {
  afterMs: number;
  type: MailEventType;
  detail?: string;
}

/** By what stands before the at sign, so that each bad end can be tried. */
const ENDS = new Map<string, ExpectedEvent[]>([
  ['bounce', [{ afterMs: 2 * SECOND_MS, type: 'bounced', detail: 'hard' }]],
  ['full', [{ afterMs: 2 * SECOND_MS, type: 'bounced', detail: 'soft' }]],
  [
    'complaint',
    [
      { afterMs: 2 * SECOND_MS, type: 'delivered' },
      { afterMs: MINUTE_MS, type: 'complaint' },
    ],
  ],
]);

type Delivered = Pick<StoredMail, 'email' | 'subject' | 'links' | 'tracking'>;

const OPENING = 0.46;
const CLICKING = 0.17;

/** The provider refuses `blocked@…` at once, and says nothing of `lost@…`. */
export function outcomeOf(email: string): 'sent' | 'failed' | 'unknown' {
  const mailbox = mailboxOf(email);
  if (mailbox === 'blocked') return 'failed';
  return mailbox === 'lost' ? 'unknown' : 'sent';
}

/**
 * Plays the readers. Those under `.example` read by themselves, within a day: who opens and clicks
 * follows from address and subject, so that it can be foretold. All others read in the outbox.
 */
export function expectedEvents({ email, subject, links, tracking }: Delivered): ExpectedEvent[] {
  const end = ENDS.get(mailboxOf(email));
  if (end) return end;
  const [mood, haste, taste] = chances(`${email} ${subject}`);
  const isReader = email.endsWith('.example') && mood < OPENING;
  const link = mood < CLICKING ? links[Math.floor(taste * links.length)] : undefined;
  const openedAfterMs = MINUTE_MS + Math.round(haste ** 3 * 20 * HOUR_MS);
  return [
    { afterMs: 2 * SECOND_MS, type: 'delivered' },
    ...(isReader && tracking.opens ? [{ afterMs: openedAfterMs, type: 'opened' } as const] : []),
    ...(isReader && link
      ? [{ afterMs: openedAfterMs + MINUTE_MS, type: 'clicked', detail: link } as const]
      : []),
  ];
}

function mailboxOf(email: string): string {
  return email.toLowerCase().split(/[+@]/, 1)[0] ?? '';
}

/** Three numbers from 0 to 1, always the same for the same text. */
function chances(text: string): [number, number, number] {
  const bytes = createHash('sha256').update(text).digest();
  const chance = (at: number) => bytes.readUInt32BE(at) / 2 ** 32;
  return [chance(0), chance(4), chance(8)];
}
