/*
 * Answers a question to the assistant by rules, without a language model. The text becomes a wish,
 * courtesies are answered at once, and then the areas' skills are consulted in order until one
 * gives a real answer. If none does, a record named in the question is described or the matching
 * records are listed. Problems met on the way are kept and shown only when nothing better turns
 * up. Permissions, switched-off sources and the tools of an AI employee narrow what can be
 * answered throughout.
 */
import type { Permission } from '#contracts/accounts/session.ts';
import type { AskPage, KnowledgeSource } from '#contracts/assistant/assistant.ts';
import type { Language } from '#contracts/language.ts';
import type { RecordReference } from '#contracts/records/records.ts';
import { containsFolded, nameFit } from '#rules/texts/search-matching.ts';
import { ownWorkingDays } from '#service/areas/hr/personal-calendar.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { activeMembers } from '#service/directory/members.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { may } from '#service/frame/route.ts';
import {
  type AssistantSkill,
  cite,
  listed,
  paragraphs,
  plainName,
  type Reply,
  replyList,
  sayingIn,
  wordingIn,
} from '#service/records/assistant-help.ts';
import { hearWithTask } from '#service/records/given-task.ts';
import { allKinds, findKind, readableRecords } from '#service/records/readable-records.ts';
import { searchRecords } from '#service/records/record-search.ts';
import {
  hear,
  isDenial,
  isMeantFor,
  type Nameable,
  OWN,
  pointsAtRecord,
  readWish,
  tellingWords,
  WE,
  type Wish,
  words,
} from '#service/records/wish.ts';
import { assistantSettingsOf } from './assistant-settings.ts';

// No language model answers here: the areas' skills do, by the words of the question.

/**
 * Answered before any record is looked for: "hello" begins many an address. Asked of a text without
 * vowel signs, which everybody sets elsewhere or leaves out.
 */
const COURTESIES: { words: RegExp; reply: [english: string, arabic: string] }[] = [
  {
    words:
      /^\P{L}*(?:hi|hello|hey|good (?:morning|afternoon|evening)|مرحبا|أهلا(?: وسهلا)?|السلام عليكم(?: ورحمة الله(?: وبركاته)?)?|صباح الخير|مساء الخير)(?: there)?(?:,? ailune)?\P{L}*$/iu,
    reply: ['Hello! What can I do for you?', 'أهلًا! كيف أساعدك؟'],
  },
  {
    words: /^\P{L}*(?:thanks|thank you|شكرا)(?: a lot| very much| جزيلا)?(?:,? ailune)?\P{L}*$/iu,
    reply: ['You are welcome!', 'على الرحب والسعة!'],
  },
  {
    words:
      /^\P{L}*(?:(?:please|can you|could you|من فضلك|هل يمكنك) )*(?:delete|erase|احذفي?|امسحي?|حذف)(?!\p{L})/iu,
    reply: [
      'I cannot delete anything. You can do that yourself where the record stands.',
      'لا أستطيع حذف أي شيء. يمكنك فعل ذلك بنفسك في صفحة السجل.',
    ],
  },
];
const MOST_FOUND = 8;
/**
 * Has no word borders, so “weekly” and Arabic forms with a prefix match as well.
 */
const SEVERAL_DAYS = /week|month|year|سبوع|شهر|سنة/i;

/**
 * Maps a record's collection to the source that a company can switch off. A collection that is not
 * listed has no source and so always passes isSourceOn.
 */
const SOURCES: Readonly<Record<string, KnowledgeSource>> = {
  tasks: 'tasks',
  projects: 'projects',
  milestones: 'projects',
  goals: 'projects',
  objectives: 'projects',
  'key-results': 'projects',
  files: 'files',
  folders: 'files',
  sign_envelopes: 'files',
  customers: 'crm',
  deals: 'crm',
  invoices: 'crm',
  payments: 'crm',
  expenses: 'crm',
};

export interface ToolReply extends Reply {
  tool: string;
  /** She asks which of these is meant. */
  either?: Nameable[];
}

/**
 * `tools` are all that the AI employee who is asked may use. Ailune has no such limit. `areMeant`
 * tells of ids whether the asker has said to mean them.
 */
