/*
 * Walks through the assistant's pages in a browser: questions, approvals, conversations, the daily
 * check-in and voice calls. Failures are made on the way to the service, by routes that hang,
 * delay or abort one request and by answers that get lost; a further press or the page itself must
 * then recover. Whether something happened once or not at all is read from the store, not from the
 * screen. For the calls a function put into the page records the microphone's tracks, so a test
 * can tell whether they were released.
 */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { approvalsOf } from '#service/areas/assistant/approvals.ts';
import { tasksOf } from '#service/areas/work/work-records.ts';
import { membersOf } from '#service/directory/members.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { microphone } from '#tests/support/in-office.ts';
import { enterUndrawnOffice, openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, company } = prepareVisits({ strictness: 'specified' });

const AILUNE = '/app/sample/ailune';

/**
 * Gives a list, so a test can show that no task exists yet as well as that there is exactly one.
 */
const tasksNamed = (name: string) =>
  service().store.transaction(() => tasksOf(company()).where({ name }));

async function ask(within: Page | Locator, text: string) {
  await within.locator('.ai-composer textarea').fill(text);
  await button(within, 'Send').click();
}

test('a member asks, rates the answer, renames the conversation and opens a source', async () => {
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url(AILUNE));
  // The markup is typed as plain text; further down no image element may have come of it.
  await ask(page, 'Show my tasks <img src=x onerror=alert(1)>');
  await page.getByText('I do not know what you mean').waitFor();
  await ask(page, 'Show my open tasks');
  // Counted from 0, so this is the second answer's button. Waiting for it also makes sure that
  // both answers stand there before the images are counted, as `count` does not wait.
  await button(page, 'Helpful').nth(1).click();
  expect(await page.locator('.ai-rich img').count()).toBe(0);
  await button(page, 'Rename').click();
  await page.getByRole('textbox', { name: 'Rename' }).fill('This week');
  await button(page, 'Save').click();
  await page.getByRole('link', { name: 'This week' }).waitFor();

  // After a reload the rating can no longer come from the page's memory, so it must have been
  // saved.
  await page.reload();
  await page.locator('[aria-label="Helpful"][aria-pressed="true"]').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await page.getByRole('list', { name: 'Sources' }).getByRole('link').first().click();
  await page.locator('.wk-task-head').waitFor();
});

test('a stopped question and one without answer can be sent again, and propose a task once', async () => {
  const page = await newVisitor({ as: 'employee' });
  await page.goto(url(AILUNE));
  // This handler neither answers nor passes the request on, so the question hangs until Stop is
  // pressed. It serves one request; the retry gets past it.
  await page.route('**/ailune/ask', () => {}, { times: 1 });
  await ask(page, 'Draft a task: Order brass handles');
  await button(page, 'Stop').click();
  await page.getByText('Stopped').waitFor();

  await loseNextAnswer(page, '**/ailune/ask');
  await button(page, 'Retry').click();
  // The second Retry belongs to the alert about the lost answer, hence the narrower search.
  await button(page.getByRole('alert'), 'Retry').click();
  await page.getByText('Waiting for your approval').waitFor();
  // A proposal alone must not create the task; that is left to the approval.
  expect(await tasksNamed('Order brass handles')).toEqual([]);
  const proposed = { summary: 'New task “Order brass handles”' };
  // The question has been sent three times by now, and still one proposal may wait.
  const count = () => approvalsOf(company()).count(proposed);
  expect(await service().store.transaction(count)).toBe(1);
  // Two quick presses stand for an impatient hand. The actions must be done before the tasks are
  // counted, or a second one could come too late to be seen.
  await button(page, 'Approve').dblclick();
  await page.locator('.ai-actions [data-status="done"]').waitFor();
  expect(await tasksNamed('Order brass handles')).toHaveLength(1);
});

test('whoever may no longer create tasks reads why the approved one was not made', async () => {
  const page = await newVisitor({ as: 'restricted' });
  // Changes the stored role while the page stays open, so the page is not told by a new sign-in.
  const role = (to: string) =>
    service().store.transaction(() =>
      membersOf(company()).update(samplePerson('restricted').memberId, { role: to }),
    );
  await role('employee');
  await page.goto(url(AILUNE));
  await ask(page, 'Draft a task: Order brass hinges');
  await page.getByText('Waiting for your approval').waitFor();
  // The right is taken away between proposal and approval. The message shows that it is asked for
  // again when the task is to be made.
  await role('restricted');
  await button(page, 'Approve').click();
  await page.getByText('Could not be applied: You do not have permission to do this.').waitFor();
});

