/*
 * Plays calls and planned meetings from end to end, with two or three people in browser pages of
 * their own against one running service. What one person does is mostly proved on another's page:
 * a tile that gains frames, sound that arrives, a text that changes. `open` readies a page before
 * its first navigation, because `expectSound` and `expectNothingLeft` ask probes inside it.
 * Ringing time passes on the service's clock, which the tests advance. Several tests end with a
 * hang-up or a check that nothing still runs, so that a call does not reach into the next one.
 */
import { text as textOf } from 'node:stream/consumers';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { RINGS_FOR_MS } from '#service/areas/meetings/ringing-calls.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { prepareOffice } from '#tests/journeys/office/stage.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { ring } from '#tests/support/areas/calls.ts';
import { engineOf } from '#tests/support/areas/in-builder.ts';
import { button, microphone, plateOf, seesPlace } from '#tests/support/in-office.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { asksBeforeClosing, expectAddress } from '#tests/support/visits.ts';
import {
  expectFrames,
  expectNothingLeft,
  expectSound,
  panelOf,
  press,
  reads,
  tileOf,
  withProbes,
} from './steps.ts';

const { app, url, computer, loseNetwork } = prepareOffice({ strictness: 'specified' });
const LAYLA = samplePerson('owner').name;
const YUSUF = samplePerson('employee').name;

/**
 * The probes have to be registered before `goto`, since an init script only reaches documents that
 * are loaded after it. Without `as` no sample person is handed to `computer`; the sign-in form and
 * the guest's link need such a page.
 */
async function open(path: string, as?: SampleKey): Promise<Page> {
  const page = await withProbes(await computer(as));
  await page.setViewportSize({ width: 1000, height: 700 });
  await page.goto(url(path));
  return page;
}

/**
 * Signs in through the form and is refused once on purpose. The wait for the refusal separates the
 * two attempts, and the email is filled only once, so the form has to keep it after a wrong
 * password.
 */
async function signInToMeetings(who: SampleKey): Promise<Page> {
  const page = await open(`/meetings?org=${SAMPLE_COMPANY_ID}`);
  await page.getByLabel('Work email').fill(samplePerson(who).email);
  await page.getByLabel('Password').fill('not the password');
  await button(page, 'Sign in').click();
  await page.getByText('is not right').waitFor();
  await page.getByLabel('Password').fill(SAMPLE_PASSWORD);
  await button(page, 'Sign in').click();
  return page;
}

/**
 * Selects the person, then hands the button back unpressed, so that the caller decides when the
 * call starts. `exact` keeps out buttons that merely contain the word, such as one for calls in
 * general.
 */
async function callButtonOf(page: Page, name: string) {
  await page.getByText(name).first().click();
  return page.getByRole('button', { name: 'Call', exact: true });
}

/**
 * A page without audio contexts may leave the entry out of its answer, which then counts as 0 and
 * can still be compared.
 */
const audioContextsOf = (page: Page) =>
  page.evaluate(() => meetingProbes.leftovers().audioContexts ?? 0);

