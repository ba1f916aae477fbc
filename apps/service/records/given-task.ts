import { givenName } from '#rules/texts/given-name.ts';
import { writtenWords } from '#rules/texts/names-in-text.ts';
import { spokenDay, unreadableDay } from '#rules/work/spoken-days.ts';
import {
  confirmedOf,
  type Heard,
  type Hearing,
  hear,
  isAmong,
  type Nameable,
  namingsIn,
  ORDINARY,
  OURS,
  OWN,
  POINTING,
  saysMoreThan,
  soundingLike,
  type Vocabulary,
  type Wish,
} from './wish.ts';

// "Add a task for Omar to call Marina on Friday". What names neither a colleague nor a day is the
// task's name, which the asker sees before they approve it.

export interface GivenTask {
  /** Empty where only "a follow-up task" was asked for. */
  name: string;
  dueOn?: string;
  /** Words for a day that may mean several, or none. */
  unclearDay?: string | undefined;
  receiver?: Nameable | undefined;
  /** "For this", which is the record that it was asked from. */
  isForRecord?: boolean;
}

const LEAD =
  /^(?:[\s:,،–-]+|to\s+(?!(?:the|this|that|my|our|your|his|her|their)(?!\p{L}))|(?:called|named|باسم|بعنوان)\s+|to my (?:task |to-?do )?list(?!\p{L})|جديدة(?=[\s:])|متابعة(?=\s+لهذ[ها])|(?:for (?:me|myself)|لي)(?!\p{L}|[,،]|\s+(?:and\s|or\s|أو\s|و)))+/iu;
const TO_THE_DAY =
  /[\s,،]*(?:(?<!\p{L})(?:is|it|due|by|on|for|until|this|coming|في|تستحق|يستحق|بحلول|حتى|ل?يوم)\s+)*$/iu;
const PLEASE = /(?:[\s.!?؟،,]|(?<!\p{L})(?:please|pls|plz|من فضلك|لو سمحتي?)(?!\p{L}))+$/iu;
const NO_DAY = /(?<!\p{L})(?:the|an?)\s+$/iu;
const UNCLEAR =
  /(?<!\p{L})(?:not(?: by| for| on)?|ليس(?: في)?|next|last|(?:every|each)(?: other)?|before|after|since|from|or|قبل|بعد|كل|منذ)\s+$/iu;
