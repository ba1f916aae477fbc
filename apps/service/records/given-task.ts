import { spokenDay, unreadableDay } from '#rules/work/spoken-days.ts';

export interface GivenTask {
  name: string;
  dueOn?: string;
  /** Words for a day that may mean several, or none. */
  unclearDay?: string;
}

const LEAD = /^(?:[\s:,،–-]+|(?:to|called|named|for|باسم|بعنوان)\s+|جديدة(?=:))+/i;
const TO_THE_DAY =
  /[\s,،]*(?:(?<!\p{L})(?:is|it|due|by|on|for|until|this|coming|في|تستحق|يستحق|بحلول|حتى|ل?يوم)\s+)*$/iu;
const NO_DAY = /(?<!\p{L})(?:the|an?)\s+$/iu;
const UNCLEAR =
  /(?<!\p{L})(?:next|last|every|each|before|after|since|from|or|قبل|بعد|كل|منذ)\s+$/iu;
const UNCLEAR_END = /^\s*(?:or|أو|الماضية?)(?!\p{L})/iu;
const DUE = /(?:^|\s)(?:due|تستحق|يستحق)\s+(.+)$/i;

/** "Call Marina at 10:30 on Friday". Quotation marks say which part is the name. */
export function readTask(given: string, today: string): GivenTask {
  const [quotation = '', quoted] = /[“"«]([^”"»]+)[”"»]/.exec(given) ?? [];
  if (quoted) return { ...readTask(given.replace(quotation, ' '), today), name: quoted };

  const text = given.replace(LEAD, '').replace(/[\s.!?؟،,]+$/, '');
  const { day, start, end } = spokenDay(text, today) ?? { day: '', start: 0, end: 0 };
  const [before, after] = [text.slice(0, start), text.slice(end)];
  if (!day || NO_DAY.test(before))
    return { name: text, unclearDay: DUE.exec(text)?.[1] ?? unreadableDay(text) };
  const words = [UNCLEAR.exec(before)?.[0], text.slice(start, end), UNCLEAR_END.exec(after)?.[0]];
  if (words[0] || words[2]) return { name: text, unclearDay: words.join('').trim() };
  // Between other words it stays, since it may belong to them.
  const ahead = before.replace(TO_THE_DAY, '');
  const name = !after ? ahead : ahead ? text : after.replace(LEAD, '');
  return { name, dueOn: day };
}
