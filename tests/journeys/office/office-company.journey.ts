/*
 * Puts two members in the same office and checks what passes between them there, and that the
 * sheet laid over it does not disturb it. Each journey waits until both are present before one
 * acts on the other, because plates, messages and knocks need the other person to be there. One
 * page then acts and the other shows the outcome.
 */
import { expect, test } from 'vitest';
import { createTestOffice } from '#rules/office/test-office.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY } from '#service/testing/test-service.ts';
import { messageOf, say } from '#tests/support/areas/chat.ts';
import { button, microphone, plateOf, seesPeople, seesPlace } from '#tests/support/in-office.ts';
import { openInSheet, sheetOf } from '#tests/support/in-sheet.ts';
import { clientOf } from '#tests/support/sign-in.ts';
import { prepareOffice } from './stage.ts';
import { chooseInPalette, LAYLA } from './steps.ts';

const { app, url, computer, company } = prepareOffice({ strictness: 'specified' });
const YUSUF = samplePerson('employee');

/**
 * Starts from the test office and allows the enclosed rooms to one role only, so others have to
 * knock. The current version goes along with the snapshot, so it has to be read before the change
 * is sent.
 */
async function makeMeetingRoomPrivate(): Promise<void> {
  const snapshot = createTestOffice();
  for (const room of snapshot.rooms) {
    if (room.enclosed) room.permissions = { public: false, roles: ['finance'] };
  }
  const { version } = worldsOf(company()).get(SAMPLE_STUDIO_ID);
  const owner = await clientOf(app().origin, 'owner');
  await owner.put(`${COMPANY}/worlds/${SAMPLE_STUDIO_ID}/snapshot`, { version, snapshot });
}

test('she finds a colleague, goes over, and is heard while an area fails in the sheet', async () => {
  const [layla, yusuf] = [await computer('owner'), await computer('employee')];
  await layla.goto(url('/sample/studio'));
  await yusuf.goto(url('/sample/studio?room=open-area'));
  await Promise.all([seesPeople(layla, 2), seesPlace(yusuf, 'Open area')]);
  await button(yusuf, /Sit down/).click();
  await button(yusuf, /^Open my work/).click();
  await sheetOf(yusuf).getByRole('heading', { name: 'Work', exact: true }).waitFor();
  await yusuf.keyboard.press('Escape');

  // The added text tells the job profile from other dialogs that bear his name. A locator is
  // looked up anew at each use, so it serves for both times the profile is opened.
  const profile = layla
    .getByRole('dialog', { name: YUSUF.name })
    .filter({ hasText: 'Job profile' });
  await plateOf(layla, YUSUF.name).click();
  await button(layla, 'Profile').click();
  await profile.waitFor();
  await layla.keyboard.press('Escape');
  await profile.waitFor({ state: 'detached' });
  // The second way to him leads through the sheet, which then has to close by itself once she has
  // gone over.
  await sheetOf(layla).getByText(YUSUF.name).click();
  await profile.getByRole('button', { name: 'Go to' }).click();
  await seesPlace(layla, 'Open area');
  await sheetOf(layla).waitFor({ state: 'detached' });

  await microphone(layla).click();
  // Makes the script of the files area fail to load. It must be in place before the sheet opens
  // that area.
  await layla.route('**/files-page*.js*', (route) => route.abort());
  const sheet = await openInSheet(layla, url('/'), 'files');
  await sheet.getByRole('button', { name: 'Try again' }).waitFor();
  // The microphone went on before the failure, so this shows that a broken area does not cut her
  // off.
  await plateOf(yusuf, LAYLA.name, 'Speaking').waitFor();
});

test('the full layout previews a message, which opens its chat', async () => {
  const [layla, yusuf] = [await computer('owner'), await computer('employee')];
  await Promise.all([layla, yusuf].map((page) => page.goto(url('/sample/studio'))));
  await Promise.all([layla, yusuf].map((page) => seesPeople(page, 2)));
  // The first Escape opens the settings, where the layout is chosen, and the second closes them
  // again.
  await layla.keyboard.press('Escape');
  await layla.getByRole('radio', { name: 'Full' }).check();
  await layla.keyboard.press('Escape');

  await plateOf(yusuf, LAYLA.name).click();
  // Anchored at both ends, so that a button such as `Messages` does not match.
  await button(yusuf, /^Message$/).click();
  await say(yusuf, 'The samples are here');
  await button(layla, /The samples are here/).click();
  await messageOf(layla, 'The samples are here').waitFor();
});

test('a colleague knocks and is let in, and a notice opens its page in the sheet', async () => {
  // Done before either page opens, so both load the office with the room already private.
  await makeMeetingRoomPrivate();
  const [layla, yusuf] = [await computer('owner'), await computer('employee')];
  await layla.goto(url('/sample/studio?room=meeting'));
  await seesPlace(layla, 'Meeting Room');
  await yusuf.goto(url('/sample/studio'));
  await seesPeople(yusuf, 2);

  // The same choice is made twice: now it can only knock, and after the approval it takes him into
  // the room.
  await chooseInPalette(yusuf, LAYLA.name);
  const news = { kind: 'automation', title: 'Review the policy', link: 'admin/access/security' };
  // Written straight to the store, as no step of this journey would bring Layla such a notice.
  await app().service.store.transaction(() => notify(company(), [LAYLA.accountId], news));
  // The number has to be exactly one: `Notifications 1` matches, `Notifications 12` does not.
  await button(layla, /^Notifications ?1$/).click();
  await layla.getByText(`${YUSUF.name} is knocking · Meeting Room`).waitFor();
  await button(layla, 'Let in').click();
  await yusuf.getByText('Room access approved').waitFor();
  await chooseInPalette(yusuf, LAYLA.name);
  await seesPlace(yusuf, 'Meeting Room');

  await button(layla, /^Review the policy/).click();
  await sheetOf(layla).getByText('Longest session').waitFor();

  // A key that would walk her out of the room belongs to the sheet.
  await openInSheet(layla, url('/'), 'home');
  const mark = layla.locator('.velkari-map .self');
  const before = await mark.getAttribute('transform');
  // Held for half a second, long enough to move her mark on the map if the office took the key.
  await layla.keyboard.press('s', { delay: 500 });
  expect(await mark.getAttribute('transform')).toBe(before);
  await seesPeople(layla, 2);
});
