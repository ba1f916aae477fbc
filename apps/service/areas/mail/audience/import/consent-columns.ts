import { readYesNo } from '#rules/mail/attribute-values.ts';
import { plain } from './column-names.ts';
import type { Sheet } from './import-rules.ts';

/** Who has taken their consent back, and who never gave it. */
type Refusal = 'left' | 'unasked';

/** Ticked, dated or explained for whoever left. */
const OPT_OUT =
  /^(?:e?mail)?(?:opt(?:ed)?out|unsub|donot|nomail|abgemeldet|abmeld|austrag|widerruf|widerspr|keinewerbung|desabonn|desinscri|cancelad|disiscri|afgemeld|uitgeschr|wypisan|отписа|(?:تمال|مل)?غ[اىيء]+(?:ال)?اشتراك)/;
/** Says yes or no, or has a tick. */
const OPT_IN =
  /^(?:e?mail)?(?:opt(?:ed)?in|accepts?(?:e?mail)?marketing|marketing(?:consent|permission|ok)?|consent|subscribed|newsletter|mailing|werbung(?:erlaubt)?|einwilligung|consentement|consentimiento|consenso|zgoda|مشترك|موافقة?|نشرة(?:ال)?(?:بريدية)?)$/;
/** Holds a word for where the person stands. */
const STANDING = /status|statut|estado|stato|^sta[vn]$|durum|subscri|^abo|статус|حالة|اشتراك/;

const LEFT =
  /^(?:unsub|opt(?:ed)?out|cleaned|(?:hard)?bounce|complain|spam|suppressed|blocked|blacklist|donot|abgemeldet|ausgetragen|gesperrt|desabonn|desinscri|cancelad|baja|disiscri|afgemeld|uitgeschr|wypisan|отписа|(?:تمال|مل)?غ[اىيء]+(?:ال)?اشتراك|غيرمشترك)/;
const UNASKED =
  /^(?:pending|unconfirmed|no[tn]subscribed|neversubscribed|ausstehend|unbestatigt|enattente|pendiente|insospeso|قيدالانتظار|بانتظار)/;

/** Address books of other tools, and our own, tell who wants no mail. Nothing where they say nothing. */
export function refusalsIn({
  columns,
  rows,
}: Pick<Sheet, 'columns' | 'rows'>): (row: readonly string[]) => Refusal | undefined {
  const judges = columns.flatMap((column, place) => {
    const judge = judgeOf(
      plain(column),
      rows.map((row) => row[place] ?? ''),
    );
    return judge ? [(row: readonly string[]) => judge((row[place] ?? '').trim())] : [];
  });
  return (row) => {
    const said = judges.map((judge) => judge(row));
    return said.find((one) => one === 'left') ?? said.find(Boolean);
  };
}

function judgeOf(
  name: string,
  cells: readonly string[],
): ((cell: string) => Refusal | undefined) | undefined {
  if (OPT_OUT.test(name)) {
    // A link to unsubscribe stands in everybody's row.
    const isNo = (cell: string) => !cell || readYesNo(cell) === false || cell.startsWith('http');
    return (cell) => (isNo(cell) ? undefined : 'left');
  }
  const wordOf = (cell: string): Refusal | undefined => {
    // Whatever is longer is a note, and may begin with any word.
    const word = cell.length < 40 ? plain(cell) : '';
    return LEFT.test(word) ? 'left' : UNASKED.test(word) ? 'unasked' : undefined;
  };
  if (!OPT_IN.test(name)) return STANDING.test(name) ? wordOf : undefined;
  // Where only a yes is ever written, an empty cell is a no.
  const answers = new Set(cells.map((cell) => readYesNo(cell) ?? cell.trim()));
  const hasTicks = answers.has(true) && !answers.has(false);
  return (cell) => {
    const isNo = cell ? readYesNo(cell) === false : hasTicks;
    return isNo ? 'unasked' : wordOf(cell);
  };
}
