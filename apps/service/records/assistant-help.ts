import type { Permission } from '#contracts/accounts/session.ts';
import type { ActionRisk, Citation, KnowledgeSource } from '#contracts/assistant/assistant.ts';
import type { Language } from '#contracts/language.ts';
import { recordPath } from '#rules/records/record-paths.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import type { GivenTask } from './given-task.ts';
import type { Heard, Hearing, Nameable } from './wish.ts';

/** How an area lets the assistant answer from its records, and propose changes to them. */
export interface AssistantHelp {
  /** Tried in this order; the first that has a reply answers. */
  skills: readonly AssistantSkill[];
  actions?: readonly AssistantDeed[];
}

export interface Question extends Heard, Wording {
  /** The id of the record that is asked about, for a skill with `about`. Not checked yet. */
  recordId: string;
  given: GivenTask;
}

export interface Reply {
  /** Paragraphs, lists, tables with pipes, and bold between pairs of asterisks. */
  text: string;
  /** `href` is a path below the company's home. */
  citations?: Citation[];
  proposals?: Proposal[];
  /** Those of the asker that it rests on. They are noted while a skill answers. */
  rights?: Permission[];
}

export interface AssistantSkill extends Hearing {
  /** The key by which the page says "Looking at …". */
  tool: string;
  /** Without this right the asker is told so, and `answer` is not called. */
  needs: Permission;
  /** Where the area's own routes ask for one. */
  module?: string;
  /** The company can keep the assistant from a source. */
  source?: KnowledgeSource;
  /** What the question may name: members, collections of records, or some of them. */
  names?: readonly string[] | ((asker: MemberContext, recordId: string) => Nameable[]);
  /** Reads as the asker and changes nothing. A `Refusal` becomes "I cannot see that record". */
  answer(asker: MemberContext, question: Question): Reply | undefined;
}

/** A change that waits for a person's approval. */
export interface Proposal {
  /** The `tool` of one of the areas' `actions`. */
  tool: string;
  summary: string;
  /** Stored as JSON until the decision. */
  input: unknown;
  reason?: string;
}

interface AssistantDeed<Input = unknown> {
  tool: string;
  risk: ActionRisk;
  /** A proposal names records, so an approver is shown a colleague's only with this right. */
  toRead: Permission;
  /** There is nothing left to decide. */
  isMoot?(company: CompanyContext, input: Input): boolean;
  /** Runs with the rights that the asker has by then, and must check them. */
  run(asker: MemberContext, input: Input): void;
}

type Say = ReturnType<typeof sayingIn>;

/** For replies: `const say = sayingIn(language); say('Nothing is late.', 'لا شيء متأخر.')`. */
export function sayingIn(language: Language) {
  return (english: string, arabic: string) => (language === 'ar' ? arabic : english);
}

export type Wording = ReturnType<typeof wordingIn>;

/** What replies are written with, in the question's language. */
export function wordingIn(language: Language) {
  const say = sayingIn(language);
  return {
    language,
    say,
    date: (day: string | null | undefined) => formatMediumDate(day, language),
    names: (items: readonly { name: string }[]) =>
      items.map(({ name }) => plainName(name)).join(say(', ', '، ')),
    table: <Item>(items: readonly Item[], columns: Columns<Item>) =>
      replyTable(say, items, columns),
  };
}

/** By the kind's name among the company's records, such as "customers". */
export function cite(kind: string, { id, name }: Pick<Nameable, 'id' | 'name'>): Citation {
  const type = kind.replace(/s$/, '');
  return { type, id, label: name, href: recordPath(kind, id) || undefined };
}

/** A record's name inside a reply, where pipes, asterisks and line ends would be taken for layout. */
export function plainName(name: string): string {
  return name.replace(/[|*\s]+/g, ' ').trim();
}

export function replyList(lines: readonly string[]): string {
  return lines.map((line) => `- ${line}`).join('\n');
}

const MOST_LISTED = 10;

/** As many as a reply shows, and so has to cite. */
export function listed<Item>(items: readonly Item[]): Item[] {
  return items.slice(0, MOST_LISTED);
}

type Columns<Item> = Readonly<Record<string, (item: Item) => string | number>>;

/** A column for each heading. It also says how many more there are than it shows. */
function replyTable<Item>(say: Say, items: readonly Item[], columns: Columns<Item>): string {
  if (items.length === 0) return '';
  const heads = Object.keys(columns);
  const rows = listed(items).map((item) => Object.values(columns).map((cell) => cell(item)));
  const table = [heads, heads.map(() => '---'), ...rows]
    .map((cells) => `| ${cells.map((cell) => plainName(String(cell))).join(' | ')} |`)
    .join('\n');
  const more = items.length - MOST_LISTED;
  return paragraphs(table, more > 0 && say(`And ${more} more.`, `وغيرها: ${more}.`));
}

/** Leaves out the empty ones. */
export function paragraphs(...blocks: (string | false | null | undefined)[]): string {
  return blocks.filter(Boolean).join('\n\n');
}
