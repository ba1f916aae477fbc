import type { AskPage, KnowledgeSource } from '#contracts/assistant/assistant.ts';
import type { Language } from '#contracts/language.ts';
import type { RecordReference } from '#contracts/records/records.ts';
import { recordPath } from '#rules/records/record-paths.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { may } from '#service/frame/route.ts';
import {
  type AssistantSkill,
  paragraphs,
  plainName,
  type Question,
  type Reply,
  replyList,
  sayingIn,
} from '#service/records/assistant-help.ts';
import { searchRecords } from '#service/records/record-search.ts';
import { assistantSettingsOf } from './assistant-settings.ts';

// No language model answers here: the areas' skills do, by the words of the question.

const POINTS_AT_RECORD = /\b(this|it)\b|هذا|هذه/i;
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
const FILLERS = new Set(
  `what who where which is are the a an of about for me my we us our tell find show search do you know
  ما ماذا من أين هو هي عن في لي ابحثي ابحث أخبريني`.split(/\s+/),
);
const MOST_FOUND = 8;

const SOURCES: Readonly<Record<string, KnowledgeSource>> = {
  tasks: 'tasks',
  projects: 'projects',
  milestones: 'projects',
  goals: 'projects',
  objectives: 'projects',
  'key-results': 'projects',
  files: 'files',
  customers: 'crm',
  deals: 'crm',
  invoices: 'crm',
};

export type ToolReply = Reply & { tool: string };

/** `tools` are all that the AI employee who is asked may use. Ailune has no such limit. */
export function replyTo(
  asker: MemberContext,
  text: string,
  page: AskPage = {},
  tools?: readonly string[],
): ToolReply {
  // By its first word: a name in the other script may stand anywhere after it.
  const language = /^\P{L}*\p{Script=Arabic}/u.test(text) ? 'ar' : 'en';
  const bare = text.normalize('NFC').replace(/\p{M}/gu, '');
  const courtesy = COURTESIES.find(({ words }) => words.test(bare));
  if (courtesy) return { text: sayingIn(language)(...courtesy.reply), tool: 'search_company' };
  const question: Question = { text, language, recordId: page.entityId ?? '' };
  for (const skill of skillsFor(asker, tools, text, page.entityType)) {
    const reply = consult(asker, skill, question);
    if (reply) return { ...reply, tool: skill.tool };
  }
  const found = recordsNamedIn(asker, text).filter(
    (record) => !tools || skillAbout(asker, tools, record),
  );
  const described = describeOnly(asker, tools, found, question);
  const isDeclined = tools && found.length === 0;
  const listed = () => (isDeclined ? declined(language) : listFound(found, language));
  return described ?? { ...listed(), tool: 'search_company' };
}

function declined(language: Language): Reply {
  const say = sayingIn(language);
  return {
    text: say('That is not part of my job. Please ask Ailune.', 'هذا ليس من عملي. اسأل Ailune.'),
  };
}

/** Whoever names one record gets what they would be told on its page. */
function describeOnly(
  asker: MemberContext,
  tools: readonly string[] | undefined,
  [record, another]: RecordReference[],
  question: Question,
): ToolReply | undefined {
  if (!record || another) return undefined;
  const skill = skillAbout(asker, tools, record);
  const reply = skill && consult(asker, skill, { ...question, recordId: record.id });
  return reply && { ...reply, tool: skill.tool };
}

function skillAbout(
  asker: MemberContext,
  tools: readonly string[] | undefined,
  { entity_type }: RecordReference,
): AssistantSkill | undefined {
  // Pages tell her of one "customer", and it lies among the "customers".
  const kind = entity_type.replace(/s$/, '');
  return skillsFor(asker, tools, '', kind).find(({ about }) => about);
}

/** The record stays the page's context for later questions, which may be about something else. */
function skillsFor(
  { areas, company }: MemberContext,
  tools: readonly string[] | undefined,
  text: string,
  kind?: string,
): AssistantSkill[] {
  const fitting = areas
    .flatMap((area) => area.assistant?.skills ?? [])
    .filter(({ module }) => !module || company.modules.includes(module))
    .filter(({ tool }) => !tools || tools.includes(tool))
    .filter(({ about, words }) => (!about || about === kind) && (words?.test(text) ?? true));
  const rank = ({ about, words }: AssistantSkill) => {
    if (about && words) return 0;
    return Boolean(about) === POINTS_AT_RECORD.test(text) ? 1 : 2;
  };
  return fitting.sort((one, other) => rank(one) - rank(other));
}

function consult(
  asker: MemberContext,
  skill: AssistantSkill,
  question: Question,
): Reply | undefined {
  const say = sayingIn(question.language);
  if (!may(asker, skill.needs)) {
    return {
      text: say(
        'Your role does not allow that, so I cannot help with it.',
        'دورك لا يسمح بذلك، فلا أستطيع المساعدة فيه.',
      ),
    };
  }
  if (!isSourceOn(asker, skill.source)) {
    return {
      text: say(
        'Your company does not let me use those records.',
        'لا تسمح لي شركتك باستخدام هذه السجلات.',
      ),
    };
  }
  try {
    return skill.answer(asker, question);
  } catch (failure) {
    if (!(failure instanceof Refusal)) throw failure;
    return { text: say('I cannot see that record.', 'لا أستطيع رؤية هذا السجل.') };
  }
}

function isSourceOn(asker: MemberContext, source: KnowledgeSource | undefined): boolean {
  return !source || assistantSettingsOf(asker).knowledgeSources[source] !== false;
}

function recordsNamedIn(asker: MemberContext, text: string): RecordReference[] {
  const words = (text.toLowerCase().match(/[\p{L}\p{M}\p{N}-]+/gu) ?? []).filter(
    (word) => !FILLERS.has(word),
  );
  return (words.length > 0 ? searchRecords(asker, words.join(' ')) : [])
    .filter(({ entity_type }) => isSourceOn(asker, SOURCES[entity_type]))
    .slice(0, MOST_FOUND);
}

function listFound(found: RecordReference[], language: Language): Reply {
  const say = sayingIn(language);
  if (found.length === 0) {
    return {
      text: say(
        'I do not know. On this local service I answer by plain rules: ask about your tasks, projects or meetings, about what waits for you, or name a record.',
        'لا أعرف. في هذه الخدمة المحلية أجيب بقواعد بسيطة: اسألني عن مهامك أو مشاريعك أو اجتماعاتك أو عمّا ينتظرك، أو اذكر اسم سجل.',
      ),
    };
  }
  return {
    text: paragraphs(
      say('These records match your words:', 'هذه السجلات تطابق كلماتك:'),
      replyList(found.map(({ name }) => plainName(name))),
    ),
    citations: found.map(({ entity_type: type, id, name }) => ({
      type,
      id,
      label: name,
      href: recordPath(type, id) || undefined,
    })),
  };
}
