import type { Language } from '#contracts/language.ts';
import { namesIn, type Word, wordsOf, writtenWords } from '#rules/texts/names-in-text.ts';
import { foldSpelling } from '#rules/texts/search-matching.ts';
import { soundOfName } from '#rules/texts/sound-of-name.ts';
import { spokenDay } from '#rules/work/spoken-days.ts';
import { type GivenTask, readTask } from './given-task.ts';

// What a sentence asks for, read once for all skills. Each tells which words it understands, and is
// asked only when it understands every one: what a half heard sentence wants is anybody's guess.

export type Vocabulary = ReadonlySet<string>;

/** In their shortest form: without plural, article or what Arabic writes as one with the next word. */
export function words(list: string, ...more: readonly Vocabulary[]): Vocabulary {
  return new Set([...foldSpelling(list).trim().split(/\s+/), ...more.flatMap((one) => [...one])]);
}

export interface Nameable {
  id: string;
  name: string;
  /** Tells those of one name apart. */
  email?: string | null;
}

export interface Hearing {
  /** It is asked only from a record of this kind, as the ask button names it: "customer". */
  about?: string;
  /** One of these is in every sentence that is meant for it. */
  subject?: Vocabulary;
  /** What else it understands. */
  knows?: Vocabulary;
  /** It understands one day. */
  hearsDay?: boolean;
  /** What follows one of these is the name of something new, and no record's. */
  textAfter?: Vocabulary;
}

export interface Heard {
  /** Also the record that the question was asked from, where the sentence points at it. */
  named: Nameable[];
  /** Several that one name fits. */
  either: Nameable[];
  day?: string | undefined;
  given: GivenTask;
  /** Whom it is for. */
  receiver?: Nameable | undefined;
  /** The first words that it does not understand. */
  unheard: string;
  says(list: Vocabulary): boolean;
}

