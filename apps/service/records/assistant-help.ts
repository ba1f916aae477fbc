import type { Permission } from '#contracts/accounts/session.ts';
import type { ActionRisk, Citation, KnowledgeSource } from '#contracts/assistant/assistant.ts';
import type { Language } from '#contracts/language.ts';
import { recordPath } from '#rules/records/record-paths.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import type { Heard, Hearing, Nameable } from './wish.ts';

/** How an area lets the assistant answer from its records, and propose changes to them. */
export interface AssistantHelp {
  /** Tried in this order; the first that has a reply answers. */
  skills: readonly AssistantSkill[];
  actions?: readonly AssistantDeed[];
}

export interface Question extends Heard {
  /** That of the question, in which the reply is written. */
  language: Language;
  say: Say;
  /** The id of the record that is asked about, for a skill with `about`. Not checked yet. */
  recordId: string;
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
  /** It proposes changes, and so is asked by no question. */
  proposes?: true;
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

export function replyTable(head: readonly string[], rows: readonly (string | number)[][]): string {
  return [head, head.map(() => '---'), ...rows]
    .map((cells) => `| ${cells.map((cell) => plainName(String(cell))).join(' | ')} |`)
    .join('\n');
}

/** Leaves out the empty ones. */
export function paragraphs(...blocks: (string | false | null | undefined)[]): string {
  return blocks.filter(Boolean).join('\n\n');
}