export function replyTo(
  asker: MemberContext,
  text: string,
  page: AskPage = {},
  tools?: readonly string[],
  areMeant: Readonly<Record<string, boolean>> = {},
): ToolReply {
  const wish = readWish(text, ownWorkingDays(asker).today);
  const { language } = wish;
  // Composing comes first, so that an Arabic letter such as أ is one character and keeps its hamza
  // when the loose marks are removed. Otherwise the greeting أهلا could lose it and match nothing.
  const bare = text.normalize('NFC').replace(/\p{M}/gu, '');
  // Greetings and thanks must be the whole text: “Hello, Ailune!” is answered here, while “Hello
  // Design” goes on to the skills. The refusal to delete needs only the beginning, whatever
  // follows.
  const courtesy = COURTESIES.find(({ words }) => words.test(bare));
  if (courtesy) return { text: sayingIn(language)(...courtesy.reply), tool: 'search_company' };

  // A skill about a kind of record takes part here only while the page shows that kind.
  const skills = skillsFor(asker, tools).filter(
    (skill) => (!skill.about || skill.about === page.entityType) && isMeantFor(wish, skill),
  );
  const problems: Reply[] = [];
  for (const skill of inOrder(skills, wish)) {
    const reply = consult(asker, skill, wish, page.entityId, areMeant);
    // The first answer that is not a problem wins. A question back, such as “Which do you mean?”,
    // counts as an answer and ends the search too.
    if (reply && !reply.isProblem) return { ...reply, tool: skill.tool };
    if (reply) problems.push(reply);
  }
  const describing = skillsFor(asker, tools).filter(({ about, subject }) => about && !subject);
  // An order must not be met with a description of the record it names, so tellOfNamed is skipped
  // for it.
  const isOrder = wish.deed || (!wish.isQuestion && skills.some(({ proposes }) => proposes));
  const told = isOrder ? undefined : tellOfNamed(asker, describing, wish);
  if (told) return told;
  // An AI employee with limited tools may list only kinds that one of their skills describes. The
  // added s turns a skill's “task” into the collection “tasks”.
  const found = recordsNamedIn(asker, wish).filter(
    ({ entity_type }) => !tools || describing.some(({ about }) => `${about}s` === entity_type),
  );
  // Matching records are more use than a complaint, so they push problems aside, except when the
  // wish asks for something to be done. Then the first problem is told.
  const [problem] = found.length > 0 && !wish.deed ? [] : problems;
  const isDeclined = tools && found.length === 0;
  const reply = problem ?? (isDeclined ? declined(language) : listFound(asker, found, language));
  return { ...reply, tool: 'search_company' };
}

function declined(language: Language): Reply {
  const say = sayingIn(language);
  return {
    text: say('That is not part of my job. Please ask Ailune.', 'هذا ليس من عملي. اسأل Ailune.'),
  };
}

/** Whoever names a record may ask what its own page would answer. */
function tellOfNamed(
  asker: MemberContext,
  describing: readonly AssistantSkill[],
  wish: Wish,
): ToolReply | undefined {
  // Each describing skill hears the wish against the records of its own kind. A single word left
  // over discards its matches, since the question then asked for more than the record.
  const named = describing.flatMap((skill) => {
    const kind = allKinds(asker).find(({ noun }) => noun === skill.about);
    if (!kind || !isSourceOn(asker, skill.source)) return [];
    const records = readableRecords(asker, kind).filter(({ status }) => status !== 'archived');
    const knows = words('know', skill.knows ?? OWN, OWN, WE);
    const { named, either, unheard } = hear(wish, { knows }, records, '');
    const meant = unheard ? [] : [...named, ...either];
    return meant.map(({ id, name }) => ({ skill, id, name, entity_type: kind.collection }));
  });
  // Records that are called off give way to current ones and count only when there is nothing
  // else.
  const current = named.filter((one) => !isCalledOff(asker, one));
  const [only, another] = current.length > 0 ? current : named;
  if (another) return { ...listFound(asker, named, wish.language), tool: 'search_company' };
  // Its name was all that was left to understand.
  const reply =
    only && consult(asker, only.skill, { ...wish, text: '', words: [], deed: '' }, only.id);
  return reply && { ...reply, tool: only.skill.tool };
}

/**
 * Without a tools list nothing is filtered by tool, which is the case for Ailune. An empty list
 * leaves no skill at all.
 */
function skillsFor({ areas, company }: MemberContext, tools: readonly string[] | undefined) {
  return areas
    .flatMap((area) => area.assistant?.skills ?? [])
    .filter(({ module }) => !module || company.modules.includes(module))
    .filter(({ tool }) => !tools || tools.includes(tool));
}