test('a planned meeting starts, a guest is admitted, shown out, and the host ends it', async () => {
  const [host, colleague] = await Promise.all([
    signInToMeetings('owner'),
    signInToMeetings('employee'),
  ]);
  await button(host, /lighting review/).click();
  await press(host, 'Invite a guest');
  // The link is read from the field that shows it, so the guest arrives with just what the host
  // would have passed on.
  const link = await panelOf(host).locator('input[value*="#invite="]').inputValue();
  expect(await accessibilityFaults(host)).toEqual([]);
  await press(host, 'Camera');
  await expectFrames(host.locator('.meeting-preview'));
  await press(host, 'Join');
  await button(colleague, /lighting review/).click();
  await press(colleague, 'Join');
  // The owner switched her camera on in the preview, before she joined. Frames in her tile on
  // another page show that the choice went with her into the meeting.
  await expectFrames(tileOf(colleague, LAYLA));

  // `open` puts the origin in front again, so it is cut off here. With an origin of 21 characters,
  // `slice(21)` leaves the path and the "#invite=" part behind it.
  const guest = await open(link.slice(url('').length));
  await guest.getByLabel('Your name').fill('Ines Carvalho');
  await expectAddress(guest, '/meeting/guest');
  // Counted before the guest joins, as the page has timers of its own. If it has 2 now, 2 are
  // accepted after the removal below and 3 are not.
  const { timers } = await guest.evaluate(() => meetingProbes.leftovers());
  await press(guest, 'Join');
  await reads(guest, 'You are in the waiting room');
  await reads(host, /Ines Carvalho.* \(guest\) asks to join/);
  await press(host, 'Admit');
  await expectFrames(tileOf(guest, LAYLA));
  await press(guest, 'Microphone');
  // The guest speaks first and both members must hear it; then the host speaks and the guest must
  // hear her. Sound is thus checked in both directions between a guest and a member.
  await Promise.all([expectSound(host), expectSound(colleague)]);
  await press(host, 'Microphone');
  await expectSound(guest);

  await press(colleague, 'Share screen');
  await expectFrames(tileOf(guest, YUSUF, { screen: true }));
  await press(guest, 'React');
  // The wait on the host's page begins together with the press, so a reaction that shows only
  // briefly would not be missed.
  await Promise.all([tileOf(host, 'Ines').getByText('🎉').waitFor(), press(guest, '🎉')]);
  await Promise.all([press(host, 'Files'), press(guest, 'Files')]);
  const file = { name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('Warm light') };
  await panelOf(host).locator('input[type=file]').setInputFiles(file);
  // The wait for the download is set up before the click. The other way round, a quick download
  // could start before anybody listens for it.
  const [download] = await Promise.all([
    guest.waitForEvent('download'),
    button(guest, /Download.*plan\.txt/).click(),
  ]);
  expect(await textOf(await download.createReadStream())).toBe('Warm light');

  // Losing a device must not cost the host the meeting: she is told to connect one, and then goes
  // on to manage people from the same panel.
  await host.evaluate(() => meetingProbes.unplug(/fake_device/));
  await reads(host, 'Connect one and try again');
  await press(host, 'People');
  expect(await accessibilityFaults(host)).toEqual([]);
  await button(host, /Actions for.*Ines/).click();
  await host.getByRole('menuitem', { name: 'Remove from the meeting' }).click();
  await host.getByRole('dialog').getByRole('button', { name: 'Remove' }).click();
  await reads(guest, 'The host removed you');
  // Being removed has to release what the guest's page opened for the meeting, just as leaving by
  // choice would. Only as many timers as before joining may still run.
  await expectNothingLeft(guest, { timers });

  await press(host, 'End for everybody');
  await host.getByRole('dialog').getByRole('button', { name: 'End for everybody' }).click();
  // Both members keep the panel after the end, and the shared file is still listed in it.
  for (const page of [host, colleague]) {
    await reads(page, 'This meeting has ended.');
    await reads(page, 'plan.txt');
    await expectNothingLeft(page);
  }
});

