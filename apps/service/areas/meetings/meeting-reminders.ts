/*
 * Defines the job that reminds people of a meeting, and how long before the start it is due; the
 * job loads the meeting when it runs, so it goes by the seats of that moment.
 */
import { isOver } from '#contracts/communications/meetings.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { defineJob } from '#service/jobs/job.ts';
import { news } from './meeting-news.ts';
import { meetingsOf } from './meetings.ts';

export const REMINDS_BEFORE_MS = 10 * MINUTE_MS;

export const reminding = defineJob({
  name: 'meetings/remind',
  run(company, { id }: { id: string }) {
    const meeting = meetingsOf(company).find(id);
    if (!meeting || isOver(meeting)) return;
    // Whoever is present needs no reminder, and a seat that belongs to neither the host nor an
    // invitee is passed over.
    const absent = meeting.seats.filter(
      (seat) => !seat.present && (seat.id === meeting.hostId || meeting.invitees.includes(seat.id)),
    );
    const ids = absent.map((seat) => seat.id);
    notify(company, ids, news(meeting, 'meeting_reminder'));
  },
});