/** The record stays the page's context for later questions, which may be about something else. */
function inOrder(skills: readonly AssistantSkill[], wish: Wish): AssistantSkill[] {
  // Lower goes first. Proposing skills get 0 or 1, so an order is not answered with mere
  // information. Of the others, those about a record get 2 when the wish points at one and 3 when
  // it does not, and general skills the reverse. The sort is stable, so equal ranks keep the order
  // of the areas.
  const rank = ({ about, proposes }: AssistantSkill) => {
    if (proposes) return about ? 0 : 1;
    return Boolean(about) === pointsAtRecord(wish) ? 2 : 3;
  };
  return skills.toSorted((one, other) => rank(one) - rank(other));
}

interface Answer extends Omit<ToolReply, 'tool'> {
  /** It only says why there is no answer, and another skill may have one. */
  isProblem?: boolean;
}

/**
 * Tries one skill on the wish. The checks run from rights to wording, and the skill is called only
 * when no word is left unexplained. Undefined or a problem lets replyTo go on to the next skill,
 * and any other reply is final.
 */
function consult(
  asker: MemberContext,
  skill: AssistantSkill,
  wish: Wish,
  recordId = '',
  areMeant: Readonly<Record<string, boolean>> = {},
): Answer | undefined {
  const { language } = wish;
  const say = sayingIn(language);
  const problem = (english: string, arabic: string) => ({
    text: say(english, arabic),
    isProblem: true,
  });
  if (!may(asker, skill.needs))
    return problem(
      'Your role does not allow that, so I cannot help with it.',
      'دورك لا يسمح بذلك، فلا أستطيع المساعدة فيه.',
    );
  if (!isSourceOn(asker, skill.source))
    return problem(
      'Your company does not let me use those records.',
      'لا تسمح لي شركتك باستخدام هذه السجلات.',
    );
  // An id marked false was turned down by the asker and is dropped. One without a mark stays in,
  // so only a clear no removes it.
  const nameable = nameableFor(asker, skill, recordId)
    .map((one) => ({ ...one, isMeant: areMeant[one.id] }))
    .filter(({ isMeant }) => isMeant !== false);
  const heard = hearWithTask(wish, skill, nameable, recordId);
  const { either, given, unheard } = heard;
  // Comes before the other checks on wording, so that a “not” is never passed over and the
  // opposite carried out.
  if (isDenial(unheard))
    return problem(
      'I cannot follow a “not” or an exception, so I do nothing. Please say what you want instead.',
      'لا أفهم النفي ولا الاستثناء، فلن أفعل شيئًا. قل لي ما تريده بدلًا من ذلك.',
    );
  // A question must not set off a change. With words left over the skill stays silent, as the
  // question was probably meant for another one.
  if (skill.proposes && wish.isQuestion)
    return unheard
      ? undefined
      : problem(
          'I take that as a question, so I do nothing. I cannot explain how things are done.',
          'أفهم هذا على أنه سؤال، فلن أفعل شيئًا. ولا أستطيع شرح طريقة العمل.',
        );
  // Must stand before the general case below, which would catch the same words with a less helpful
  // text.
  if (skill.hearsDay && SEVERAL_DAYS.test(unheard))
    return problem(
      `I do not know what you mean by “${plainName(unheard)}” here. I can tell one day at a time, such as “Friday” or “15 January”.`,
      `لا أعرف ما تقصده هنا بـ«${plainName(unheard)}». أستطيع عرض يوم واحد في كل مرة، مثل «الجمعة» أو «15 يناير».`,
    );
  if (unheard)
    return problem(
      `I do not know what you mean by “${plainName(unheard)}” here.`,
      `لا أعرف ما تقصده هنا بـ«${plainName(unheard)}».`,
    );
  // Not marked as a problem, so the question goes straight back to the asker and no further skill
  // is tried. The same holds for the choice below.
  if (given.unclearDay)
    return {
      text: say(
        `Which day do you mean by “${plainName(given.unclearDay)}”? Please ask again with one such as “Friday” or “15 January”.`,
        `أي يوم تقصد بـ«${plainName(given.unclearDay)}»؟ أعد الطلب بيوم مثل «الجمعة» أو «15 يناير».`,
      ),
    };
  if (either.length > 0) {
    const names = either.map(({ name, email }) => plainName(email ? `${name} (${email})` : name));
    // Equal labels are shown once. Two records named Design and one named Design system make three
    // matches but two options, and the shorter list brings the hint that several share a name.
    const options = [...new Set(names)];
    const shown = listed(options);
    return {
      text: paragraphs(
        say('Which do you mean?', 'أيّهم تقصد؟'),
        replyList(shown),
        shown.length < options.length &&
          say('There are more. Please say more of the name.', 'هناك المزيد. اذكر المزيد من الاسم.'),
        options.length < either.length &&
          say(
            'Several have the same name. Open the one that you mean, and ask me from there.',
            'هناك أكثر من واحد بالاسم نفسه. افتح ما تقصده واسألني من هناك.',
          ),
      ),
      either,
    };
  }
  // The skill gets a copy of the asker whose rights note their own use, so the reply can state
  // which ones it rested on.
  const permissions = new NotedRights(asker.permissions);
  try {
    const reply = skill.answer(
      { ...asker, permissions },
      { ...heard, ...wordingIn(language), recordId },
    );
    return reply && { ...reply, rights: [skill.needs, ...permissions.used] };
  } catch (failure) {
    // A refusal inside the skill becomes a plain sentence. Any other failure is passed on, so that
    // real errors are not hidden behind a reply.
    if (!(failure instanceof Refusal)) throw failure;
    return { text: say('I cannot see that record.', 'لا أستطيع رؤية هذا السجل.') };
  }
}

