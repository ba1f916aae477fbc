/*
 * Holds the scripts of the sample's support conversations as plain data. Each story gives a
 * channel, a sender and timed lines, and may add what becomes of the ticket afterwards. playStory
 * turns a story into records by running its lines in array order, then applying the ticket
 * changes, the mention, the snooze and the rating. The key in STORIES becomes part of the
 * conversation's id, so other sample code can find a conversation by it; renaming "invoice", for
 * one, would break the step that marks its replies as failed.
 */
import type { ChannelType } from '#contracts/support/support.ts';
import type { Sender } from '#service/areas/support/customer/customer-messages.ts';
import type { TicketChanges } from '#service/areas/support/tickets.ts';
import { sampleId } from '#service/sample/ids.ts';
import type { SampleKey } from '#service/sample/people.ts';
import { supportId } from './sample-setup.ts';

/**
 * Both are in minutes, the unit of a line's first number: 12 * DAY - 25 is 17,255 minutes ago,
 * which is 25 minutes after a line at 12 * DAY.
 */
const [HOUR, DAY] = [60, 1440];

/**
 * A story without an agent gets no assignee from its lines, because only agent and note lines
 * assign the ticket. Its closing ticket changes are still made by somebody: playStory falls back
 * to the manager.
 */
export interface Story {
  /**
   * Also picks the channel record, through the id "channel" plus this value, so a channel of that
   * type must be set up before the story is played.
   */
  channel: ChannelType;
  /**
   * The handle tells one writer from another. The name may be left out, as in the quote story, and
   * a customerId ties the writer to a known customer.
   */
  from: Sender;
  subject: string;
  /** Takes it with their first line. */
  agent?: SampleKey;
  /**
   * Times count back from the present, so they must fall from one line to the next. The first line
   * has to be the customer's: an agent's line or a note looks up the ticket of a conversation that
   * must already be there. The last line's time also fixes when the closing changes happen.
   */
  lines: [minutesAgo: number, who: 'customer' | 'agent' | 'note', body: string][];
  /** What the agent made of the ticket after the last line. */
  ticket?: TicketChanges;
  /**
   * Names the person whose account is recorded as mentioned. playStory takes it from here and not
   * from the "@" in a note's text, so the two have to be kept in step by hand.
   */
  mentions?: SampleKey;
  /**
   * The snooze runs until one day after the present, however long ago the last line was written.
   */
  isSnoozed?: boolean;
  /**
   * Given 30 minutes after the last line, so that line must be older than this or the rating would
   * lie in the future. In the samples story the last line is 7,110 minutes old and the rating
   * 7,080.
   */
  rating?: [score: number, comment: string];
}

/**
 * Spread into the senders of two stories, invoice and marina. Two people with different handles on
 * different channels thereby belong to the same customer.
 */
const MARINA = { company: 'Marina Bay Hotels', customerId: sampleId('customer marina') };

