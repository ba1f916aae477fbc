/*
 * Plays a whole meeting in the browser, from sign-in to the waiting room of a guest. `walkThrough`
 * signs the owner in and creates a meeting; `showStage` takes its id and runs it from two sides,
 * with the page as host and API calls for the guests. `admit` brings the guests in one after
 * another, and `sitIn` keeps each in the call through a socket. Once that meeting is ended, the
 * page turns to a guest's view of another one.
 */
import type { Page } from 'playwright';
import { WebSocket } from 'ws';
import type { MediaGrant } from '#contracts/communications/media.ts';
import type { MeetingCalls } from '#contracts/communications/meeting-calls.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { SAMPLE_COMPANY_ID, sampleId } from '#service/sample/ids.ts';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';
import { clientOf } from '#tests/support/sign-in.ts';

/**
 * Eleven guests and the host make the twelve tiles of the largest stage picture. The second guest
 * is also the one pictured while knocking.
 */
const GUESTS = [
  'Ines Carvalho',
  'خالد المنصوري',
  'Jonas Keller',
  'Anna Schwarzenberger-Hohenfels of Marina Bay Holdings',
  'Mei Tanaka',
  'ريم عبد الله',
  'Pedro Alves',
  'Fatima Noor',
  'Lukas Brandt',
  'Grace Mensah',
  'Viktor Petrov',
];

export const draw = (folder: string) =>
  drawScreens(folder, `/meetings?org=${SAMPLE_COMPANY_ID}`, walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  await page.locator('input[type=email]').fill('owner@sample.example');
  await page.locator('input[type=password]').fill(SAMPLE_PASSWORD);
  await shoot('sign-in');
  await page.keyboard.press('Enter');
  await page.locator('.meeting-row').first().waitFor();
  await shoot('list');
  await page.locator('.meeting-row', { hasText: 'Weekly' }).click();
  await page.locator('.meeting-preview').waitFor();
  await shoot('lobby');
  await page.locator('.communications-head > button').click();
  await page.locator('.communications-body > button').click();
  await page.locator('.communications-body input').first().fill('Marble samples');
  await page.locator('.app-check-list li').first().waitFor();
  await shoot('form');
  // The wait begins before Enter is pressed; started afterwards, it could miss a fast answer. The
  // answer carries the id of the new meeting.
  const made = page.waitForResponse((answer) => answer.request().method() === 'POST');
  await page.keyboard.press('Enter');
  const { id } = await (await made).json();
  await showStage(page, shoot, id);
}

async function showStage(page: Page, shoot: Shoot, id: string): Promise<void> {
  const control = (index: number) => page.locator('.meeting-controls > button').nth(index);
  const { origin } = new URL(page.url());
  const call = (await clientOf(origin, 'owner')).calls<MeetingCalls>();
  const act = call('POST communications/meetings/:id/action');

  // Joining takes two calls with the same token. The first leaves the guest waiting, the host then
  // admits the participant, and the second returns the media grant that `sitIn` needs.
  async function admit(name: string): Promise<void> {
    const { token } = await call('POST communications/meetings/:id/guests')(id);
    const join = () =>
      fetch(`${origin}/api/v1/communications/guest/meeting/join`, {
        method: 'POST',
        headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
        body: JSON.stringify({ name }),
      }).then((answer) => answer.json());
    await join();
    const { participants } = await call('GET communications/meetings/:id')(id);
    if (name === GUESTS[1])
      await page
        .locator('.meeting-notices button')
        .first()
        .waitFor()
        .then(() => shoot('knock'));
    // The newest participant is taken to be the last in the list. That holds while guests come one
    // at a time, so calls of `admit` must not overlap.
    await act(id, { action: 'admit', participantId: participants?.at(-1)?.id ?? '' });
    sitIn(await join());
  }

  await control(1).click();
  await page.locator('.meeting-tile video').waitFor();
  // The empty name at index 0 stands for the host, who is in already. At index 4 the fourth guest
  // has been admitted, a fifth tile is awaited and `stage-5` is taken.
  for (const [index, name] of ['', ...GUESTS].entries()) {
    if (name) await admit(name);
    await page.locator('.meeting-tile').nth(index).waitFor();
    if ([1, 2, 5, 12].includes(index + 1)) await shoot(`stage-${index + 1}`);
  }
  await control(2).click();
  await page.locator('.is-screen').waitFor();
  await control(3).click();
  await shoot('presenting');
  await page.locator('.meeting-reactions button').first().click();
  await page.locator('.meeting-sides button').first().click();
  await shoot('people');
  await act(id, { action: 'end' });
  await page.locator('.meeting-heading').waitFor();

  // This invitation is for a meeting from the sample data, since the one above has ended.
  const { token } = await call('POST communications/meetings/:id/guests')(
    sampleId('meeting marina'),
  );
  await page.goto(`${origin}/meeting/guest#invite=${token}`);
  await page.locator('.communications-shell input').fill('Ines Carvalho');
  await page.keyboard.press('Enter');
  await page.locator('.meeting-waiting').waitFor();
  await shoot('guest');
}

/** Somebody without camera or microphone, until the meeting ends. */
function sitIn({ url, token }: MediaGrant): void {
  const socket = new WebSocket(url);
  const wishes = { listeners: [], listensTo: [], tracks: [], speaking: false };
  const pings = setInterval(() => socket.send(JSON.stringify({ type: 'ping' })), 10_000);
  socket.on('open', () => socket.send(JSON.stringify({ type: 'join', token, wishes })));
  // Without this the timer would go on sending to a closed socket and keep the process alive.
  socket.on('close', () => clearInterval(pings));
}
