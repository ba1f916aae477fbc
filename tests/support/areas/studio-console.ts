import type { Page } from 'playwright';
import type { StudioMessage } from '#world/vocabulary/studio-bridge.ts';

declare global {
  interface Window {
    heardFromStudio: StudioMessage[];
  }
}

/** A page of another origin that frames a studio, as the operators' console does. */
export async function openConsole(
  page: Page,
  origin: string,
  frame: { src: string; width: number; height: number },
) {
  await page.goto(origin);
  await page.evaluate((attributes) => {
    window.heardFromStudio = [];
    addEventListener('message', ({ data }) => window.heardFromStudio.push(data));
    document.body.replaceChildren(Object.assign(document.createElement('iframe'), attributes));
  }, frame);

  /** The next message, or the next of that type. */
  async function hear(type?: StudioMessage['type']): Promise<StudioMessage> {
    const next = await page.waitForFunction(() => window.heardFromStudio.shift());
    const message = (await next.jsonValue()) as StudioMessage;
    return !type || message.type === type ? message : hear(type);
  }

  return {
    studio: page.frameLocator('iframe'),
    say: (message: StudioMessage) =>
      page.evaluate((sent) => frames[0]?.postMessage(sent, '*'), message),
    hear,
  };
}