/** Oldest first, so that the tickets' numbers rise with time. */
export const STORIES: Record<string, Story> = {
  care: {
    channel: 'email',
    from: { handle: 'j.whitfield@mail.example', displayName: 'James Whitfield' },
    subject: 'How do I care for the oak table?',
    agent: 'support',
    lines: [
      [12 * DAY, 'customer', 'Our oak table has a water ring. Can I sand it myself?'],
      [
        12 * DAY - 25,
        'agent',
        'Please don’t sand it. A soft cloth and a little hard-wax oil will lift the mark overnight.',
      ],
    ],
    ticket: { status: 'closed', priority: 'low', tags: ['care'] },
    rating: [5, 'The ring is gone.'],
  },
  samples: {
    channel: 'whatsapp',
    from: { handle: '+971 50 555 0177', displayName: 'ريم المنصوري' },
    subject: 'عينات أقمشة المجلس',
    agent: 'manager',
    lines: [
      [5 * DAY, 'customer', 'مرحباً، هل يمكن إرسال عينات أقمشة المجلس إلى المنزل؟'],
      [5 * DAY - 90, 'agent', 'بكل سرور. تصلك ست عينات غداً قبل الظهر.'],
    ],
    ticket: { status: 'resolved', tags: ['samples'] },
    rating: [4, 'خدمة لطيفة، وتمنيت رداً أسرع.'],
  },
  lamps: {
    channel: 'email',
    from: { handle: 'elena.rossi@mail.example', displayName: 'Elena Rossi' },
    subject: 'Two pendant lamps are still missing',
    agent: 'support',
    lines: [
      [28 * HOUR, 'customer', 'Six of the eight pendant lamps arrived. When do the others come?'],
      [27.5 * HOUR, 'agent', 'They are held at customs. I will write as soon as they are cleared.'],
    ],
    ticket: { tags: ['delivery'] },
    isSnoozed: true,
  },
  hinge: {
    channel: 'whatsapp',
    from: { handle: '+971 55 555 0119', displayName: 'Farah Aziz' },
    subject: 'Cabinet door does not close',
    agent: 'support',
    lines: [
      [26 * HOUR, 'customer', 'The left door of the cabinet you fitted no longer closes.'],
      [
        25.8 * HOUR,
        'agent',
        'Sorry about that. Could you send a photo of the hinge from close up?',
      ],
    ],
    ticket: { status: 'waiting', tags: ['warranty'] },
  },
  invoice: {
    channel: 'email',
    from: { handle: 'accounts@marina.example', displayName: 'Grace Mwangi', ...MARINA },
    subject: 'Our order number is missing on the invoice',
    agent: 'admin',
    lines: [
      [
        5 * HOUR,
        'customer',
        'We cannot release the payment without our order number, MB-2291, on the invoice.',
      ],
      [4.5 * HOUR, 'agent', 'Thank you, Grace. A corrected invoice will reach you today.'],
      [
        4.4 * HOUR,
        'note',
        '@Priya Nair could you note their order number for the next invoices too?',
      ],
    ],
    ticket: { queueId: supportId('queue billing'), tags: ['invoice'] },
    mentions: 'support',
  },
  marina: {
    channel: 'whatsapp',
    from: { handle: '+971 52 555 0163', displayName: 'Karim Mansour', ...MARINA },
    subject: 'Delivery of the reception desk',
    agent: 'support',
    lines: [
      [3 * HOUR, 'customer', 'Good morning. Is the reception desk still coming on Thursday?'],
      [2.9 * HOUR, 'agent', 'Good morning, Karim. Yes, between 9 and 11.'],
      [2.8 * HOUR, 'note', 'Their loading bay takes vans up to 2.4 m only.'],
      [14, 'customer', 'A large group checks in at that time. Could you come before 7 instead?'],
    ],
    ticket: { priority: 'high', tags: ['delivery'] },
  },
  leak: {
    channel: 'web',
    from: { handle: 'browser-khalid', displayName: 'خالد العتيبي' },
    subject: 'تسرّب تحت حوض المطبخ',
    lines: [
      [75, 'customer', 'يوجد تسرّب ماء تحت الحوض الذي ركّبتموه الأسبوع الماضي.'],
      [71, 'customer', 'أغلقت المحبس، وأحتاج فنياً اليوم من فضلكم.'],
    ],
    ticket: { priority: 'urgent', tags: ['warranty'] },
  },
  chair: {
    channel: 'instagram',
    from: { handle: 'mina.at.home', displayName: 'Mina Park' },
    subject: 'The green armchair',
    lines: [
      [50, 'customer', 'Love the green armchair in your last post! Do you sell it by itself?'],
    ],
  },
  quote: {
    channel: 'web',
    from: { handle: 'browser-quote' },
    subject: 'Fit-out of a small office',
    lines: [[4, 'customer', 'Hello, what would a fit-out of a 120 m² office roughly cost?']],
  },
};
