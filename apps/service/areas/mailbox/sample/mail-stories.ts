/*
 * Describes the sample conversations as plain data, which `sample-mail.ts` files as messages. A
 * story is one thread between a mailbox and one correspondent, and its letters give their age in
 * hours, so the mail looks equally recent whenever it is filed. Keys link the parts: a story names
 * its mailbox and labels by the keys from which their sample ids are made. Besides the written
 * stories there is a generated series that fills an archive.
 */
import type { FolderSpecialUse, MailAddress } from '#contracts/mailbox/mail.ts';
import { HOSTILE_MAIL, NEWSLETTER, NEWSLETTER_PICTURE } from './mail-markup.ts';

/**
 * One message of a story. Sender, recipient and subject are not given here, as they follow from
 * the story and from `isOwn`.
 */
export interface Letter {
  /**
   * Counted back from the time of filing. Fractions are allowed: 0.6 is 36 minutes.
   */
  hoursAgo: number;
  /**
   * Needed even where there is HTML, and it should say the same, since both are filed side by
   * side.
   */
  text: string;
  html?: string;
  /**
   * Swaps sender and recipient and files the letter under sent, whatever folder the story names.
   */
  isOwn?: boolean;
  /**
   * Left out, the letter counts as read.
   */
  unread?: boolean;
  cc?: MailAddress[];
  /** The name of an attached document. */
  pdf?: string;
  /** By the `src` that they have in the HTML. */
  pictures?: string[];
}

/**
 * One thread in one mailbox. The folder and the labels are given once and hold for all its
 * letters, except that own letters go to sent.
 */
export interface Story {
  /** Names its `sampleId('mail thread …')`. */
  key: string;
  /**
   * The key of a sample mailbox: `hello` stands for `sampleId('mailbox hello')`. That mailbox must
   * exist before the story is filed.
   */
  mailbox: string;
  /**
   * The other side throughout: sender of the received letters and recipient of the own ones.
   */
  with: MailAddress;
  /**
   * Written without a prefix; letters after the first get `Re: ` when they are filed.
   */
  subject: string;
  /**
   * Where received letters lie; the inbox if left out.
   */
  folder?: FolderSpecialUse;
  /**
   * Either `starred` or a key of `FOLDERS` in `sample-mail.ts`. Those folders are made in the
   * owner's mailbox alone, so only its stories can use them. `marina` is a folder and not a label,
   * which puts a letter in two folders at once.
   */
  labels?: string[];
  /**
   * Oldest first. The first letter bears the plain subject, and list rows take their snippet from
   * the last.
   */
  letters: Letter[];
}

const GRACE = { name: 'Grace Mwangi', address: 'hello@marina.example' };
/**
 * This address and the next are those of the sample mailboxes `manager` and `owner`. A story
 * between the two is still filed in one mailbox only, with no copy on the other side.
 */
const SARAH = { name: 'Sarah Mitchell', address: 'manager@sample.example' };
const LAYLA = { name: 'Layla Haddad', address: 'owner@sample.example' };
const STONEWORKS = { name: 'Gulf Stoneworks', address: 'orders@stoneworks.example' };

/**
 * The reading tests lean on some of these. The lobby thread needs a received, an own and again a
 * received letter, must be the newest in the owner's inbox and the only one with its word; the
 * villa thread must lie in `hello`, and the hostile one in the owner's mailbox.
 */
