import type { Language } from '#contracts/language.ts';
import { givenName } from '#rules/texts/given-name.ts';
import { namesIn, type Word, writtenWords } from '#rules/texts/names-in-text.ts';
import { foldSpelling, nameFit } from '#rules/texts/search-matching.ts';
import { soundOfName } from '#rules/texts/sound-of-name.ts';
import { spokenDay } from '#rules/work/spoken-days.ts';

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
  /** The asker has confirmed it: a name that only sounds alike is not asked about again. */
  isMeant?: boolean | undefined;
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
  /** It proposes changes, and so is asked by no question and understands few ordinary words. */
  proposes?: true;
  /** What follows is the name of something new, and no record's. */
  textAfter?: RegExp;
}

export interface Heard {
  /** Also the record that the question was asked from, where the sentence points at it. */
  named: Nameable[];
  /** Several that one name fits. */
  either: Nameable[];
  day?: string | undefined;
  /** From the first word that it does not understand to the last. */
  unheard: string;
  says(list: Vocabulary): boolean;
}

export const OWN = words('i me my mine myself عندي مني');
export const WE = words(
  `we us our all every everyone everybody whole company team colleague together
  كل جميع لدينا عندنا علينا لنا فريق فريقي شركه شركتنا زملاء زملائي`,
);
export const OURS = words('who whom whose', WE);
export const POINTING = words(
  'this here it they them their these he she his her هذا هذه هنا هم عليهم عليه',
);
/** Asked from the page of one. */
const THE_ONE = /\bthe (?:customer|project)\b|(?<!\p{L})(?:ال|لل)(?:عميل|مشروع)(?!\p{L})/iu;
/** Around an order. More of them would turn it: "has to be done" asks for nothing yet. */
const PLAIN = words('a an the and also ok so now just و ايضا ثم');
/** Without those of the past, of which lists of what is open know nothing. */
const OF_QUESTIONS = words(
  'what which when how is are am do does has have ما ماذا من متى كيف كم هل شو وش ايش شنو',
);
const ASKING = words('who whose where why was were did اين لماذا', OF_QUESTIONS);
export const ORDINARY = words(
  `of in on for to from by with at as or about lot s re ve ll d m that there any anything
  something thing much many be been can could would want when you
  show list check read see find search look know get like right moment currently
  still already yet day summarize summarise summary explain describe say status state overview قائمه
  هو هي اي هناك يوجد توجد شيء عن في الى مع عند بين او ان التي الذي لي قد
  ابغى ابي بدي عايز اشوف اعرف وريني تعرضي تعطيني تخبريني تقولي
  لدي اريد حاليا عدد يوم اعطني اعطيني اعرض اعرضي ارني اريني اظهر اظهري اخبرني اخبريني
  ابحث ابحثي اذكر اذكري لخص لخصي اشرح اشرحي صف صفي حاله وضع ملخص نعرف تعرفين`,
  PLAIN,
  OF_QUESTIONS,
);
/** With the next word they are one, as in "not paid" and «غير المدفوعة». */
const NOT = words('not غير');
const DENIAL =
  /\b(?:not|never|except|without)\b|n[’']t\b|(?<!\p{L})(?:لا|لم|لن|ليس|ليست|غير|إلا|الا|عدا|بدون|دون|باستثناء|سوى)(?!\p{L})/iu;

const ASKED_KINDLY =
  '(?:can|could|would|will) you|(?:can|could) (?:i|we)(?= (?:add|create|draft)(?!\\p{L}))|(?:هل )?(?:ممكن|يمكنك|تستطيعين)';
/**
 * Phrases that change nothing: single words of some may be names, as «صباح» and «سلام» are. «على» at
 * the end is Ali.
 */
const COURTESIES = new RegExp(
  `(?<!\\p{L})(?:${[
    ASKED_KINDLY,
    'good (?:morning|afternoon|evening)|(?:many )?thanks|thank you|please|pls|plz|ailune|hi|hello|hey',
    "let[’']s|(?:give|tell)(?= (?:the|an?) (?:list|overview|status|summary) of)",
    '(?:show|give|tell|let) (?:me|us)(?: know)?|(?:can|could|may) i see|i (?:want|need) to (?:see|know)',
    "i(?:[’']ve| have)?(?: just)?(?= (?:completed|done|finished))",
    'السلام عليكم|(?:صباح|مساء) الخير|مرحبً?اً?|شكرً?اً?|من فضلك|(?:ال)?رجاءً?|قو?لي?(?: لي|(?=\\s+(?:ما|كم|هل|من|متى)\\s))|لو سمحتي?|يا|[إا]يلون|على(?=\\s+\\p{L})',
  ].join('|')})(?!\\p{L})`,
  'giu',
);
const KINDLY = new RegExp(`(?<!\\p{L})(?:${ASKED_KINDLY})(?!\\p{L})`, 'iu');

/** "Sign the agreement" and "open a ticket", but not "open the tickets" or "meetings this morning". */
const DEED =
  /^\P{L}*(?!open (?:the|my|our|all) )(\p{L}*[^s\P{L}](?= (?:the|an?|it|my|our|all|every|this(?! \p{L}*(?:day|week|month)))(?!\p{L}))|(?:schedule|sign)(?= (?:meeting|agreement)))/iu;
const SHOWING = words('suggest make', WE);

export interface Wish {
  written: string;
  /** The same with blanks in the places of courtesies. */
  text: string;
  /** In which it is answered. */
  language: Language;
  today: string;
  words: readonly Word[];
  isQuestion: boolean;
  /** What she is told to do, unless it is to show something. */
  deed: string;
}

export function readWish(typed: string, today: string): Wish {
  // A pasted text may hold thousands of blanks in a row, at which the patterns would be slow.
  const written = typed.replace(/\s+/g, ' ');
  // By its first word: a name in the other script may stand anywhere after it.
  const language = /^\P{L}*\p{Script=Arabic}/u.test(written) ? 'ar' : 'en';
  const text = written.replace(COURTESIES, (said) => ' '.repeat(said.length));
  const spoken: Word[] = [];
  for (const word of writtenWords(text)) {
    const last = spoken.at(-1);
    if (last && NOT.has(last.text))
      Object.assign(last, { text: `${last.text}_${word.text.replace(/^ال/, '')}`, end: word.end });
    else spoken.push(word);
  }
  const isQuestion =
    ASKING.has(spoken[0]?.text ?? '') || (/[?؟]\s*$/.test(text) && !KINDLY.test(written));
  const [, told = ''] = isQuestion ? [] : (DEED.exec(text) ?? []);
  // "Today my tasks" orders nothing.
  const isDeed = saysMoreThan(told, [ORDINARY, SHOWING]) && !spokenDay(told, today);
  return { written, text, language, today, words: spoken, isQuestion, deed: isDeed ? told : '' };
}

export const isDenial = (text: string) => DENIAL.test(text);

export const pointsAtRecord = (wish: Wish) => saysOneOf(wish.words, POINTING);

/** What no sentence is without says nothing about a record. */
export function tellingWords(wish: Wish): string[] {
  return wish.words.map(({ text }) => text).filter((word) => !isAmong(word, [ORDINARY, OWN, OURS]));
}

export function isMeantFor(wish: Wish, { subject, textAfter }: Hearing): boolean {
  return (!subject || saysOneOf(wish.words, subject)) && (!textAfter || textAfter.test(wish.text));
}

/** `recordId` is that of the record from which the wish was uttered. */
export function hear(
  wish: Wish,
  hearing: Hearing,
  nameable: readonly Nameable[],
  recordId: string,
): Heard {
  const { text, today, words: spoken, deed } = wish;
  const { subject, knows, proposes } = hearing;
  const known = [proposes ? PLAIN : ORDINARY, subject, knows].filter((list) => list !== undefined);
  const namings = namingsIn(text, spoken, nameable, known);
  const day = hearing.hearsDay ? dayIn(text, today) : undefined;
  const spans = [...namings, ...(day ? [day] : [])];
  const rest = spoken.filter((word) => !spans.some((span) => isWithin(word, span)));
  const here = namings.length === 0 ? nameable.find(({ id }) => id === recordId) : undefined;
  const pointed = saysOneOf(rest, POINTING) || THE_ONE.test(text) ? here : undefined;

  const options = namings.map(({ items }) => {
    const one = items.find(({ id }) => id === recordId);
    return one ? [one] : items;
  });
  const sure = distinct(options.flatMap((items) => (items.length === 1 ? items : [])));
  const unsure = options.find((items) => !items.some((one) => sure.includes(one)));
  const heard = hearing.about || pointed ? [...known, POINTING] : known;
  const strange = rest.filter((word) => !isAmong(word.text, heard));
  const unheard =
    (!proposes && deed) || text.slice(strange[0]?.start ?? text.length, strange.at(-1)?.end);
  // "More" sounds like "Omar", but is written as no name.
  const isName = /[\p{Lu}\p{Script=Arabic}]/u.test(unheard) && !text.startsWith(unheard);
  // "I finished the cash forecast" may mean the task "Go through the cash forecast".
  const isPart = proposes && namings.length === 0 && !wish.isQuestion && unheard.length > 2;
  const inPart = isPart ? nameable.filter(({ name }) => nameFit(name, unheard) > 0) : [];
  const fitting = inPart.length === 0 && isName ? soundingLike(unheard, nameable) : inPart;
  const alike = subject ? fitting : [];
  const confirmed = confirmedOf(alike);
  return {
    named: pointed ? [pointed] : [...sure, ...confirmed],
    either: alike.length > confirmed.length ? alike : (unsure ?? []),
    day: day?.day,
    unheard: alike.length > 0 ? '' : unheard,
    says: (list) => saysOneOf(rest, list),
  };
}

/** Whose names are written in another way, or in the other script. Arabic writes "for" as one with them. */
export function soundingLike(text: string, nameable: readonly Nameable[]): Nameable[] {
  const sounds = [text, text.replace(/^ل/, '')].map(soundOfName).filter(Boolean);
  return nameable.filter(({ name }) =>
    [name, givenName(name)].some((part) => sounds.includes(soundOfName(part))),
  );
}

export const confirmedOf = (alike: readonly Nameable[]) =>
  alike.length === 1 ? alike.filter(({ isMeant }) => isMeant) : [];

export const saysMoreThan = (text: string, known: readonly Vocabulary[]) =>
  writtenWords(text).some((word) => !isAmong(word.text, known));

interface Span {
  start: number;
  end: number;
}

const isWithin = (word: Span, { start, end }: Span) => word.start >= start && word.end <= end;

const distinct = (items: readonly Nameable[]) => [
  ...new Map(items.map((item) => [item.id, item])).values(),
];

/** "The" begins many a name, and means none. "Will" may be somebody, who then has a capital. */
export function namingsIn(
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

function saysOneOf(spoken: readonly Word[], list: Vocabulary): boolean {
  return spoken.some(({ text }) => isAmong(text, [list]));
}

/** As it stands, without an ending, or without what Arabic writes as one with it: "and", "for me". */
export function isAmong(word: string, lists: readonly Vocabulary[]): boolean {
  const bare = word.replace(/^[وف](?=..)/, '');
  const short = bare.replace(/^(?:[بك]?ال|لل|[بلك])(?=..)/, '');
  const forms = [word, bare, short].flatMap((form) => [
    form,
    form.replace(/(?<=...)(?:s|ا|لي)$/, ''),
  ]);
  return forms.some((form) => lists.some((list) => list.has(form)));
}

/** A week is no day, although a task may be due when it begins. "This" belongs to the day. */
function dayIn(text: string, today: string) {
  const found = spokenDay(text, today);
  if (!found || /week|سبوع/i.test(text.slice(found.start, found.end))) return undefined;
  return { ...found, start: text.slice(0, found.start).replace(/\bthis\s*$/i, '').length };
}
