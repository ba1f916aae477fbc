import { spokenDay, unreadableDay } from '#rules/work/spoken-days.ts';

export interface GivenTask {
  name: string;
  dueOn?: string;
  /** Words for a day that may mean several, or none. */
  unclearDay?: string;
  /** What is said beside its name and day: for whom it is, or what. */
  meantFor?: string | undefined;
  /** Its name, where nobody is meant: "the lobby" of "for the lobby". */
  whole?: string;
  /** Behind a colon or in quotation marks, a name is no person or project. */
  isExplicit?: boolean;
}

/** «لي» is the asker alone, but not in «لي ولعمر». */
const LEAD =
  /^(?:[\s:,،–-]+|(?:to|called|named|باسم|بعنوان)\s+|جديدة(?=[\s:])|لي(?=[\s:])(?!\s+(?:أنا|و(?:ل|.*:))))+/i;
const TO_THE_DAY =
  /[\s,،]*(?:(?<!\p{L})(?:is|it|due|by|on|for|until|this|coming|في|تستحق|يستحق|بحلول|حتى|ل?يوم)\s+)*$/iu;
const NO_DAY = /(?<!\p{L})(?:the|an?)\s+$/iu;
const UNCLEAR =
  /(?<!\p{L})(?:not(?: by| for| on)?|ليس(?: في)?|next|last|(?:every|each)(?: other)?|before|after|since|from|or|قبل|بعد|كل|منذ)\s+$/iu;
const UNCLEAR_END = /^\s*(?:or|أو|الماضية?)(?!\p{L})/iu;
const DUE = /(?:^|\s)(?:due|تستحق|يستحق)\s+(.+)$/i;
const QUOTED = /^[“"«]([^”"»]+)[”"»]/;
/** "Omar to call" and "Omar: call". Before several words, «ل» says what to do. */
const FOR_WHOM = [
  /^for\s+(?!\p{L}+ing(?!\p{L}))(?<whom>.+?)(?:(?:\s*:|\s+to)\s+(?<name>.+))?$/iu,
  /^(?<whom>ل(?:ي|نا)(?!\p{L})[^:]*)(?::\s*(?<name>.+))?$/u,
  /^لـ?\s*(?<whom>\p{L}.*?)(?:\s*:|\s+بأن)\s+(?<name>.+)$/u,
  /^(?:لـ?\s*(?=\p{Script=Latin})|ل(?=\p{L}+$))(?<whom>\p{L}{2,}.*)$/u,
];
const ASSIGNED = [
  /^(?<name>.+?)[\s,]+(?:and\s+)?assign(?:ed)?\s+(?:it\s+)?to\s+(?<whom>.+)$/iu,
  /^(?<name>.+?)[\s،]+و?[أا]سندي?ها\s+(?:إلى\s+|ل)(?<whom>.+)$/u,
];

/** "To the lobby" tells a place, and "to clean" what to do. */
const TO_A_PLACE = /^\s*(?:to(?=\s+(?:the|this|that|my|our|your|his|her|their)\s)|إلى(?=\s))/i;

/** "Call Marina at 10:30 on Friday". Quotation marks say which part is the name. */
export function readTask(given: string, today: string): GivenTask {
  const bare = given.replace(TO_A_PLACE, 'for').replace(LEAD, '');
  const [quotation = '', quoted] = QUOTED.exec(bare) ?? [];
  if (quoted) {
    const { name, meantFor = name, ...rest } = readTask(bare.slice(quotation.length), today);
    return { ...rest, name: quoted, meantFor, whole: '', isExplicit: true };
  }
  const isExplicit = given.trimStart().startsWith(':');
  const { name, ...day } = readNameAndDay(bare, today);
  const forms = isExplicit ? ASSIGNED : [...FOR_WHOM, ...ASSIGNED];
  const form = forms.find((one) => one.test(name));
  const parts = form?.exec(name)?.groups;
  const whole = form && ASSIGNED.includes(form) ? '' : name.replace(/^for\s+/i, '');
  if (parts) return { ...day, name: parts.name ?? '', meantFor: parts.whom, whole };
  return { ...day, name: whole, isExplicit };
}

function readNameAndDay(given: string, today: string): GivenTask {
  const text = given.replace(LEAD, '').replace(/(?:[\s.!?؟،,]|\s(?:please|من فضلك))+$/i, '');
  const { day, start, end } = spokenDay(text, today) ?? { day: '', start: 0, end: 0 };
  const [before, after] = [text.slice(0, start), text.slice(end)];
  if (!day || NO_DAY.test(before) || /^[’']s/.test(after))
    return { name: text, unclearDay: DUE.exec(text)?.[1] ?? unreadableDay(text) };
  const words = [UNCLEAR.exec(before)?.[0], text.slice(start, end), UNCLEAR_END.exec(after)?.[0]];
  if (words[0] || words[2]) return { name: text, unclearDay: words.join('').trim() };
  // Between other words it stays, since it may belong to them.
  const ahead = before.replace(TO_THE_DAY, '');
  const name = !after ? ahead : ahead ? text : after.replace(LEAD, '');
  return { name, dueOn: day };
}
