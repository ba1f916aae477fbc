/*
 * Plays a knock at a private room between two colleagues, and then the sheet that opens over the
 * office. The meeting room is made private through the service before either of them arrives. The
 * notice is also written directly into the service, while the knock, the approval and the walk go
 * through the pages.
 */
import { expect, test } from 'vitest';
import { notify } from '#service/areas/notifications/notifications.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY } from '#service/testing/test-service.ts';
import { button, seesPeople, seesPlace } from '#tests/support/in-office.ts';
import { openInSheet, sheetOf } from '#tests/support/in-sheet.ts';
import { clientOf } from '#tests/support/sign-in.ts';
import { createTestOffice } from '#world/model/test-office.ts';
import { prepareOffice } from './office/stage.ts';
import { chooseInPalette, LAYLA } from './office/steps.ts';

const { app, url, computer } = prepareOffice();
/**
 * A function, because it reads the running service afresh at each use.
 */
const company = () => ({ ...app().service, organizationId: SAMPLE_COMPANY_ID });

async function makeMeetingRoomPrivate(): Promise<void> {
  const snapshot = createTestOffice();
  // Only enclosed rooms are closed to the public, so the corridor stays open to the colleague who
  // comes to knock.
  for (const room of snapshot.rooms) {
    if (room.enclosed) room.permissions = { public: false, roles: ['finance'] };
  }
  // The version is read just before the write and sent along, so the snapshot names the state that
  // it replaces.
  const { version } = worldsOf(company()).get(SAMPLE_STUDIO_ID);
  const owner = await clientOf(app().origin, 'owner');
  await owner.put(`${COMPANY}/worlds/${SAMPLE_STUDIO_ID}/snapshot`, { version, snapshot });
}

test('a colleague knocks and is let in, and a notice opens its page in the sheet', async () => {
  await makeMeetingRoomPrivate();
  const [layla, yusuf] = [await computer('owner'), await computer('employee')];
  await layla.goto(url('/sample/studio?room=meeting'));
  await seesPlace(layla, 'Meeting Room');
  await yusuf.goto(url('/sample/studio'));
  await seesPeople(yusuf, 2);

  // The room is closed to him, so choosing her in the palette ends in a knock. The same choice
  // after the approval takes him inside.
  await chooseInPalette(yusuf, LAYLA.name);
  const news = { kind: 'automation', title: 'Review the policy', link: 'admin/access/security' };
  // She alone is notified, and the link is what the sheet has to open when the notice is pressed.
  await app().service.store.transaction(() => notify(company(), [LAYLA.accountId], news));
  await button(layla, /^Notifications ?1$/).click();
  await layla.getByText(`${samplePerson('employee').name} is knocking · Meeting Room`).waitFor();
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
  // The key is held for half a second, long enough for a step to show on the map if the office
  // still listened to it.
  await layla.keyboard.press('s', { delay: 500 });
  expect(await mark.getAttribute('transform')).toBe(before);
  await seesPeople(layla, 2);
});
