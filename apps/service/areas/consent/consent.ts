import { z } from 'zod';
import { visibleName } from '#contracts/names.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { LOCAL_ROOT } from '#service/frame/pipeline/router.ts';
import { randomSecret } from '#service/frame/secrets.ts';
import { keptInMemory } from '#service/store/memory.ts';

const ATTEMPT_LIFETIME_MS = 10 * MINUTE_MS;

/** What the page shows in the provider's place. */
export interface ConsentQuestion {
  provider: string;
  /** Where something other than an account is chosen. */
  title?: string;
  /** What the provider would ask: "Let Velkari read your mail?". */
  asks: [en: string, ar: string];
  /** One button each. The id is shown too: an address, a shop, a domain. */
  accounts: readonly { id: string; name: string }[];
  /** Whether any other name and e-mail address may be typed in. */
  takesOthers?: boolean;
  /** The area's own GET route, to which the browser brings the answer. */
  answerPath: string;
}

export interface ConsentAnswer<Purpose> {
  purpose: Purpose;
  /** Nothing when the person declined. */
  account?: { id: string; name: string } | undefined;
}

interface Attempt {
  question: ConsentQuestion;
  purpose: unknown;
  expiresAt: number;
}

const TypedAccount = z.object({
  account: z.string().trim().toLowerCase().max(254).pipe(z.email()),
  name: visibleName({ min: 2, max: 120 }).optional().catch(undefined),
});

/** A purpose can carry a secret, such as an invitation's token: it stays out of the data file. */
const attemptsIn = keptInMemory(() => new Map<string, Attempt>());

/** One kind of trip to an outside provider. `Purpose` is what the area remembers meanwhile. */
export function defineConsent<Purpose>(name: string) {
  /** Gives the path of the consent page. */
  function begin(context: ServiceContext, purpose: Purpose, question: ConsentQuestion): string {
    const attempts = attemptsIn(context);
    for (const token of attempts.keys()) if (!findAttempt(context, token)) attempts.delete(token);
    const token = `${name}.${randomSecret()}`;
    const expiresAt = context.clock.now() + ATTEMPT_LIFETIME_MS;
    attempts.set(token, { question, purpose, expiresAt });
    return `${LOCAL_ROOT}/consent?${new URLSearchParams({ attempt: token })}`;
  }

  /** From the query that `answerPath` gets. Nothing when the attempt is unknown, used or over. */
  function finish(
    context: ServiceContext,
    query: Record<string, string>,
  ): ConsentAnswer<Purpose> | undefined {
    const token = query.attempt ?? '';
    const attempt = token.startsWith(`${name}.`) ? findAttempt(context, token) : undefined;
    if (!attempt) return undefined;
    attemptsIn(context).delete(token);
    return { purpose: attempt.purpose as Purpose, account: chosenAccount(attempt.question, query) };
  }

  return { begin, finish };
}

export function findAttempt(context: ServiceContext, token: string): Attempt | undefined {
  const attempt = attemptsIn(context).get(token);
  return attempt && context.clock.now() < attempt.expiresAt ? attempt : undefined;
}

function chosenAccount({ accounts, takesOthers }: ConsentQuestion, query: Record<string, string>) {
  const offered = accounts.find(({ id }) => id === query.account);
  if (offered || !takesOthers) return offered;
  const typed = TypedAccount.safeParse(query).data;
  return typed && { id: typed.account, name: typed.name ?? typed.account };
}
