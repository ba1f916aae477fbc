/*
 * Follows a guest from a mailed booking into the office or into a meeting. `inviteAndJoin` creates
 * the appointment through the service and takes the guest as far as the first "Join"; from there
 * each test plays both sides until the host has let the guest in.
 */
import type { Page } from 'playwright';
import { test } from 'vitest';
import type { NewBooking } from '#contracts/bookings/booking-forms.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { press, tileOf } from '#tests/journeys/meetings/steps.ts';
import { button, seesPeople } from '#tests/support/in-office.ts';
import { clientOf, mailedLink, pageApiIn } from '#tests/support/sign-in.ts';
import { STRICTNESS } from '#tests/support/strict-answers.ts';
import { prepareOffice } from './stage.ts';
import { LAYLA } from './steps.ts';

const { app, url, computer } = prepareOffice();

/** The owner's appointment that starts now. Its guest presses "Join" on the mailed page. */
async function inviteAndJoin(guest: Page, email: string, place: Partial<NewBooking>) {
  // The start is read from the service's clock, so by its own time the appointment begins now and
  // ends an hour later.
  const { origin, clock } = app();
  const bookings = pageApiIn(await clientOf(origin, 'owner')).bookings(SAMPLE_COMPANY_ID);
  const { id } = await bookings.create({
    ...place,
    kind: 'appointment',
    title: 'Samples',
    startsAt: timestamp(clock),
    endsAt: timestamp(clock, HOUR_MS),
    guest: { name: 'Bo Chen', email },
  });
  // The mail is looked up by its recipient, which is why each test invites a different address.
  await guest.goto(await mailedLink(origin, email));
  await button(guest, /^Join$/).click();
  return id;
}

test('a guest who is booked into the office is let in by the host', async () => {
  const [layla, bo] = [await computer('owner'), await computer()];
  await layla.goto(url('/sample/studio'));
  // The host is already in the office here, so the request has somebody to reach as soon as the
  // guest asks.
  await inviteAndJoin(bo, 'office@mail.example', { withWorld: true, worldId: SAMPLE_STUDIO_ID });
  await button(bo, /^(Enter|Request entry)$/).click();
  await button(layla, /^Notifications/).click();
  await button(layla, /^Approve$/).click();
  await Promise.all([seesPeople(layla, 2), bo.getByText('In the office').waitFor()]);
});

test('a guest who is booked into a meeting is admitted by the host', async () => {
  const [layla, bo] = [await computer('owner'), await computer()];
  // The id is kept to open exactly this booking on the host's side later.
  const id = await inviteAndJoin(bo, 'meeting@mail.example', { withMeeting: true });
  // Only the local service fills in whom it was mailed to.
  if (STRICTNESS) await bo.getByLabel('Your name').fill('Bo Chen');
  await button(bo, /^Join$/).click();
  await bo.getByText('You are in the waiting room').waitFor();
  // Wherever the host is.
  await layla.goto(url('/sample/studio'));
  // The guest is waiting before the host has opened a page. The office must show one notification,
  // and the bookings page must name the guest.
  await button(layla, /^Notifications ?1$/).waitFor();
  await layla.goto(url('/app/sample/bookings'));
  const notice = layla.locator('.app-visitors-notice', { hasText: 'Bo Chen asks to be let in' });
  await notice.getByRole('button', { name: 'Open' }).click();
  await layla.waitForURL('**/meetings*');
  // Goes back to the booking itself, so the way from there into the meeting is covered besides the
  // one through the notice.
  await layla.goto(url(`/app/sample/bookings?booking=${id}`));
  await button(layla, 'Open meeting').click();
  await press(layla, 'Join');
  await press(layla, 'Admit');
  // Her tile on the guest's page proves the admission from the guest's side.
  await tileOf(bo, LAYLA.name).waitFor();
});
