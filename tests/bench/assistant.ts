/*
 * Measures how long the page takes over one streamed piece of an answer. Each run serves a made-up
 * thread of the given length from a mocked route, replaces the page's `fetch` for the question
 * with a stream held in the page, and times one write into it after another. The empty thread runs
 * first and becomes the baseline for the thread of 200 messages.
 */
import type { Page } from 'playwright';
import type { AssistantMessage } from '#contracts/assistant/assistant.ts';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { signInAs } from '#tests/support/sign-in.ts';

const PIECES = 120;
const BODY =
  '**2** of your tasks are overdue:\n\n| Task | Due |\n| --- | --- |\n| Floor plan | May 2 |\n| Lighting | May 4 |';

/** From a streamed piece of text to the painted frame: below 200 messages, and in an empty thread. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const page = await openPage(browser);
  await signInAs(page, app.origin, 'owner');
  const baseline = await timePiece(page, app.origin, 0);
  return [
    {
      name: 'assistant.delta',
      value: await timePiece(page, app.origin, 200),
      unit: 'ms',
      baseline,
    },
  ];
}

function messageAt(index: number): AssistantMessage {
  const isAnswer = index % 2 === 1;
  return {
    id: String(index),
    role: isAnswer ? 'assistant' : 'user',
    body: isAnswer ? BODY : 'What are my overdue tasks?',
    createdAt: new Date().toISOString(),
    status: 'complete',
    citations: isAnswer ? [{ type: 'task', id: 't', label: 'Floor plan', href: 'work' }] : [],
    actions: [],
    feedback: null,
    errorCode: null,
  };
}

async function timePiece(page: Page, origin: string, length: number): Promise<number> {
  const thread = { id: String(length), title: 'Overdue', agent: { kind: 'assistant' } };
  const messages = Array.from({ length }, (_, index) => messageAt(index));
  // Set before `goto`, or the page's request for this thread would go to the real service.
  await page.route(`**/ailune/threads/${thread.id}`, (route) =>
    route.fulfill({ json: { thread, messages } }),
  );
  await page.goto(`${origin}/app/sample/ailune/t/${thread.id}`);
  await page.locator('.ai-thread-name').waitFor();

  // The answer's stream is made in the page, so that no network is counted.
  const stream = await page.evaluateHandle(() => {
    // Turns the written strings into bytes, which is what the body of a `Response` must deliver.
    const { readable, writable } = new TextEncoderStream();
    const realFetch = fetch;
    window.fetch = async (address, init) =>
      String(address).endsWith('/ask') ? new Response(readable) : realFetch(address, init);
    return writable.getWriter();
  });
  await page.locator('.ai-composer textarea').fill('Go on');
  await page.keyboard.press('Enter');
  await page.locator('.ai-answering').waitFor();

  const times = await stream.evaluate(async (writer, pieces) => {
    const taken: number[] = [];
    while (taken.length < pieces) {
      // Begun inside a frame, so that no waiting for the next one is counted.
      await new Promise(requestAnimationFrame);
      const start = performance.now();
      await writer.write('data: {"type":"delta","text":"word "}\n\n');
      // A timer's callback is a task of its own, so it runs after the current frame's work and
      // lets the paint fall inside the measured time.
      await new Promise((painted) => setTimeout(painted));
      taken.push(performance.now() - start);
    }
    return taken;
  }, PIECES);
  // Proves that the pieces were shown as one text of 120 words, and not merely written.
  await page.getByText('word '.repeat(PIECES).trim()).waitFor();
  // The upper of the two middle values: 120 sorted times are read at index 60. `PIECES` has to
  // stay even, since an odd number gives a fractional index and so `NaN`.
  return times.sort((a, b) => a - b)[PIECES / 2] ?? Number.NaN;
}