test('calls ring in the office and on the dashboard: declined, missed, answered', async () => {
  const [layla, yusuf] = await Promise.all([
    open('/app/sample/people', 'owner'),
    open('/sample/studio', 'employee'),
  ]);
  await seesPlace(yusuf, 'Corridor');
  // The office page may hold audio contexts before anything rings. The ringtone is therefore
  // recognised by a rise over this count, say from 1 to 2, and not by a fixed number.
  const whileQuiet = await audioContextsOf(yusuf);
  // The caller's page loses the answer to its request, yet the call rings on the other side. Such
  // a call has to stop ringing by itself once its time is over, and she must be able to call again
  // afterwards.
  await loseNextAnswer(layla, '**/communications/meetings');
  await (await callButtonOf(layla, YUSUF)).click();
  await yusuf.getByRole('alertdialog').getByText(LAYLA).waitFor();
  // The service's clock is moved by the whole ringing time, so the test does not have to sit
  // through it.
  await app().clock.advance(RINGS_FOR_MS);
  await yusuf.getByRole('alertdialog').waitFor({ state: 'hidden' });
  await (await callButtonOf(layla, YUSUF)).click();
  await reads(layla, /Calling/);
  await button(yusuf, 'Decline').click();
  await reads(layla, 'The call was declined.');

  await press(layla, 'Call');
  await reads(layla, /Calling/);
  // The alert is awaited before the audio contexts are compared and before the clock moves;
  // otherwise the call could run out before it was ever seen to ring.
  await yusuf.getByRole('alertdialog').getByText(LAYLA).waitFor();
  await expect.poll(() => audioContextsOf(yusuf)).toBeGreaterThan(whileQuiet);
  await app().clock.advance(RINGS_FOR_MS);
  await reads(layla, 'The call was not answered.');
  await yusuf.getByRole('alertdialog').waitFor({ state: 'hidden' });
  await expectNothingLeft(layla);
  await press(layla, 'Close');

  // After a reload the page has nothing left in memory, so the missed call that is looked for
  // below must come from the service. Calling back starts from that entry.
  await yusuf.reload();
  await yusuf.locator('.velkari-company').click();
  await button(yusuf, /^Meetings/)
    .first()
    .click();
  await button(yusuf, new RegExp(`${LAYLA}.*Missed`))
    .first()
    .click();
  await press(yusuf, 'Call');
  await button(layla, 'Answer').click();
  await Promise.all([expectSound(layla), expectSound(yusuf)]);

  // The call goes on over another page, and through a cut network.
  await press(layla, 'Minimise');
  await layla.getByRole('navigation').getByRole('button', { name: 'Back' }).click();
  await expectAddress(layla, '/app/sample');
  await button(layla, 'Back to the meeting').click();
  // The callback runs while the network is cut, which is the only time this text can be expected.
  // Once the network is back, both people must be connected again without anybody pressing a
  // button.
  await loseNetwork(layla, () => reads(layla, 'The connection was lost'));
  await reads(layla, '2 people connected');
  await expectSound(yusuf);
  await press(layla, 'Hang up');
  await reads(yusuf, 'The call has ended.');
  await expectNothingLeft(layla);
  await press(yusuf, 'Close');
  await button(yusuf, 'More').click();
  await yusuf.getByRole('menuitem', { name: 'Meetings and calls' }).click();
  await button(yusuf, 'New meeting').waitFor();
});

test('a call follows into the office, through a reload and back to the dashboard', async () => {
  const [layla, yusuf] = await Promise.all([
    open('/sample/studio', 'owner'),
    open('/app/sample/people', 'employee'),
  ]);
  // Waits for the place first, since the menu belongs to an office that has loaded. It is used
  // once before the call and once during it.
  async function leaveOffice() {
    await seesPlace(layla, 'Corridor');
    await layla.locator('.velkari-company').click();
    await button(layla, 'Dashboard').click();
    await expectAddress(layla, '/app/sample');
  }
  // This first trip leaves the office behind in the browser's history. That is where `goBack`
  // leads after the call has been answered on the dashboard.
  await leaveOffice();
  await (await callButtonOf(yusuf, LAYLA)).click();
  await button(layla, 'Answer').click();
  await press(layla, 'Minimise');
  await layla.goBack();
  await seesPlace(layla, 'Corridor');
  await expectSound(yusuf);

  // Nobody presses "Answer" or "Join" after the reload: the page has to find its way back into the
  // running call, and sound must flow both ways again.
  await layla.reload();
  await seesPlace(layla, 'Corridor');
  await Promise.all([expectSound(layla), expectSound(yusuf)]);
  await leaveOffice();
  await Promise.all([expectSound(layla), expectSound(yusuf)]);
  await button(layla, 'Leave').click();
  await reads(yusuf, 'The call has ended.');
});

test('a page that is loaded again while its call ends says so once', async () => {
  const [layla, yusuf] = await Promise.all([
    open('/app/sample/people', 'owner'),
    open('/app/sample/people', 'employee'),
  ]);
  await (await callButtonOf(yusuf, LAYLA)).click();
  await button(layla, 'Answer').click();
  await reads(yusuf, '2 people connected');
  // His page is gone while the other side hangs up, so it cannot witness the end. It has to learn
  // of it when it is loaded again.
  await yusuf.goto('about:blank');
  await press(layla, 'Hang up');
  await yusuf.goto(url('/app/sample/people'));
  await reads(yusuf, 'The call has ended.');
  // The pattern fits any message that says something has ended. A second notice next to the first
  // would make the count 2.
  await expect
    .poll(() =>
      panelOf(yusuf)
        .getByText(/has ended/)
        .count(),
    )
    .toBe(1);
});

