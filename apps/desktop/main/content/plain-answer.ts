/**
 * Wraps a bare text in a response with the given status.
 */
export function plainAnswer(status: number, text: string): Response {
  return new Response(text, { status, headers: { 'content-type': 'text/plain; charset=utf-8' } });
}
