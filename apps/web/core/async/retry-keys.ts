/**
 * Idempotency keys for what must not be made twice when an answer is lost and the person tries
 * again: the same input gets the same key, until `forget` is called after a success.
 */
export function retryKeys() {
  const keys = new Map<string, string>();

  function keyFor(...input: unknown[]): string {
    const identity = JSON.stringify(input);
    const key = keys.get(identity) ?? crypto.randomUUID();
    keys.set(identity, key);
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
