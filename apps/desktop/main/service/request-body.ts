const REPLAY_LIMIT_BYTES = 8 * 1024 * 1024;

/**
 * The whole body when it is small enough to be sent twice, else a stream of it. The page's
 * requests declare no length, so only reading tells which it is.
 */
export async function holdOrStream(
  body: ReadableStream<Uint8Array>,
): Promise<Buffer<ArrayBuffer> | ReadableStream<Uint8Array>> {
  const reader = body.getReader();
  const beginning: Uint8Array[] = [];
  for (let size = 0; size <= REPLAY_LIMIT_BYTES; ) {
    const { done, value } = await reader.read();
    if (done) return Buffer.concat(beginning);
    beginning.push(value);
    size += value.length;
  }
  return new ReadableStream({
    async pull(controller) {
      const chunk = beginning.shift() ?? (await reader.read()).value;
      if (chunk) controller.enqueue(chunk);
      else controller.close();
    },
    cancel: (reason) => reader.cancel(reason),
  });
}
