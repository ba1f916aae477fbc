/*
 * Plays visitors, staff and the owner in separate browser pages against one service, and checks
 * what each of them sees or hears of the others. Visitors come in through the public door or an
 * event's link, while staff work in the studio. The owner acts through the admin page or through
 * an API client. Most steps wait for their effect on another page before the next one starts,
 * because the office passes changes on over live connections. The journeys in which a visitor
 * walks in first open the studio to the public.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { OfficeEvent } from '#contracts/visitors/office-events.ts';
import {
  AT_STAFF_DESK,
  openStudioToPublic,
} from '#service/areas/public-office/testing/public-studio.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { HOUR_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { ring } from '#tests/support/areas/calls.ts';
import { button, microphone, plateOf, seesPeople, walk } from '#tests/support/in-office.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { clientOf, pageApiIn } from '#tests/support/sign-in.ts';
import { prepareOffice } from './stage.ts';

const { app, url, computer, company, loseNetwork } = prepareOffice();
const NORA = 'Nora Quist';
const AGENT = samplePerson('support');

/**
 * Signs in as the owner anew at each call and gives the client for the company's visitors. It
 * needs no page, so that events and the emergency stop can be driven while the pages just watch.
 */
const administration = async () =>
  pageApiIn(await clientOf(app().origin, 'owner')).visitors(SAMPLE_COMPANY_ID);
const card = (page: Page, text: string | RegExp) => page.locator('.office-card', { hasText: text });
/**
 * The name is matched exactly, because Playwright otherwise accepts any button whose name contains
 * the text. The card's text, in contrast, may be just a part of what it says.
 */
const press = (page: Page, onCard: string | RegExp, name: string) =>
  card(page, onCard).getByRole('button', { name, exact: true }).click();
const saysGoodbye = (page: Page) =>
  page.getByRole('heading', { name: 'Your visit has ended' }).waitFor();

/**
 * Stops short of pressing Enter. The journeys press it themselves, since some check the filled
 * form first or prepare a lost answer for that press.
 */
async function fillDoor(page: Page): Promise<void> {
  await page.goto(url('/visit/Sample'));
  await page.getByLabel('Your name').fill(NORA);
  await page.getByRole('checkbox').click();
}

async function turnVoiceOn(page: Page): Promise<void> {
  await button(page, 'Turn voice on').click();
  await button(page, 'Join with microphone').click();
}

/**
 * A walk ends past its goal, the further the slower the frames, and straight west that can be out
 * of the AI's reach. Level with its chair, the reach goes as far as the floor does.
 */
async function walkToAiDesk(page: Page): Promise<void> {
  await walk(page, 'west', -4.8);
  await walk(page, 'north', -0.75);
}

/** Waits until sound comes out of the event's speakers on this page. */
async function hearsStage(page: Page): Promise<void> {
  // An audio element without controls is not visible, so waiting for it to be attached is the most
  // that can be asked.
  await page.locator('audio[data-office-event]').waitFor({ state: 'attached' });
  await page.evaluate(async () => {
    const element = document.querySelector<HTMLAudioElement>('audio[data-office-event]');
    const context = new AudioContext();
    const analyser = context.createAnalyser();
    // Reads the stream that the element plays. The analyser is not connected to an output, so
    // measuring adds no second sound.
    context.createMediaStreamSource(element?.srcObject as MediaStream).connect(analyser);
    const samples = new Float32Array(analyser.fftSize);
    const deadline = performance.now() + 30_000;
    // The samples start as zeros, so the loop runs at least once. It ends when the element plays
    // and one sample reaches 0.01 in either direction. A stream that is there but silent, or one
    // that is paused, keeps it going until the deadline.
    while (element?.paused || samples.every((sample) => Math.abs(sample) < 0.01)) {
      if (performance.now() > deadline) throw new Error('The stage is silent.');
      await new Promise((resolve) => setTimeout(resolve, 20));
      // Each turn replaces the samples with the newest ones, about every 20 ms, so a sound has to
      // be going on while this waits.
      analyser.getFloatTimeDomainData(samples);
    }
    // An audio context holds on to audio resources until it is closed, and this helper may run on
    // several pages.
    await context.close();
  });
}

