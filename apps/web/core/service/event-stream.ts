import { logger } from '#core/kit/logger.ts';

const BLOCK_END = '\n\n';
const DATA_FIELD = 'data:';

/**
 * Hands each JSON event of an event stream to `onEvent`, and resolves when the stream ends.
 * Neither a malformed block nor a failing handler stops the reading. Only data lines count, and
 * a last block without its closing blank line is dropped: it may have been cut off.
 */
export async function readEventStream(
  answer: Response,
  onEvent: (event: unknown) => void,
): Promise<void> {
  if (!answer.body) return;
  const reader = answer.body.getReader();
  const decoder = new TextDecoder();
  let unfinished = '';
  for (let chunk = await reader.read(); !chunk.done; chunk = await reader.read()) {
    const blocks = (unfinished + decoder.decode(chunk.value, { stream: true })).split(BLOCK_END);
    unfinished = blocks.pop() ?? '';
    for (const block of blocks) deliver(dataOf(block), onEvent);
  }
}

function dataOf(block: string): string {
  return block
    .split('\n')
    .filter((line) => line.startsWith(DATA_FIELD))
    .map((line) => line.slice(DATA_FIELD.length).trimStart())
    .join('\n');
}

function deliver(data: string, onEvent: (event: unknown) => void): void {
  if (!data) return;
  try {
    onEvent(JSON.parse(data));
  } catch (failure) {
    logger.warn('Skipped an event of a stream', failure);
  }
}