test('two people who call each other at once are in one call', async () => {
  const pages = await Promise.all([
    open('/app/sample/people', 'owner'),
    open('/app/sample/people', 'employee'),
  ]);
  const [layla, yusuf] = pages;
  // Both buttons are made ready before either is clicked. If one page were prepared after the
  // other had called, it would simply be rung and the two calls would not cross.
  const calls = await Promise.all([callButtonOf(layla, YUSUF), callButtonOf(yusuf, LAYLA)]);
  await Promise.all(calls.map((call) => call.click()));
  await Promise.all(pages.map((page) => reads(page, '2 people connected')));
  await Promise.all(pages.map(expectSound));
  // One of the two crossing calls must not be left ringing over the call that both are in.
  expect(await layla.getByRole('alertdialog').count()).toBe(0);
  // Else it goes on for a while after the pages are closed, and the next journey finds it.
  await press(layla, 'Hang up');
  await reads(yusuf, 'The call has ended.');
});

test('the device check leaves nothing running, and a minimised call shows its camera and its end', async () => {
  const [layla, yusuf] = await Promise.all([
    signInToMeetings('owner'),
    signInToMeetings('employee'),
  ]);
  await press(layla, 'New meeting');
  // This title is never saved. It is there to show, further down, that closing the panel keeps the
  // draft and that the browser asks before the page is closed.
  await layla.getByLabel('Title').fill('Half a thought');
  await layla.getByRole('tab', { name: 'Devices' }).click();
  await press(layla, 'Test microphone');
  // A meter without the attribute reads as 0, because `Number(null)` is 0, so a missing value
  // passes for silence and the poll goes on.
  const level = async () => Number(await layla.getByRole('meter').getAttribute('aria-valuenow'));
  await expect.poll(level, { interval: 50, timeout: 45_000 }).toBeGreaterThan(0);
  await press(layla, 'Test speaker');
  await press(layla, 'Stop preview');
  await expectNothingLeft(layla);
  // The camera is previewed a second time and left by Escape instead of the stop button. Closing
  // the panel must release it too.
  await press(layla, 'Preview camera');
  await expectFrames(layla.locator('.meeting-preview'));
  await layla.keyboard.press('Escape');
  await expectNothingLeft(layla);
  expect(await asksBeforeClosing(layla)).toBe(true);
  await button(layla, 'Open meetings').click();
  expect(await layla.getByLabel('Title').inputValue()).toBe('Half a thought');
  await press(layla, 'Cancel');

  // The call is placed without the caller's page, which therefore has to discover that its owner
  // is already on a call and offer it for joining.
  await ring(app().origin, 'owner', 'employee', YUSUF);
  await button(yusuf, 'Answer').click();
  await button(layla, new RegExp(`${YUSUF}.*On the call`)).click();
  await press(layla, 'Join');
  await press(layla, 'Camera');
  await expectFrames(tileOf(yusuf, LAYLA));
  await press(layla, 'Minimise');
  const pill = layla.locator('.meeting-pill');
  // The small pill has to reflect the state of the call it stands for: the camera was switched on
  // in the panel and must show as pressed here.
  await pill.getByRole('button', { name: 'Camera', pressed: true }).waitFor();
  // He leaves without hanging up. The call has to end for her all the same, and the pill must say
  // so although the panel is minimised.
  await yusuf.goto('about:blank');
  await pill.getByText('The call has ended.').waitFor();
  await expectNothingLeft(layla);
});