test('a walk-in talks at a staffed desk and to an AI, goes on in writing, is muted and banned', async () => {
  await openStudioToPublic(company());
  const [agent, nora, owner] = [
    await computer('support'),
    await computer(),
    await computer('owner'),
  ];
  await Promise.all([agent.goto(url('/sample/studio')), fillDoor(nora)]);
  expect(await accessibilityFaults(nora)).toEqual([]);
  // The agent is still alone: a filled form does not bring anybody in.
  await seesPeople(agent, 1);
  // The first press gets no answer, so that the page has to say so and the second press has to let
  // her in.
  await loseNextAnswer(nora, '**/live/office/sample/enter');
  // The wait for the response is set up before the click, or a quick response could pass
  // unnoticed.
  await Promise.all([
    nora.waitForResponse('**/live/office/sample'),
    button(nora, 'Enter the office').click(),
  ]);
  await nora.getByText('could not be reached').waitFor();
  await button(nora, 'Enter the office').click();
  await agent.getByText('walked into the office').first().waitFor();
  await turnVoiceOn(nora);

  await walk(nora, 'west', AT_STAFF_DESK[0]);
  await card(nora, 'to answer…').waitFor();
  expect(await accessibilityFaults(agent)).toEqual([]);
  await press(agent, 'is at your desk', 'Talk');
  await card(nora, 'You are talking with').filter({ hasText: AGENT.name }).waitFor();
  // Each page has to show the other person speaking, so that sound is proven in both directions.
  await Promise.all([
    plateOf(agent, NORA, 'Speaking').waitFor(),
    plateOf(nora, AGENT.name, 'Speaking').waitFor(),
  ]);
  await owner.goto(url(`/app/${SAMPLE_COMPANY_ID}/admin/visitors/office`));
  await owner.getByRole('tab', { name: 'Visitors now' }).click();
  // The pattern fits both "Mute" and "Unmute". The locator is looked up again at each use, so it
  // still finds her row after the button has changed its name.
  const row = owner.getByRole('row').filter({ hasText: NORA, has: button(owner, /^(Unm|M)ute/) });
  await row.filter({ hasText: 'Open area' }).waitFor();

  await walkToAiDesk(nora);
  await agent.getByText('The visitor left your desk.').waitFor();
  // It was on for the talk only.
  await microphone(agent).and(agent.locator('[aria-pressed="false"]')).waitFor();
  await card(nora, /You are talking with .?Noor/).waitFor();
  await card(nora, /Listening|Thinking|Speaking/).waitFor();
  expect(await accessibilityFaults(nora)).toEqual([]);
  await press(nora, 'Noor', 'Continue with a person');
  // The chat is a document of its own inside an iframe, which locators on the page do not reach
  // into.
  const chat = nora.frameLocator('.office-chat iframe');
  await chat.getByRole('log').getByText('I would like to continue with a person').waitFor();
  await button(nora, 'Close the chat').click();
  await card(nora, 'is here to help').waitFor();

  await row.getByRole('button', { name: 'Mute' }).click();
  await row.getByRole('button', { name: 'Unmute' }).waitFor();
  // The mute has to outlive the page: she comes back with a fresh one and is still without a
  // voice.
  await nora.reload();
  // Steps taken before the office has her back would be undone.
  await seesPeople(nora, 2);
  await walkToAiDesk(nora);
  await card(nora, 'Your voice was turned off by the company.').waitFor();
  // Counting does not wait, so it comes after the card has shown that her voice is off.
  expect(await card(nora, 'Noor').getByRole('button', { name: 'Talk' }).count()).toBe(0);

  await row.getByRole('button', { name: 'Ban' }).click();
  await owner.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click();
  await saysGoodbye(nora);
  // The ban ends the visit, but the conversation in writing stays open to her with what was said
  // before.
  await button(nora, 'Continue your conversation').click();
  await nora.getByRole('log').getByText('I would like to continue with a person').waitFor();
  // While Nora is banned, another visitor still gets in, so the ban does not close the door for
  // everybody. He leaves again so that he is not counted at the end.
  const omar = await computer();
  await fillDoor(omar);
  await button(omar, 'Enter the office').click();
  await button(omar, 'End visit').click();
  await saysGoodbye(omar);
  // The form can be filled in as before. The refusal comes when she presses Enter.
  await fillDoor(nora);
  await button(nora, 'Enter the office').click();
  await nora.getByText('This company is not receiving you right now.').waitFor();
  await owner.getByRole('row', { name: NORA }).getByRole('button', { name: 'Lift' }).click();
  // Her page has stayed open on the filled form, so lifting the ban is enough for the same button
  // to work.
  await button(nora, 'Enter the office').click();
  // Two people are the agent and Nora, as Omar has ended his visit.
  await seesPeople(agent, 2);
});