export const OWN = words('i my mine myself عندي مني');
export const WE = words(
  `we us our all every everyone everybody whole company team colleague together
  كل جميع لدينا عندنا علينا لنا فريق فريقي شركه شركتنا زملاء زملائي`,
);
export const OURS = words('who whom whose', WE);
const POINTING = words('this here it they them their these he she his her هذا هذه هم عليهم عليه');
/** Without «على»: many write the name Ali so. */
const ORDINARY = words(
  `a an the of in on for to from by with at as and or about lot s re ve ll d m that there any anything
  something thing what which how many much is are am was were be been do does did has have had
  can could would want when please pls plz ailune hi hello hey
  me myself you show list check read give tell see find search look know get like let now right moment currently still already yet so ok also just day
  summarize summarise summary explain describe status state overview say قائمه
  ما ماذا هو هي من هل كم اي هناك يوجد توجد شيء عن في الى مع عند بين او ثم ان التي الذي يا لي قد ايضا ايلون
  متى كيف شنو وش ايش شو مرحبا ممكن
  ابغى ابي بدي عايز اشوف اعرف وريني تعرضي تعطيني تخبريني تقولي
  لدي رجاء يمكنك اريد حاليا عدد يوم اعطني اعطيني اعرض اعرضي ارني اريني اظهر اظهري اخبرني اخبريني
  ابحث ابحثي قل قولي اذكر اذكري لخص لخصي اشرح اشرحي صف صفي حاله وضع ملخص نعرف تعرفين و`,
);
/** With the next word they are one, as in "not paid" and «غير المدفوعة». */
const NOT = words('not غير');
const DENIAL =
  /\b(?:not|never|except|without)\b|n[’']t\b|(?<!\p{L})(?:لا|لم|لن|ليس|ليست|غير|إلا|الا|عدا|بدون|دون|باستثناء|سوى)(?!\p{L})/iu;
/** Single words of these may be names, as «صباح» and «سلام» are. */
const COURTESY =
  'good (?:morning|afternoon|evening)|(?:many )?thanks|thank you|will you|(?:can|could|may) i see|i (?:want|need) to (?:see|know)|السلام عليكم|(?:صباح|مساء) الخير|شكرً?اً?|من فضلك|لو سمحتي?';
/** It says who did it, and no more: "I have finished". */
const I_DID = "i(?=(?:[’']ve| have)?(?: just)? (?:completed|done|finished))";
const COURTESIES = new RegExp(`(?<!\\p{L})(?:${COURTESY}|${I_DID})(?!\\p{L})`, 'giu');
const START = `^\\P{L}*(?:(?:${COURTESY}|please|ailune|hi|hello|hey|مرحبً?اً?|يا)\\P{L}+)*`;
const ASKING = new RegExp(
  `${START}(?:what|which|who|whose|when|where|why|how|is|are|am|do|does|did|has|have|should|must|ما|ماذا|من|متى|أين|لماذا|كيف|كم|هل(?! يمكنك| تستطيعين))(?!\\p{L})`,
  'iu',
);
const POLITE = new RegExp(
  `${START}(?:هل\\P{L}+)?(?:can|could|would|will|ممكن|يمكنك|تستطيعين)(?!\\p{L})`,
  'iu',
);

/** "Sign the agreement", but neither "show the agreements" nor "meetings this morning". */
const DEED = new RegExp(
  `${START}(?:(?:can|could|would|will) you\\P{L}+(?:please\\P{L}+)?)?(?:(\\p{L}*[^s\\P{L}]) (?:the|an?|it|my|our|all|every|this(?! \\p{L}*(?:day|week|month)))|(schedule|sign) (?:meeting|agreement)s?)(?!\\p{L})`,
  'iu',
);
const SHOWING = words('open suggest make');

/** The preposition, which something follows. */
const ON = /(?<!\p{L})على(?=\s+\p{L})/gu;

/** "A list of tasks" and "a task list for Omar" are no new task, but "task list the suppliers" is. */
const LIST = /(?<!\p{L})(?:list|قائمة)(?!\p{L})/iu;
const LIST_AFTER =
  /(?<=^\s*)list(?=\s*(?:$|[^\p{L}\s]|(?:for|of|with|by|due|in|please)(?!\p{L})))/iu;

export interface Wish {
  text: string;
  /** In which it is answered. */
  language: Language;
  today: string;
  words: readonly Word[];
  isQuestion: boolean;
  /** What she is told to do, unless it is to show something. */
  deed: string;
}

export function readWish(text: string, today: string): Wish {
  // By its first word: a name in the other script may stand anywhere after it.
  const language = /^\P{L}*\p{Script=Arabic}/u.test(text) ? 'ar' : 'en';
  const isQuestion = ASKING.test(text) || (/[?؟]\s*$/.test(text) && !POLITE.test(text));
  const spoken: Word[] = [];
  for (const word of writtenWords(text.replace(ON, '   '))) {
    const last = spoken.at(-1);
    if (last && NOT.has(last.text))
      Object.assign(last, { text: `${last.text}_${word.text.replace(/^ال/, '')}`, end: word.end });
    else spoken.push({ ...word, text: isMine(word, last) ? 'mine' : word.text });
  }
  const [, deedOn, noun] = isQuestion ? [] : (DEED.exec(text) ?? []);
  const told = deedOn ?? noun ?? '';
  // "Today my tasks" orders nothing.
  const isDeed = saysMoreThan(told, [ORDINARY, OURS, OWN, SHOWING]) && !spokenDay(told, today);
  const deed = isDeed ? told : '';
  return { text, language, today, words: spoken, isQuestion, deed };
}

/** In "Omar and me", but not in "show me". */
const isMine = ({ text }: Word, before: Word | undefined) =>
  text === 'me' && ['and', 'of'].includes(before?.text ?? '');

export const isDenial = (text: string) => DENIAL.test(text);

export const pointsAtRecord = (wish: Wish) => saysOneOf(wish.words, POINTING);

/** What no sentence is without says nothing about a record. */
export function tellingWords(wish: Wish): string[] {
  return wish.words.map(({ text }) => text).filter((word) => !isAmong(word, [ORDINARY, OWN, OURS]));
}

export function isMeantFor(wish: Wish, { subject, textAfter }: Hearing): boolean {
  return [subject, textAfter].every((list) => !list || saysOneOf(wish.words, list));
}

/** `recordId` is that of the record from which the wish was uttered. */
export function hear(
  wish: Wish,
  hearing: Hearing,
  nameable: readonly Nameable[],
  recordId: string,
): Heard {
  const { about, subject, knows, textAfter, hearsDay } = hearing;
  const lists = [ORDINARY, subject, knows, textAfter].filter((list) => list !== undefined);
  const last = textAfter && wish.words.find((word) => isAmong(word.text, [textAfter]));
  const text = wish.text.slice(0, last?.end);
  const list = last && (LIST.exec(text) ?? LIST_AFTER.exec(wish.text.slice(text.length)))?.[0];
  const spoken = wish.words.filter(({ end }) => end <= text.length);

  // "For this meeting" is no name.
  const given = readTask(wish.text.slice(text.length), wish.today);
  const isForOther = saysMoreThan(
    given.meantFor ?? '',
    recordId ? [...lists, POINTING, OWN] : [ORDINARY, OWN],
  );
  const { people = [], isSure, name, whom = '' } = receiverIn(given, isForOther, nameable, lists);
  const isGiven = saysMoreThan(name, [...lists, POINTING, OWN]);
  // «أضف لعمر مهمة», but not "add Omar to the task".
  const namings = namingsIn(text, spoken, nameable, lists).filter(
    ({ start, end }) =>
      !last ||
      (/^\s+(?:an? |new )*$/i.test(text.slice(end, last.start)) &&
        !/\s(?:and\s+\S|و)$/i.test(text.slice(0, start + 1))),
  );
  const day = hearsDay ? dayIn(text, wish.today) : undefined;
  const courtesies = [...text.matchAll(COURTESIES)].map(({ 0: said, index: start }) => ({
    start,
    end: start + said.length,
  }));
  const spans = [...namings, ...courtesies, ...(day ? [day] : [])];
  const rest = spoken.filter((word) => !spans.some((span) => isWithin(word, span)));
  const here = namings.length === 0 ? nameable.find(({ id }) => id === recordId) : undefined;
  const pointed = saysOneOf(rest, POINTING) ? here : undefined;
  const heard = about || pointed ? [...lists, POINTING] : lists;

  const options = namings.map(({ items }) => {
    const one = items.find(({ id }) => id === recordId);
    return one ? [one] : items;
  });
  const sure = distinct(options.flatMap((items) => (items.length === 1 ? items : [])));
  const isSettled = (items: Nameable[]) =>
    items.length === 1 || items.some((one) => sure.includes(one));
  const [receiver, other] = isSure ? people : last ? sure : [];
  const unheard = list ?? (firstRun(rest, (word) => isAmong(word.text, heard), text) || whom);
  // "More" sounds like "Omar", but is written as no name.
  const isName = /[\p{Lu}\p{Script=Arabic}]/u.test(unheard) && !text.startsWith(unheard);
  const alike = subject && !last && isName ? soundingLike(unheard, nameable) : [];
  return {
    named: pointed ? [pointed] : sure,
    either:
      alike.length > 0
        ? alike
        : (options.find((items) => !isSettled(items)) ?? (isSure && !other ? [] : people)),
    day: day?.day,
    given: { ...given, name: isGiven ? name : '' },
    receiver: other ? undefined : receiver,
    unheard: alike.length > 0 ? '' : unheard,
    says: (list) => saysOneOf(rest, list),
  };
}

interface Receiver {
  /** Several that it may be for. */
  people?: Nameable[];
  /** Otherwise the name was written in another way, or in the other script. */
  isSure?: boolean;
  /** The task's. */
  name: string;
  /** It is for somebody or something that is no colleague. */
  whom?: string;
}

/** "To Omar", «لعمر» and «لكل الفريق» say whom a new task is for, too. */
function receiverIn(
  { name, meantFor = '', whole = '', isExplicit }: GivenTask,
  isForOther: boolean,
  nameable: readonly Nameable[],
  known: readonly Vocabulary[],
): Receiver {
  if (isExplicit && !isForOther) return { name };
  const text = isForOther ? meantFor : name;
  const [first] = namingsIn(text, wordsOf(text), nameable, known);
  const begins = first?.start === 0 ? first : undefined;
  const after = text.slice(begins?.end).trim();
  if (begins && !after) return { people: begins.items, isSure: true, name: isForOther ? name : '' };
  if (isForOther) {
    const isMeant = isKnown(text, first, known);
    const people = isMeant ? [] : soundingLike(text, nameable);
    if (people.length > 0) return { people, name };
    return isMeant || !whole ? { name, whom: text } : { name: whole };
  }
  if (!name.startsWith('ل') || begins?.items.some((one) => one.name.startsWith('ل')))
    return { name };
  if (begins) return { people: begins.items, isSure: true, name: after };
  const people = soundingLike(name.split(/\s/)[0] ?? '', nameable);
  return saysMoreThan(name, [ORDINARY, OURS]) ? { name, people } : { name, whom: name };
}

/** "Me and Smith", a colleague among others, "my meeting", "this project" or "everyone". */
function isKnown(text: string, first: Span | undefined, known: readonly Vocabulary[]) {
  // "Omar's contract" is no person.
  const isMeant = first && !/^[’']s\s+\p{L}/u.test(text.slice(first.end));
  return (
    /^(?:me|us|لي|لنا)(?!\p{L})/iu.test(text) ||
    (isMeant && !saysMoreThan(text.slice(0, first.start), [ORDINARY])) ||
    saysOneOf(wordsOf(text), POINTING) ||
    !saysMoreThan(text, [...known, OWN, OURS])
  );
}

/** Of several, the first. Arabic writes "for" as one with the name. */
function soundingLike(text: string, nameable: readonly Nameable[]): Nameable[] {
  const [one = ''] = text.split(/\s+(?:(?:and|or|أو)\s+|و)/i);
  const sounds = [one, one.replace(/^ل/, '')].map(soundOfName).filter(Boolean);
  return nameable.filter(({ name }) =>
    [name, name.split(/\s/)[0] ?? ''].some((part) => sounds.includes(soundOfName(part))),
  );
}

const saysMoreThan = (text: string, known: readonly Vocabulary[]) =>
  wordsOf(text).some((word) => !isAmong(word.text, known));

interface Span {
  start: number;
  end: number;
}

const isWithin = (word: Span, { start, end }: Span) => word.start >= start && word.end <= end;

const distinct = (items: readonly Nameable[]) => [
  ...new Map(items.map((item) => [item.id, item])).values(),
];

/** "The" begins many a name, and means none. "Will" may be somebody, who then has a capital. */
function namingsIn(
  text: string,
  spoken: readonly Word[],
  nameable: readonly Nameable[],
  known: readonly Vocabulary[],
) {
  const names = nameable.flatMap((item) =>
    [item.name, item.email].flatMap((name) => (name ? { name, item } : [])),
  );
  const tells = ({ text: word, start }: Word) =>
    !isAmong(word, known) || (start > 0 && /\p{Lu}/u.test(text.charAt(start)));
  const namings = namesIn(text, names).filter((naming) => {
    const within = spoken.filter((word) => isWithin(word, naming));
    const next = spoken.find(({ start }) => start >= naming.end);
    if (naming.isHalf && next && !isAmong(next.text, known)) return false;
    return within.some(tells) || (naming.isWholeName && within.length > 1);
  });
  return namings.map(({ items, start, end }) => ({
    items: distinct(items.map(({ item }) => item)),
    start,
    end,
  }));
}

function firstRun(spoken: readonly Word[], isHeard: (word: Word) => boolean, text: string): string {
  const from = spoken.findIndex((word) => !isHeard(word));
  if (from < 0) return '';
  const length = spoken.slice(from).findIndex(isHeard);
  const run = spoken.slice(from, length < 0 ? undefined : from + length);
  return text.slice(run[0]?.start, run.at(-1)?.end);
}

function saysOneOf(spoken: readonly Word[], list: Vocabulary): boolean {
  return spoken.some(({ text }) => isAmong(text, [list]));
}

/** As it stands, without an ending, or without what Arabic writes as one with it: "and", "for me". */
function isAmong(word: string, lists: readonly Vocabulary[]): boolean {
  const bare = word.replace(/^[وف](?=..)/, '');
  const short = bare.replace(/^(?:[بك]?ال|لل|[بلك])(?=..)/, '');
  const forms = [word, bare, short].flatMap((form) => [
    form,
    form.replace(/(?<=...)(?:s|[اه]|لي)$/, ''),
  ]);
  return forms.some((form) => lists.some((list) => list.has(form)));
}

/** A week is no day, although a task may be due when it begins. "This" belongs to the day. */
function dayIn(text: string, today: string) {
  const found = spokenDay(text, today);
  if (!found || /week|سبوع/i.test(text.slice(found.start, found.end))) return undefined;
  return { ...found, start: text.slice(0, found.start).replace(/\bthis\s*$/i, '').length };
}