class NotedRights extends Set<Permission> {
  readonly used = new Set<Permission>();

  /**
   * Only rights that are held are noted. A check that fails leaves no trace in the reply.
   */
  override has(right: Permission): boolean {
    const isHeld = super.has(right);
    if (isHeld) this.used.add(right);
    return isHeld;
  }
}

/** What the skill's questions may name, as far as the asker may read it. */
function nameableFor(
  asker: MemberContext,
  { names }: AssistantSkill,
  recordId: string,
): Nameable[] {
  // A skill may work out its own names from the record at hand. Otherwise it lists kinds, where
  // members are built from their accounts and a kind that is not found adds nothing.
  if (typeof names === 'function') return names(asker, recordId);
  return (names ?? []).flatMap((kind): Nameable[] => {
    if (kind === 'members')
      return activeMembers(asker).map(({ id, accountId }) => {
        const { name, email } = accountsIn(asker).get(accountId);
        return { id, name, email };
      });
    const records = findKind(asker, kind);
    return records ? readableRecords(asker, records) : [];
  });
}

function isSourceOn(asker: MemberContext, source: KnowledgeSource | undefined): boolean {
  // Only an explicit false switches a source off; a setting that is absent counts as on.
  return !source || assistantSettingsOf(asker).knowledgeSources[source] !== false;
}

function recordsNamedIn(asker: MemberContext, wish: Wish): RecordReference[] {
  const telling = tellingWords(wish);
  // Needs at least one word of three letters or more, because shorter ones alone would match too
  // much.
  if (!telling.some(({ length }) => length > 2)) return [];
  // "Design" is no answer to "sign".
  const isInside = (name: string) => (word: string) =>
    containsFolded(name, word) && nameFit(name, word) === 0;
  return searchRecords(asker, telling.join(' ')).filter(
    ({ entity_type, name }) =>
      isSourceOn(asker, SOURCES[entity_type]) && !telling.some(isInside(name)),
  );
}

/**
 * A record or kind that cannot be found, or a kind without such a state, counts as current.
 */
function isCalledOff(asker: MemberContext, { entity_type, id }: RecordReference): boolean {
  const kind = findKind(asker, entity_type);
  const record = kind?.find(asker, id);
  return (record && kind?.isCalledOff?.(asker, record)) ?? false;
}

function listFound(asker: MemberContext, all: RecordReference[], language: Language): Reply {
  const say = sayingIn(language);
  const current = all.filter((one) => !isCalledOff(asker, one));
  // Current records come first, and the called-off ones are listed only when there is no other. Of
  // ten matches with three current, three are shown; of twenty current ones, eight.
  const found = (current.length > 0 ? current : all).slice(0, MOST_FOUND);
  if (found.length === 0) {
    return {
      text: say(
        'I do not know. On this local service I answer by plain rules: ask about your tasks, projects or meetings, about what waits for you, or name a record.',
        'لا أعرف. في هذه الخدمة المحلية أجيب بقواعد بسيطة: اسألني عن مهامك أو مشاريعك أو اجتماعاتك أو عمّا ينتظرك، أو اذكر اسم سجل.',
      ),
    };
  }
  // The heading follows the same test as the choice of records above, so the two always agree. The
  // citations cover exactly the names shown.
  return {
    text: paragraphs(
      current.length > 0
        ? say('These records match your words:', 'هذه السجلات تطابق كلماتك:')
        : say(
            'Your words match only what was called off:',
            'لا يطابق كلماتك إلا ما توقف العمل عليه:',
          ),
      replyList(found.map(({ name }) => plainName(name))),
    ),
    citations: found.map((record) => cite(record.entity_type, record)),
  };
}
