import { logger } from '#core/kit/logger.ts';

const BLOCK_END = '\n\n';

type NamedListener = (name: string, data: unknown) => void;

/**
 * Hands each JSON event of an event stream to `onEvent`, and resolves when the stream ends.
 * Neither a malformed block nor a failing handler stops the reading. Only data lines count, and
 * a last block without its closing blank line is dropped: it may have been cut off.
 */
export function readEventStream(
  answer: Response,
  onEvent: (event: unknown) => void,
): Promise<void> {
  return readNamedEvents(answer, (_name, data) => {
    if (data !== undefined) onEvent(data);
  });
}

/** The same with the events' names; one that has only a name comes without data. */
export async function readNamedEvents(answer: Response, onEvent: NamedListener): Promise<void> {
  if (!answer.body) return;
  const reader = answer.body.getReader();
  const decoder = new TextDecoder();
  let unfinished = '';
  for (let chunk = await reader.read(); !chunk.done; chunk = await reader.read()) {
    const blocks = (unfinished + decoder.decode(chunk.value, { stream: true })).split(BLOCK_END);
    unfinished = blocks.pop() ?? '';
    for (const block of blocks) deliver(block, onEvent);
  }
}

function fieldOf(block: string, prefix: string): string {
  return block
    .split('\n')
    .filter((line) => line.startsWith(prefix))
    .map((line) => line.slice(prefix.length).trimStart())
    .join('\n');
}

function deliver(block: string, onEvent: NamedListener): void {
  const [name, data] = [fieldOf(block, 'event:'), fieldOf(block, 'data:')];
  if (!name && !data) return;
  try {
    onEvent(name || 'message', data ? JSON.parse(data) : undefined);
  } catch (failure) {
    logger.warn('Skipped an event of a stream', failure);
  }
}
