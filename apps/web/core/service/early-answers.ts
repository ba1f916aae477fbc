/** After this, an answer that nobody has come for is too old to be believed. */
const KEPT_MS = 10_000;

const waiting = new Map<string, Promise<Response>>();

/** Sends a request while the code that needs it is still on its way. That code calls `takeEarly`. */
export function askEarly(path: string, ask: (path: string) => Promise<Response>): void {
  if (waiting.has(path)) return;
  const answer = ask(path);
  const forget = () => waiting.get(path) === answer && waiting.delete(path);
  waiting.set(path, answer);
  // A failure is held back for whoever takes the answer.
  void Promise.allSettled([answer]);
  setTimeout(forget, KEPT_MS);
}

/** An answer serves once. */
export function takeEarly(path: string): Promise<Response> | undefined {
  const answer = waiting.get(path);
  waiting.delete(path);
  return answer;
}