test('a conversation stays when deleting it fails, and goes with the next press', async () => {
  const page = await newVisitor({ as: 'sales' });
  await page.goto(url(AILUNE));
  await ask(page, 'Show my open tasks');
  // The address changes once the conversation exists, and the list names it by its first question.
  await page.waitForURL(/\/ailune\/t\//);
  const conversation = page.getByRole('link', { name: 'Show my open tasks' });
  // Narrowed to the entry that holds this link, so that no other conversation's button is pressed.
  const remove = page.getByRole('listitem').filter({ has: conversation });
  await button(remove, 'Delete conversation').click();
  // Aborted once: the first press fails like a broken connection, the second gets through. In
  // between the dialog must stay open with its alert and the conversation must stay in the list.
  await page.route('**/threads/**', (route) => route.abort(), { times: 1 });
  const question = page.getByRole('dialog');
  await button(question, 'Delete conversation').click();
  await question.getByRole('alert').waitFor();
  await conversation.waitFor();
  await button(question, 'Delete conversation').click();
  await conversation.waitFor({ state: 'detached' });
  await page.waitForURL(/\/ailune$/);
});

test('a question goes on while its view is left, and its answer is there on return', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(AILUNE));
  // Starts as an empty function because TypeScript does not see that the promise assigns it at
  // once. Calling it later lets the held request go on.
  let answer = () => {};
  const isTime = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route('**/ailune/ask', (route) => isTime.then(() => route.continue()), { times: 1 });
  await ask(page, 'Draft a task: Order oak boards');
  await page.getByText('Thinking').waitFor();
  await page.getByRole('link', { name: /^Approvals/ }).click();
  await page.getByRole('heading', { name: 'Approvals' }).waitFor();
  await page.goBack();
  await page.getByText('Thinking').waitFor();
  // Leaves the view again before the request is released, so the question is let go while nobody
  // looks at it. Going back then has to show its result.
  await page.goForward();
  answer();
  await page.goBack();
  await page.getByText('Waiting for your approval').waitFor();
});

test('the daily check-in changes a task once, although an answer is lost', async () => {
  const page = await newVisitor({ as: 'employee' });
  await page.goto(url(`${AILUNE}/today`));
  const row = page.locator('.ci-rows > li').first();
  // The name is taken from the page, so the test does not depend on which task comes first.
  const name = await row.locator('bdi').first().innerText();
  await button(row, 'Blocked').click();
  // From this sentence comes the task `Call the joiner` that is counted at the end.
  await page.getByRole('textbox', { name: 'Anything else?' }).fill('I need to call the joiner.');
  await button(page, 'Say it instead of writing').click();
  await button(page, 'I’m done').click();
  // The recording yields no words, and the check-in must go on with what was written and pressed.
  await page.getByText('Ailune understood no words.').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(page, 'Continue').click();
  // The answer to the confirmation gets lost, and there is no second press here: the page has to
  // reach `Recorded` by itself.
  await loseNextAnswer(page, '**/today/confirm');
  await button(page, 'Done, record it').click();
  await page.getByText('Recorded. Have a good day!').waitFor();
  await page
    .getByRole('link', { name: 'Today’s update' })
    .locator('.vk-dot')
    .waitFor({ state: 'detached' });
  expect(await tasksNamed(name)).toMatchObject([{ status: 'blocked' }]);
  // One task, although the confirmation had to survive a lost answer.
  expect(await tasksNamed('Call the joiner')).toHaveLength(1);
});

declare global {
  // `var` is needed: a global `let` or `const` would not become a property of `globalThis`.
  var microphones: MediaStreamTrack[];
  var allowMicrophone: (() => void) | undefined;
}

/** Runs in the page: the first question for the microphone stays open until it is answered. */
function watchMicrophones() {
  // Kept before it is replaced below, and bound, because the browser's method fails without its
  // own object as `this`.
  const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
  globalThis.microphones = [];
  navigator.mediaDevices.getUserMedia = async (constraints) => {
    // The first question sets `allowMicrophone` and waits for it to be called. It is not cleared
    // afterwards, so later questions find it set and go straight on.
    if (!globalThis.allowMicrophone) {
      await new Promise<void>((allow) => {
        globalThis.allowMicrophone = allow;
      });
    }
    const stream = await open(constraints);
    // Tracks are added and not removed, so the list is the history of the calls in their order.
    microphones.push(...stream.getTracks());
    return stream;
  };
}

