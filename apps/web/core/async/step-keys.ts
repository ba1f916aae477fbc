export type StepKeys = ReturnType<typeof stepKeys>;

/** Long enough for many uploads. Later, an answer from then would be out of date. */
const REMEMBERED_MS = 60 * 60_000;

/**
 * Idempotency keys for what must not be made twice when an answer is lost and the person tries
 * again: the same input gets the same key, until `forget` is called after a success.
 */
export function stepKeys() {
  const keys = new Map<string, string>();

  function keyFor(...input: unknown[]): string {
    const identity = JSON.stringify(input);
    const known = keys.get(identity);
    if (known) return known;
    const key = crypto.randomUUID();
    keys.set(identity, key);
    setTimeout(() => keys.get(identity) === key && keys.delete(identity), REMEMBERED_MS);
    return key;
  }

  /** Where several kinds of action share the keys: a success forgets only its own. */
  async function once<Answer>(input: unknown[], act: (key: string) => Promise<Answer>) {
    const answer = await act(keyFor(...input));
    keys.delete(JSON.stringify(input));
    return answer;
  }

  return { keyFor, once, forget: () => keys.clear() };
}
