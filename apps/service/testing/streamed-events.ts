/** Each event of a stream with its name, as it arrives. One without data only has a name. */
export async function* streamedEvents(
  answer: Response,
): AsyncGenerator<[name: string, data: unknown]> {
  const texts = answer.body?.pipeThrough(new TextDecoderStream()) ?? [];
  let unfinished = '';
  for await (const text of texts) {
    const blocks = (unfinished + text).split('\n\n');
    unfinished = blocks.pop() ?? '';
    for (const block of blocks) {
      const name = block.match(/^event: (.*)$/m)?.[1];
      const data = block.match(/^data: (.*)$/m)?.[1];
      if (name || data) yield [name ?? 'message', data && JSON.parse(data)];
    }
  }
}
