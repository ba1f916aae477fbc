import { readYesNo } from '#rules/reading/yes-no.ts';
import { plain } from './column-names.ts';
import type { Sheet } from './read-sheet.ts';

/** Who has taken their consent back, and who never gave it. */
type Refusal = 'left' | 'unasked';

/** Each of these may stand anywhere in a column's name, or begin what a cell says of a person. */
const HAS_LEFT =
  'unsub|opt(?:ed)?out|(?:block|black)list|suppress|hardbounce|bounced|donot|nomail|abgemeldet|abmeld|austrag|ausgetragen|deaktiviert|widerruf|widerspr|keinewerbung|gesperrt|desabonn|desinscri|disiscri|afgemeld|uitgeschr|wypisan|leiratkoz|odhlas|avregistr|aboneliktenc|отписа|(?:تمال|مل)?غ[اىيءت]+(?:ال)?اشتراك';
/** Ticked, dated or explained for whoever left. */
const OPT_OUT = new RegExp(
  `${HAS_LEFT}|^no(?:e?mail|marketing|newsletter)|(?:werbe|mail|kontakt)sperre|^clean(?:ed)?(?:time|date|at)?$|^cancelad|baja$`,
);
/** How databases and checklists write that somebody has not left. */
const NEVER = /^(?:null|none|nil|na|nan|never|allow(?:ed)?)$/;
/** Says yes or no, or has a tick. */
const OPT_IN =
  /opt(?:ed)?in|marketing|consen[ts]|^(?:gdpr|dsgvo|rgpd)$|^(?:is)?subscribed$|(?:receiv|accept|allow).*mail|mail.*(?:allow|permi)|permission$|mailinglist|newsletter|boletin|nieuwsbrief|^(?:e?mail)?mailing$|werbung|einwilligung|publici|zgoda|souhlas|toestemming|samty[ck]|hozzajarul|feliratkoz|izni|^izin|согласие|рассылк|συγκαταθεση|وافق|يرغب|مشترك|تسويق|نشرة|استلام(?:ال)?(?:رسايل|بريد|عروض)/;
/** What is agreed, cancelled or counted there says nothing of who wants mail. */
const OTHER_SUBJECT =
  /(?:mail|letter)s(?:open|click|deliver|bounce|repli|sent)|sms|whatsapp|phone|telefon|telemarketing|fax|notcall|^(?:lead|deal|order|booking|payment|bestell|zahlung|commande|pedido)|هاتف|واتس|حالة(?:ال)?طلب/;
/** Holds a word for where the person stands. */
const STANDING =
  /status|statut|^state$|estado|stato|^sta[vn]$|durum|subscri|^abo|preferen|статус|حالة|اشتراك/;

const LEFT = new RegExp(
  `^(?:${HAS_LEFT}|cleaned|bounce|complain|spam|junk|blocked$|cancel|(?:dad[oa]de)?baja$|withdr|revoke|revoqu|retire$|bloque|غيرمشترك|ملغ[يى]$|محظور)`,
);
const UNASKED =
  /^(?:pending|awaiting|unconfirmed|neversubscri|(?:no[nt]?|nicht|nie|ne|niet|غير)(?:subscri|suscri|marketing|abonn|inscri|iscritt|angemeld|zugestimmt|erteilt|potwierdz|given|granted|agreed|confirm|permission|موافق|مؤكد)|ausstehend|unbestatigt|enattente|pendiente|insospeso|قيدالانتظار|بانتظار)/;
/** Refuses where the column asks for mail, and may mean anything elsewhere. */
const REFUSED =
  /^(?:none$|declin|denied|refus|reject|abgelehnt|rechaz|rifiut|odmow|inactiv|inaktiv|inactif|inattiv|nieaktywn|invalid|deleted|removed|paused|held|onhold|مرفوض|رفض|غيرنشط|معلق)/;
/** Clear enough in any column, also among tags. */
const LEFT_ANYWHERE =
  /(?:^|[,;|])\s*(?:unsubscribed?|opted?[\s_-]?out|do not (?:e-?mail|contact)|abgemeldet|désabonnée?|désinscrite?|disiscritt[oa]|wypisan[ya]|afgemeld|غير مشترك)\s*(?:$|[,;|])/i;

type Judge = (cell: string) => Refusal | undefined;
type Table = Pick<Sheet, 'columns' | 'rows'>;

/** Address books of other tools, and our own, tell who wants no mail. Nothing where they say nothing. */
export function refusalsIn(table: Table): (row: readonly string[]) => Refusal | undefined {
  const judges = judgesIn(table);
  return (row) => {
    const said = judges.map(({ place, judge }) => judge((row[place] ?? '').trim()));
    return said.find((one) => one === 'left') ?? said.find(Boolean);
  };
}

/** The names of the columns that decide it. */
export function consentColumnsIn(table: Table): string[] {
  return judgesIn(table).map(({ place }) => table.columns[place] ?? '');
}

function judgesIn({ columns, rows }: Table): { place: number; judge: Judge }[] {
  return columns.flatMap((column, place) => {
    const cells = rows.map((row) => (row[place] ?? '').trim());
    const judge = judgeOf(plain(column), cells);
    return judge && cells.some(judge) ? [{ place, judge }] : [];
  });
}

function judgeOf(name: string, cells: readonly string[]): Judge | undefined {
  if (OTHER_SUBJECT.test(name)) return undefined;
  if (OPT_OUT.test(name)) {
    // A link to unsubscribe stands in everybody's row, and databases write "never" as "[]" or "0000-00-00".
    const isNo = (cell: string) =>
      !/[\p{L}\p{N}]/u.test(cell.replaceAll('0', '')) ||
      readYesNo(cell) === false ||
      NEVER.test(plain(cell)) ||
      cell.startsWith('http');
    return (cell) => (isNo(cell) ? undefined : 'left');
  }
  const asksForMail = OPT_IN.test(name);
  if (!asksForMail && !STANDING.test(name)) {
    return (cell) => (LEFT_ANYWHERE.test(cell) ? 'left' : undefined);
  }
  const isRefused = (word: string) =>
    UNASKED.test(word) ||
    ((/mail|subscri|^abo|اشتراك/.test(name) || asksForMail) && REFUSED.test(word));
  const wordOf = (cell: string): Refusal | undefined => {
    // Whatever is longer is a note, and may begin with any word.
    const word = cell.length < 40 ? plain(cell) : '';
    return LEFT.test(word) ? 'left' : isRefused(word) ? 'unasked' : undefined;
  };
  if (!asksForMail) return wordOf;
  // Where only a yes is ever written, an empty cell is a no.
  const answers = new Set(cells.map((cell) => readYesNo(cell) ?? cell));
  const hasTicks = answers.has(true) && !answers.has(false);
  return (cell) => {
    const isNo = cell ? readYesNo(cell) === false : hasTicks;
    return isNo ? 'unasked' : wordOf(cell);
  };
}