const UNCLEAR_END = /^\s*(?:or|أو|الماضية?)(?!\p{L})/iu;
const DUE = /(?:^|\s)(?:due|تستحق|يستحق)\s+(.+)$/i;
const QUOTED = /^[“"«]([^”"»]+)[”"»]/;
const ASSIGNED =
  /^(?<name>.+?)[\s,،]+(?:and\s+)?(?:assign(?:ed)?\s+(?:it\s+)?to\s+|و?[أا]سندي?ها\s+(?:إلى\s+|ل))(?<whom>.+)$/iu;
/** `whole` is the name where `whom` is no colleague: "the lobby" of "for the lobby". */
const FORMS = [
  /^(?:for\s+(?!\p{L}+ing\s)|لـ?\s+|(?=ل))(?<whole>(?<whom>.+?)(?:\s*:|\s+to|\s+بأن)\s+(?<name>.+))$/iu,
  ASSIGNED,
  /^(?:for\s+|لـ?\s+|(?=ل)|(?:from|of|about|من)\s+(?=(?:this|هذ[ها])(?:\s+\p{L}+)?$))(?<whole>(?<whom>.+))$/iu,
  /^(?:to|إلى)\s+(?<whom>.+)$/iu,
];

/** The order as `hear` does, and the task that follows it for a skill with `textAfter`. */
export function hearWithTask(
  wish: Wish,
  hearing: Hearing,
  people: readonly Nameable[],
  recordId: string,
): Heard & { given: GivenTask } {
  const { written, words, today } = wish;
  const { subject = OWN, knows = OWN, textAfter } = hearing;
  if (!textAfter) return { ...hear(wish, hearing, people, recordId), given: { name: '' } };
  const at = wish.text.search(textAfter);
  const after = written.slice(at).replace(textAfter, '');
  // «أضف لعمر مهمة» says it the other way round.
  const verbEnd = words.find(({ text }) => isAmong(text, [subject]))?.end ?? at;
  const before = /^\s+ل.+/u.exec(written.slice(verbEnd, at))?.[0] ?? '';
  const order = words.filter(({ end }) => end <= (before ? verbEnd : at));
  const heard = hear({ ...wish, words: order }, hearing, [], recordId);
  const { parts, ...day } = readTask(before + after, today);
  const { either = [], unheard = '', ...task } = receiverIn(parts, people, knows);
  return { ...heard, either, unheard: heard.unheard || unheard, given: { ...day, ...task } };
}

function receiverIn(
  { name = '', whom, whole }: Partial<Record<string, string>>,
  people: readonly Nameable[],
  knows: Vocabulary,
): GivenTask & Partial<Heard> {
  const meant = whom ?? name;
  const [first] = namingsIn(meant, writtenWords(meant), people, []);
  const rest = first?.start === 0 ? meant.slice(first.end).trim() : meant;
  // «لعمر الاتصال بمارينا», but "for Omar's birthday cake".
  if (first && (!rest || (rest !== meant && !name && meant.startsWith('ل')))) {
    const [receiver, other] = first.items;
    const task = { name: whom && name ? name : rest };
    return other ? { ...task, either: first.items } : { ...task, receiver };
  }
  if (!whom) return { name: saysMoreThan(name, [knows]) ? name : '' };
  const isAttached = !name && /^ل\S/.test(whom);
  const either = soundingLike(isAttached ? `ل${givenName(whom.slice(1))}` : whom, people);
  const [receiver] = confirmedOf(either);
  if (receiver) return { name, receiver };
  if (either.length > 0) return { name, either };
  const isSomebody = (word: string) => soundingLike(word, people).length > 0;
  const saysOnly = (...lists: Vocabulary[]) => !saysMoreThan(whom, [ORDINARY, ...lists]);
  if (!whole || (name && (first || whom.split(/\s/).some(isSomebody))) || saysOnly(OURS, OWN))
    return { name, unheard: whom };
  if (saysOnly(POINTING, knows)) return { name, isForRecord: true };
  // "This customer" is no task, but "this year's budget" may be one.
  return /^this \p{L}+$/iu.test(whom) ? { name, unheard: whom } : { name: whole };
}

/** "Call Marina at 10:30 on Friday". Quotation marks say which part is the name. */
function readTask(given: string, today: string) {
  const bare = given.replace(LEAD, '');
  const [quotation = '', quoted] = QUOTED.exec(bare) ?? [];
  const { name, ...day } = readNameAndDay(bare.slice(quotation.length), today);
  const forms = /^\s*:/.test(given) ? [ASSIGNED] : FORMS;
  const parts = quoted
    ? { name: quoted, whom: name.replace(/^(?:for|to)\s+/, '') }
    : forms.map((form) => form.exec(name)?.groups).find(Boolean);
  return { ...day, parts: parts ?? { name } };
}

function readNameAndDay(given: string, today: string): GivenTask {
  const text = given.replace(LEAD, '').replace(PLEASE, '');
  const found = dayIn(text, today);
  if (!found) return { name: text, unclearDay: DUE.exec(text)?.[1] ?? unreadableDay(text) };
  const [before, after] = [text.slice(0, found.start), text.slice(found.end)];
  const ahead = before.replace(TO_THE_DAY, '');
  // "Call Omar tomorrow and Sarah on Friday" are two.
  const other = after ? undefined : dayIn(ahead, today);
  const from = other?.start ?? before.search(UNCLEAR);
  const end = UNCLEAR_END.exec(after)?.[0] ?? '';
  if (from >= 0 || end)
    return { name: text, unclearDay: text.slice(from < 0 ? found.start : from, found.end) + end };
  // Between other words it stays, since it may belong to them.
  return { name: !after ? ahead : ahead ? text : after.replace(LEAD, ''), dueOn: found.day };
}

/** "The Friday report", "Friday's report" and "the invoice of 5 January 2020" name none. */
function dayIn(text: string, today: string) {
  const found = spokenDay(text, today);
  const isPart =
    found &&
    (found.day < today ||
      NO_DAY.test(text.slice(0, found.start)) ||
      /^[’']s/.test(text.slice(found.end)));
  return isPart ? undefined : found;
}
