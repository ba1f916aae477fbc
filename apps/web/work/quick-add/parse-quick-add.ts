import type { AssigneeScope, Named, TaskPriority } from '#contracts/work/work.ts';
import { nameAtStart } from '#rules/texts/names-in-text.ts';
import { dayNamedIn, mayBeFraction, standingAlone } from '#rules/work/named-days.ts';

export interface QuickAdd {
  name: string;
  memberId?: string;
  memberName?: string;
  projectId?: string;
  projectName?: string;
  priority?: TaskPriority;
  dueOn?: string;
  /**
   * What the line names, but several fit. Until one is chosen, the words stay in the name. A wrong
   * choice can be put right, so what is answered stands here, too.
   */
  unclear?: Unclear[];
}

export interface Unclear {
  /** As in the line: "@Ben", "3/4". */
  typed: string;
  /** A day is its own id and name. */
  options: readonly Named[];
  /** An id, or `typed` where the words are to stay as they are. */
  answer?: string | undefined;
}

export type Answer = Required<Pick<Unclear, 'typed' | 'answer'>>;

const PRIORITY_WORDS: [TaskPriority, string[]][] = [
  ['urgent', ['urgent', 'عاجلة', 'عاجل']],
  ['high', ['high', 'عالية', 'عاليه']],
  ['low', ['low', 'منخفضة', 'منخفضه']],
  ['normal', ['normal', 'عادية']],
];
const PRIORITY = standingAlone(`!(${PRIORITY_WORDS.flatMap(([, words]) => words).join('|')})`);

/** `answers` are to what was unclear, the latest first. */
export function parseQuickAdd(
  text: string,
  today: string,
  people: AssigneeScope['items'],
  projects: readonly Named[],
  answers: readonly Answer[] = [],
): QuickAdd {
  const line = new Line(text, answers);
  const colleagues = people.map(({ memberId, name }) => ({ id: memberId, name }));
  const person = line.takeNamed('@', colleagues);
  const project = line.takeNamed('#', projects);
  const priorityWord = line.take(PRIORITY)?.[0]?.toLowerCase() ?? '';
  const priority = PRIORITY_WORDS.find(([, words]) => words.includes(priorityWord))?.[0];
  const dueOn = line.takeDay(today);
  return {
    name: line.rest(),
    memberId: person?.id,
    memberName: person?.name,
    projectId: project?.id,
    projectName: project?.name,
    priority,
    dueOn,
    ...(line.unclear.length > 0 && { unclear: line.unclear }),
  };
}

/**
 * Those that "#name" may mean. Where its first word begins more names than are given at once, the
 * words behind it tell which one.
 */
export async function projectsNamedIn(
  line: string,
  search: (text: string) => Promise<{ items: Named[]; hasMore: boolean }>,
): Promise<Named[]> {
  const [first = '', ...others] = /#(\S.*)/.exec(line)?.[1]?.trim().split(/\s+/) ?? [];
  if (!first) return [];
  let text = first;
  let { items: found, hasMore } = await search(text);
  for (const word of others) {
    if (!hasMore) break;
    text += ` ${word}`;
    const answer = await search(text);
    found = [...found, ...answer.items];
    hasMore = answer.hasMore;
  }
  return found;
}

/** What is left of the typed text. */
class Line {
  readonly unclear: Unclear[] = [];
  #text: string;
  readonly #answers: readonly Answer[];

  constructor(text: string, answers: readonly Answer[]) {
    this.#text = ` ${text} `;
    this.#answers = answers;
  }

  /** Removes the first match, and gives its groups. */
  take(pattern: RegExp): string[] | undefined {
    const groups = pattern.exec(this.#text)?.slice(1);
    this.#text = this.#text.replace(pattern, ' ');
    return groups;
  }

  takeDay(today: string): string | undefined {
    let unclear: Unclear | undefined;
    const found = dayNamedIn(this.#text, today, (day, words, after) => {
      if (!mayBeFraction(words, after)) return true;
      const asked = this.#asked(words.trim(), [{ id: day, name: day }]);
      unclear ??= asked;
      return asked.answer === day;
    });
    if (found) this.#text = this.#text.slice(0, found.start) + this.#text.slice(found.end);
    if (unclear && (!found || unclear.answer === found.day)) this.unclear.push(unclear);
    return found?.day;
  }

  /** Whom or what the words after the first `sign` name. One inside a word belongs to an address. */
  takeNamed(sign: '@' | '#', items: readonly Named[]): Named | undefined {
    const at = this.#text.search(new RegExp(`(?<![\\p{L}\\p{N}._-])${sign}`, 'u'));
    const found = at < 0 ? undefined : nameAtStart(this.#text.slice(at + 1), items);
    if (!found) return undefined;
    const end = at + 1 + found.end;
    let [item] = found.items;
    const asked = this.#asked(this.#text.slice(at, end), found.items);
    // Whoever was chosen may have left since, and the one who remains is not meant by that.
    const wasAsked = this.#answers.some(({ typed }) => typed === asked.typed);
    if (found.items.length > 1 || found.isHalf || wasAsked) {
      this.unclear.push(asked);
      item = found.items.find(({ id }) => id === asked.answer);
    }
    if (item) this.#text = `${this.#text.slice(0, at)} ${this.#text.slice(end)}`;
    return item;
  }

  #asked(typed: string, options: readonly Named[]): Unclear {
    const isAnswer = (one: string) => one === typed || options.some(({ id }) => id === one);
    const answers = this.#answers.map(({ answer }) => answer);
    return { typed, options, answer: answers.find(isAnswer) };
  }

  rest(): string {
    return this.#text.replace(/\s+/g, ' ').trim();
  }
}
