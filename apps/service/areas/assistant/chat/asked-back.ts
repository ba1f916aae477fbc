import { nameFit } from '#rules/texts/search-matching.ts';
import { replyTo, type ToolReply } from '#service/areas/assistant/replies.ts';
import type { UnclearQuestion } from '#service/areas/assistant/threads.ts';
import { ownWorkingDays } from '#service/areas/hr/personal-calendar.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { hear, type Nameable, readWish, soundingLike, words } from '#service/records/wish.ts';

/** `unclear` is what she asked back about last: the next words may only settle that. */
export function replyAfter(
  unclear: UnclearQuestion | undefined,
  asker: MemberContext,
  question: Pick<UnclearQuestion, 'text' | 'page'>,
  tools: readonly string[] | undefined,
): ToolReply & { unclear?: UnclearQuestion } {
  const { either: options = [], areMeant = {}, ...earlier } = unclear ?? {};
  const meant = meantAmong(options, question.text, ownWorkingDays(asker).today);
  const chosen = options.map((one) => [one.id, meant.includes(one)]);
  const asked =
    meant.length > 0 || (options.length > 0 && NONE.test(question.text))
      ? { ...question, ...earlier, areMeant: { ...areMeant, ...Object.fromEntries(chosen) } }
      : { ...question, areMeant: {} };
  const { either, ...reply } = replyTo(asker, asked.text, asked.page, tools, asked.areMeant);
  return either ? { ...reply, unclear: { ...asked, either } } : reply;
}

const YES = words('yes نعم');
const NONE = /^\P{L}*(?:no|none|neither|nobody|لا)(?: one| of them| أحد)?\P{L}*$/iu;

/** By a whole name, or by what tells one from the others: "Khan", "the oak one". */
function meantAmong(options: readonly Nameable[], text: string, today: string): Nameable[] {
  const knows = words('i mean one it s for to in of أقصد', YES);
  // As of an order, since "What is the oak one about?" is another question, and "Lay the floor" a name.
  const heard = hear(readWish(text, today), { knows, proposes: true }, options, '');
  const { named, either, unheard } = heard;
  if (options.length === 1 && !unheard && heard.says(YES)) return [...options];
  if (!unheard) return [...named, ...either];
  const telling = options.filter(({ name }) => nameFit(name, unheard) > 0);
  return telling.length > 0 ? telling : soundingLike(unheard, options);
}