export const STORIES: Story[] = [
  {
    key: 'lobby',
    mailbox: 'owner',
    with: GRACE,
    subject: 'Lobby finishes: final selection',
    labels: ['starred', 'clients', 'marina'],
    letters: [
      {
        hoursAgo: 50,
        text: 'Dear Layla,\n\nThe board liked the second concept best. Could you send the fabric colours?\n\nGrace',
      },
      {
        hoursAgo: 27,
        isOwn: true,
        text: 'Here are the five colours that we propose.',
        html: '<p>Here are the five colours that we propose.</p><img src="cid:swatches" alt="Five fabric colours">',
        pictures: ['cid:swatches'],
      },
      {
        hoursAgo: 0.6,
        unread: true,
        cc: [SARAH],
        pdf: 'Lobby finishes, signed off',
        text: 'Dear Layla,\n\nWe are going with moss and sand. The signed selection is attached.\n\nPlease confirm the delivery date by Thursday. Could you also send the revised lighting quote?\n\nKind regards,\nGrace',
      },
    ],
  },
  {
    key: 'oasis',
    mailbox: 'owner',
    with: { name: 'خالد المنصوري', address: 'hello@oasis.example' },
    subject: 'موعد تسليم مخططات المعرض',
    labels: ['clients'],
    letters: [
      {
        hoursAgo: 3,
        unread: true,
        text: 'الأستاذة ليلى، تحية طيبة.\nنرجو تأكيد موعد تسليم مخططات المعرض قبل يوم الأحد.\nمع خالص التقدير، خالد',
        html: '<p>الأستاذة ليلى، تحية طيبة.</p><p>نرجو تأكيد موعد تسليم <b>مخططات المعرض</b> قبل يوم الأحد.</p><blockquote>المرحلة الأولى: 420 مترًا مربعًا</blockquote><p>مع خالص التقدير،<br>خالد</p>',
      },
    ],
  },
  {
    key: 'newsletter',
    mailbox: 'owner',
    with: { name: 'Materials Monthly', address: 'news@materials.example' },
    subject: 'Five colours for winter',
    letters: [
      {
        hoursAgo: 26,
        unread: true,
        text: 'Five colours for winter: moss, sage and burnt clay lead this season’s hotel lobbies. Travertine is back.',
        html: NEWSLETTER,
        pictures: [NEWSLETTER_PICTURE],
      },
    ],
  },
  {
    key: 'visit',
    mailbox: 'owner',
    with: { name: 'Martin Keller', address: 'martin@kellerlighting.example' },
    subject: 'Showroom visit next week',
    letters: [
      {
        hoursAgo: 75,
        text: 'Hello Layla,\n\nOur new pendants have arrived (see https://kellerlighting.example/pendants). Would Tuesday suit you?\n\nMartin',
      },
    ],
  },
  {
    key: 'budget',
    mailbox: 'owner',
    with: SARAH,
    subject: 'Studio budget for next quarter',
    letters: [
      {
        hoursAgo: 120,
        pdf: 'Studio budget',
        text: 'Layla, the draft budget is attached. Please look at the sample library line.',
      },
    ],
  },
  {
    key: 'hostile',
    mailbox: 'owner',
    folder: 'spam',
    with: { name: 'Account Security', address: 'alert@spy.example' },
    subject: 'Your account will be closed',
    letters: [
      {
        hoursAgo: 9,
        unread: true,
        text: 'Your account will be closed today. Confirm your password now.',
        html: HOSTILE_MAIL,
      },
    ],
  },
  {
    key: 'parking',
    mailbox: 'owner',
    folder: 'trash',
    with: { name: 'Harbour Tower', address: 'desk@harbourtower.example' },
    subject: 'Car park closed on Friday',
    letters: [{ hoursAgo: 400, text: 'Level 2 is closed for cleaning on Friday.' }],
  },
  {
    key: 'villa',
    mailbox: 'hello',
    with: { name: 'Nadia Rahman', address: 'nadia.rahman@mail.example' },
    subject: 'Villa renovation in Jumeirah',
    letters: [
      {
        hoursAgo: 2,
        unread: true,
        pdf: 'Floor plan',
        text: 'Hello,\n\nWe would like to renovate our ground floor. Could you send your rates?\n\nNadia',
      },
    ],
  },
  {
    key: 'chairs',
    mailbox: 'hello',
    with: { name: 'Saffron Café', address: 'hello@saffron.example' },
    subject: 'Two terrace chairs arrived damaged',
    letters: [
      {
        hoursAgo: 30,
        text: 'Two of the twelve chairs have cracked legs. Please arrange replacements.',
      },
    ],
  },
  {
    key: 'statement',
    mailbox: 'accounts',
    with: STONEWORKS,
    subject: 'Statement of account',
    letters: [
      { hoursAgo: 60, pdf: 'Statement', text: 'Your statement for last month is attached.' },
    ],
  },
  {
    key: 'review',
    mailbox: 'manager',
    with: LAYLA,
    subject: 'Design review on Monday',
    letters: [
      {
        hoursAgo: 20,
        unread: true,
        text: 'Sarah, please bring the clinic’s reception drawings to Monday’s review.',
      },
    ],
  },
  {
    key: 'survey',
    mailbox: 'employee',
    with: SARAH,
    subject: 'Site survey at Northlight',
    letters: [
      {
        hoursAgo: 5,
        unread: true,
        text: 'Yusuf, could you measure the waiting room tomorrow morning?',
      },
    ],
  },
];

/**
 * Taken in turn by the remainder of the index, so notice 5 is about the second entry.
 */
const GOODS = ['travertine slabs', 'terrazzo tiles', 'marble thresholds', 'basalt pavers'];

/** Enough for several pages of the company mailbox's archive. */
export function supplierNotices(): Story[] {
  // Numbers fall as age rises: index 0 is note 4360 from 40 hours ago, index 159 is note 4201 from
  // 8467 hours ago, nearly a year. The step of 53 hours gives each notice its own time, so their
  // order is never a tie.
  return Array.from({ length: 160 }, (_, index) => ({
    key: `notice ${index}`,
    mailbox: 'hello',
    folder: 'archive',
    with: STONEWORKS,
    subject: `Delivery note ${4360 - index}`,
    letters: [
      {
        hoursAgo: 40 + 53 * index,
        text: `Your ${GOODS[index % GOODS.length]} have left our yard.`,
      },
    ],
  }));
}