/**
 * Hands back the polling expectation for the caller to finish and await. A track's state changes
 * some time after a press, so a single look could come too early. A muted track reads `live, off`.
 */
const expectMicrophones = (page: Page) =>
  expect.poll(() =>
    page.evaluate(() =>
      microphones.map(({ readyState, enabled }) => (enabled ? readyState : `${readyState}, off`)),
    ),
  );

test('a call is muted and hung up, also during the permission prompt, and frees the microphone', async () => {
  const [page, colleague] = [await newVisitor({ as: 'owner' }), await newVisitor({ as: 'sales' })];
  await Promise.all([page, colleague].map((one) => one.goto(url(AILUNE))));
  // Has to follow the navigation, since loading a page would throw away the replaced function. The
  // colleague's page keeps its own.
  await page.evaluate(watchMicrophones);
  await button(page, 'Talk').click();
  // Hung up while the permission is still open. The track that is granted afterwards must be
  // stopped at once, or the microphone would stay on without a call.
  await button(page, 'End').click();
  await page.evaluate(() => allowMicrophone?.());
  await expectMicrophones(page).toEqual(['ended']);
  await button(page, 'Close').click();

  await button(page, 'Talk').click();
  // The test's microphone beeps: its sound has reached the peer, and the peer's word has come back.
  await page.getByText('Hears you').waitFor();
  await button(page, 'Mute').click();
  // Muting switches the track off without ending it, while the first call's track remains as
  // `ended`.
  await expectMicrophones(page).toEqual(['ended', 'live, off']);
  // The owner's call is muted but not over when the colleague tries.
  await button(colleague, 'Talk').click();
  await colleague.getByText('Already in another voice conversation.').waitFor();
  await button(page, 'Unmute').click();
  await button(page, 'End').click();
  await page.getByText('Voice conversation ended.').waitFor();
  await expectMicrophones(page).toEqual(['ended', 'ended']);

  await button(page, 'Close').click();
  await button(page, 'Talk').click();
  await expectMicrophones(page).toEqual(['ended', 'ended', 'live']);
  // Leaving by a link counts as hanging up: the third track must end without a press on End.
  await page.getByRole('link', { name: 'My updates' }).click();
  await expectMicrophones(page).toEqual(['ended', 'ended', 'ended']);
});

test('in the office a call can be ended from every page, and proximity voice comes back', async () => {
  const page = await newVisitor({ as: 'manager' });
  await enterUndrawnOffice(page, url());
  // Both locators must fit the same element: the microphone's button, and pressed.
  const isOnAir = microphone(page).and(page.locator('[aria-pressed="true"]'));
  await microphone(page).click();
  await isOnAir.waitFor();
  // A locator searches when it is used, so the panel can be named before it exists.
  const panel = page.getByRole('dialog', { name: 'Talking with Ailune' });
  const sheet = await openInSheet(page, url(), 'ailune');
  await button(sheet, 'Talk').click();
  await button(sheet, 'Mute').click();
  // While the sheet shows the call itself, there is no second panel for it. The panel appears once
  // another page is opened, and the call can be ended there.
  expect(await panel.count()).toBe(0);
  await sheet.getByRole('link', { name: /^Approvals/ }).click();
  await button(panel, 'End').click();
  await panel.waitFor({ state: 'detached' });
  // Nobody presses the microphone again; proximity voice has to come back by itself after the
  // call.
  await isOnAir.waitFor();
});

test('in the office’s sheet a project’s button prepares a question about that project', async () => {
  const page = await newVisitor({ as: 'manager' });
  const sheet = await openInSheet(page, url(), `work/projects/${sampleId('project marina')}`);
  // This press prepares the question without sending it, which is why Send follows. The project
  // among the sources shows that the question was about it, and the conversation is listed under
  // the prepared words.
  await button(sheet, 'Ask Ailune').click();
  await button(sheet, 'Send').click();
  await sheet
    .getByRole('list', { name: 'Sources' })
    .getByText('Marina Bay lobby redesign')
    .waitFor();
  await sheet
    .getByRole('navigation', { name: 'Conversations' })
    .getByText('Summarize this project')
    .waitFor();
});