test('a call that is answered in another tab is not overheard in the office', async () => {
  const [layla, yusuf] = await Promise.all([
    open('/sample/studio?room=meeting', 'owner'),
    open('/sample/studio?room=meeting', 'employee'),
  ]);
  await Promise.all([seesPlace(layla, 'Meeting Room'), seesPlace(yusuf, 'Meeting Room')]);
  await microphone(layla).click();
  await expectSound(yusuf);
  // A tab in the same browser context shares her sign-in. It is opened without `open` and so has
  // no probes, which is why sound is only measured on the other pages.
  const tab = await layla.context().newPage();
  await tab.goto(url('/app/sample'));
  await ring(app().origin, 'manager', 'owner');
  await button(tab, 'Answer').click();
  // Her office microphone was on when she answered in the other tab. From then on his page must
  // not keep an audio element that carries her voice.
  await expect.poll(() => yusuf.locator('audio').count()).toBe(0);
  // A freshly loaded office must still know of the call in the other tab and refuse the
  // microphone. After the hang-up she has to press it once more, and is heard again.
  await layla.reload();
  await seesPlace(layla, 'Meeting Room');
  await microphone(layla).click();
  await layla.getByText('paused during your call').waitFor();
  await press(tab, 'Hang up');
  await microphone(layla).click();
  await expectSound(yusuf);
});

test('in the office a name plate calls, and a shared screen hangs on the wall', async () => {
  const [sarah, yusuf] = await Promise.all([
    open('/sample/studio?room=meeting', 'manager'),
    open('/sample/studio?room=meeting', 'employee'),
  ]);
  await Promise.all([seesPlace(sarah, 'Meeting Room'), seesPlace(yusuf, 'Meeting Room')]);
  await microphone(sarah).click();
  await expectSound(yusuf);
  // Leaves out the elements that carry the `data-velkari-audio` mark, so that voices of the room
  // can be counted apart from the sound of a call.
  const nearbyVoices = yusuf.locator('audio:not([data-velkari-audio])');
  expect(await nearbyVoices.count()).toBe(1);
  // `dispatchEvent` sends the click straight to the element and skips the checks for being
  // visible, still and uncovered that `click` would wait for.
  await plateOf(yusuf, 'Sarah Mitchell').dispatchEvent('click');
  await yusuf.getByRole('button', { name: 'Call', exact: true }).dispatchEvent('click');
  await button(sarah, 'Decline').click();
  await reads(yusuf, 'The call was declined.');
  await press(yusuf, 'Back');

  await sarah.locator('.velkari-room-hint').click();
  await press(sarah, 'New meeting');
  await sarah.getByLabel('Title').fill('Marble samples');
  await press(sarah, 'Start now');
  // What it is about, he learns once he is let in.
  await button(yusuf, /Private meeting/).click();
  await press(yusuf, 'Join');
  await press(sarah, 'Admit');
  await reads(yusuf, '2 people connected');
  // Once both are in the meeting, her voice must no longer come through the room as well, or he
  // would hear her twice.
  await expect.poll(() => nearbyVoices.count()).toBe(0);

  const engine = await engineOf(yusuf);
  // Looks through the textures in use in the office's scene and takes the first that has a video.
  // The result is 0 without such a texture and also while its video has no picture yet, so a
  // positive width means that the screen is really showing.
  const wallWidth = () =>
    engine.evaluate((office) => {
      const shown = office
        .prepareScene()
        .meshes.flatMap((mesh) => mesh.material?.getActiveTextures() ?? []);
      const playing = shown.find((texture) => 'video' in texture);
      return (playing as { video?: HTMLVideoElement } | undefined)?.video?.videoWidth ?? 0;
    });
  await press(sarah, 'Share screen');
  await expect.poll(wallWidth, { timeout: 45_000 }).toBeGreaterThan(0);

  await Promise.all([press(sarah, 'Leave'), press(yusuf, 'Leave')]);
  // The wall has to let go of the video when the meeting is left; the same measure must fall back
  // to 0.
  await expect.poll(wallWidth, { timeout: 45_000 }).toBe(0);
  await sarah
    .locator('.velkari-voice')
    .getByText('Hearing 1 person')
    .waitFor({ state: 'attached' });
  // She has not touched her office microphone since the start of the test, so hearing her again
  // shows that the talk in the room resumes by itself.
  await expectSound(yusuf);
});
