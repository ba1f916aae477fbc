import type { ConsentColumn } from '#contracts/mail/audience/contact-imports.ts';
import { readYesNo } from '#rules/reading/yes-no.ts';
import { plain } from './column-names.ts';
import type { Sheet } from './read-sheet.ts';

/** What a file tells of somebody's consent, the strongest first: of several answers it counts. */
const ANSWERS = ['left', 'no', 'unconfirmed', 'yes', 'unasked'] as const;
export type ConsentAnswer = (typeof ANSWERS)[number];

/** Names a column of people who want no mail, and begins a cell that says so. */
const LEFT =
  'unsub|opt(?:ed)?out|do(?:es)?not(?:bulk)?(?:e?mail|contact)|(?:mail|newsletter).*blacklist|suppress|abgemeld|desabonn|desinscri|disiscri|afgemeld|(?:تمال|مل)?غ[اىيءت]+(?:ال)?اشتراك|غيرمشترك';
const LEFT_COLUMN = new RegExp(`${LEFT}|^no(?:e?mail|marketing|newsletter)|keinewerbung`);
/** Where a column asks for mail, whatever was cancelled there is the mail. */
const LEFT_CELL = new RegExp(`^(?:${LEFT}|clean|bounce|complain|spam|cancel|withdr|revo[ck]|ملغ)`);

const ASKS_FOR_MAIL =
  /marketing|newsletter|consen[ts]|opt(?:ed)?in|subscribed|gdpr|dsgvo|rgpd|(?:receiv|accept|allow|permi|want).*mail|mail.*(?:allow|permi|ok)|abonne$|werbung|einwilligung|boletin|publici|تسويق|نشرة|عروض|رساي?ل|اشتراك/;
/** What is agreed or counted there says nothing of who wants mail, nor where a consent came from. */
const OTHER_SUBJECT =
  /sms|whatsapp|phone|telefon|fax|واتس|هاتف|(?:mail|letter)s?(?:open|click|deliver|sent)|source|quelle/;

const SUBSCRIBED =
  /^(?:subscribed|(?:double|single|confirmed)?opt(?:ed)?in|angemeldet|abonnee?|inscrite?|suscrit[oa]|iscritt[oa]|مشترك)$/;
const AGREED =
  /^(?:confirmed|active|given|granted|agreed|accepted|allowed|aktiv|erteilt|zugestimmt|موافق|نشط)$/;
const UNCONFIRMED = /^(?:pending|awaiting|unconfirmed|notconfirmed|ausstehend|بانتظار|قيدالانتظار)/;
const DENIED = /^(?:declin|denied|refus|reject|abgelehnt|رفض|مرفوض)/;
const UNKNOWN = /^(?:na|null|nil|nan|none|unknown|notasked|unbekannt|inconnu|غيرمعروف)?$/;
const DAY = /\d[./-]\d+[./-]\d/;

/** Clear enough in any column, also among tags. */
const LEFT_ANYWHERE =
  /(?:^|[,;|])\s*(?:unsubscribed?|opted?[\s_-]?out|do not e-?mail|abgemeldet|désabonnée?|désinscrite?|غير مشترك|[أا]لغى الاشتراك)\s*(?:$|[,;|])/i;

type Judge = (cell: string) => ConsentAnswer | undefined;
type Table = Pick<Sheet, 'columns' | 'rows'>;
type JudgedColumn = ConsentColumn & { judge: Judge };

/**
 * Which columns seem to tell who wants mail, and which others answer yes or no to something: whoever
 * imports the file has the last word.
 */
export function consentColumnsIn(table: Table): ConsentColumn[] {
  return judgesIn(table).map(({ judge: _, ...column }) => column);
}

/** What a row says in the chosen columns. Nothing where none of them speaks of this person. */
export function answersIn(
  table: Table,
  chosen: readonly string[],
): (row: readonly string[]) => ConsentAnswer | undefined {
  const judges = judgesIn(table).filter(({ column }) => chosen.includes(column));
  const places = judges.map(({ column, judge }) => ({ at: table.columns.indexOf(column), judge }));
  return (row) => strongest(places.map(({ at, judge }) => judge((row[at] ?? '').trim())));
}

export function strongest(
  answers: readonly (ConsentAnswer | undefined)[],
): ConsentAnswer | undefined {
  return ANSWERS.find((answer) => answers.includes(answer));
}

function judgesIn({ columns, rows }: Table): JudgedColumn[] {
  return columns.flatMap((column, place): JudgedColumn[] => {
    const cells = rows.map((row) => (row[place] ?? '').trim());
    const name = plain(column);
    if (OTHER_SUBJECT.test(name)) return [];
    if (LEFT_COLUMN.test(name)) {
      const isUsed = cells.some(isMarked);
      const judge: Judge = (cell) => (isMarked(cell) ? 'left' : undefined);
      return isUsed ? [{ column, tells: 'left', isLikely: true, judge }] : [];
    }
    const words = cells.map(plain);
    const asksForMail = ASKS_FOR_MAIL.test(name) && cells.some(isAnswer);
    if (asksForMail || words.some((word) => SUBSCRIBED.test(word))) {
      return [{ column, tells: 'agreed', isLikely: true, judge: judgeOfConsent(cells) }];
    }
    if (cells.some((cell) => LEFT_ANYWHERE.test(cell))) {
      const judge: Judge = (cell) => (LEFT_ANYWHERE.test(cell) ? 'left' : undefined);
      return [{ column, tells: 'left', isLikely: true, judge }];
    }
    const filled = cells.filter(Boolean);
    const answersYesOrNo =
      filled.length > 0 && filled.every((cell) => readYesNo(cell) !== undefined);
    return answersYesOrNo
      ? [{ column, tells: 'agreed', isLikely: false, judge: judgeOfConsent(cells) }]
      : [];
  });
}

/** A link to unsubscribe stands in everybody's row, and databases write "never" as "[]" or "0000-00-00". */
function isMarked(cell: string): boolean {
  const isBlank = !/[\p{L}\p{N}]/u.test(cell.replaceAll('0', ''));
  const isNo = readYesNo(cell) === false || /^(?:never|allow(?:ed)?)$/i.test(cell);
  return !isBlank && !isNo && !UNKNOWN.test(plain(cell)) && !cell.startsWith('http');
}

function isAnswer(cell: string): boolean {
  const word = plain(cell);
  const isWord = [SUBSCRIBED, AGREED, UNCONFIRMED, DENIED, LEFT_CELL].some((one) => one.test(word));
  return isWord || DAY.test(cell) || readYesNo(cell) !== undefined;
}

/** Only a yes is a yes. */
function judgeOfConsent(cells: readonly string[]): Judge {
  const answerOf = (cell: string): ConsentAnswer => {
    const word = plain(cell);
    const isYes = readYesNo(cell) ?? (SUBSCRIBED.test(word) || AGREED.test(word) || DAY.test(cell));
    if (isYes) return 'yes';
    if (LEFT_CELL.test(word)) return 'left';
    if (UNCONFIRMED.test(word)) return 'unconfirmed';
    return readYesNo(cell) === undefined && UNKNOWN.test(word) ? 'unasked' : 'no';
  };
  // Where only a yes is ever written, as in a column of ticks, an empty cell is a no.
  const hasTicks = cells.every((cell) => !cell || answerOf(cell) === 'yes');
  return (cell) => (cell || !hasTicks ? answerOf(cell) : 'no');
}