test('a microphone that was opened for a visitor closes, too, when they go during an outage', async () => {
  await openStudioToPublic(company());
  const [agent, nora] = [await computer('support'), await computer()];
  await Promise.all([agent.goto(url('/sample/studio')), fillDoor(nora)]);
  await button(nora, 'Enter the office').click();
  await seesPeople(nora, 2);
  await turnVoiceOn(nora);
  await walk(nora, 'west', AT_STAFF_DESK[0]);
  await press(agent, 'is at your desk', 'Talk');
  await plateOf(nora, AGENT.name, 'Speaking').waitFor();
  // The locator fits the microphone just while it is pressed. When it is switched off nothing
  // matches any more, which the last line awaits as "detached".
  const isOn = microphone(agent).and(agent.locator('[aria-pressed="true"]'));
  await isOn.waitFor();
  // Nora leaves while the agent is offline, so the agent's page cannot hear of it as it happens
  // and has to catch up after the outage.
  await loseNetwork(agent, async () => {
    await button(nora, 'End visit').click();
    await saysGoodbye(nora);
  });
  // Being alone again shows that the agent's page is back and knows that she left. After that the
  // microphone has to close without a press.
  await seesPeople(agent, 1);
  await isOn.waitFor({ state: 'detached' });
});

test('an event is planned, joined by its link and heard from its stage, and a hand gets the floor', async () => {
  const [layla, nora] = [await computer('owner'), await computer()];
  // Parsing makes a plan that breaks the contract fail here and not in the service. The times
  // follow the service's clock: the event is to begin in 20 minutes and to last for 40.
  const planned = OfficeEvent.parse({
    worldId: SAMPLE_STUDIO_ID,
    name: 'Spring launch',
    visibility: 'public',
    audienceSpeech: 'raise_hand',
    hostUserId: samplePerson('owner').accountId,
    startsAt: timestamp(app().clock, 20 * MINUTE_MS),
    endsAt: timestamp(app().clock, HOUR_MS),
  });
  const visitors = await administration();
  const { id, link = '' } = await visitors.createEvent(planned);
  await Promise.all([layla.goto(url('/sample/studio')), nora.goto(link)]);
  await nora.getByLabel('Your name').fill(NORA);
  await nora.getByRole('checkbox').click();
  await button(nora, /^Enter$/).click();
  await seesPeople(layla, 2);

  // Starts the event by hand, 20 minutes ahead of its plan. The clock is not moved.
  await visitors.eventAction(id, 'start');
  await press(layla, 'You are on stage', 'Speak');
  await hearsStage(nora);
  // Checked once the stage is heard, when her page surely knows that the event is live. Without
  // the floor she is offered no way to speak.
  expect(await button(nora, /^Speak$/).count()).toBe(0);
  expect(await accessibilityFaults(nora)).toEqual([]);
  // A call comes in while Layla speaks on stage. Once she answers, her button reads "Speak" again,
  // so she is not heard in both places.
  await ring(app().origin, 'manager', 'owner');
  await button(layla, 'Answer').click();
  await card(layla, 'You are on stage')
    .getByRole('button', { name: 'Speak', exact: true })
    .waitFor();
  await button(layla, 'Hang up').click();

  await press(nora, 'You are in the audience', 'Raise hand');
  await button(layla, 'Give the floor').click();
  await press(nora, 'Live:', 'Speak');
  await hearsStage(layla);
  await press(nora, 'Live:', 'Lower hand');
  // Both names are covered: with her hand down she can neither go on speaking nor start again.
  await button(nora, /^(Stop speaking|Speak)$/).waitFor({ state: 'detached' });

  await visitors.eventAction(id, 'end');
  await Promise.all([saysGoodbye(nora), card(layla, 'Live:').waitFor({ state: 'detached' })]);
});

test('the emergency stop shows everybody out at once, and closes the door', async () => {
  await openStudioToPublic(company());
  const agent = await computer('support');
  const visitors = [await computer(), await computer()] as const;
  await agent.goto(url('/sample/studio'));
  for (const visitor of visitors) {
    await fillDoor(visitor);
    await button(visitor, 'Enter the office').click();
  }
  // Three people are the agent and the two visitors. Everybody has to be in before the stop, or it
  // would prove little.
  await Promise.all([seesPeople(agent, 3), seesPeople(visitors[0], 3)]);
  await turnVoiceOn(visitors[0]);
  await walk(visitors[0], 'west', AT_STAFF_DESK[0]);
  // One visitor is in a talk when the stop comes and the other just stands there, so both cases
  // are shown out.
  await press(agent, 'is at your desk', 'Talk');

  await (await administration()).emergency(true, 'Fire drill');
  await Promise.all([...visitors.map(saysGoodbye), seesPeople(agent, 1)]);
  await card(agent, NORA).waitFor({ state: 'detached' });
  // A fresh page meets the closed door, and not merely the end of the earlier visit.
  await visitors[0].reload();
  await visitors[0].getByText('The company is not receiving visitors right now.').waitFor();
});
