import { mediaRoomsOf } from '#service/areas/media/media-rooms.ts';
import type { Area } from '#service/frame/area.ts';
import { may } from '#service/frame/route.ts';
import { closing, looking } from './attendance.ts';
import { missingCall, reminding } from './meeting-changes.ts';
import { meetingsFor } from './meeting-views.ts';
import { meetingRooms } from './meetings.ts';
import { mountGuestRoutes } from './routes/guest-routes.ts';
import { mountMemberRoutes } from './routes/member-routes.ts';
import { addSampleMeetings } from './sample-meetings.ts';

export const meetingsArea: Area = {
  name: 'meetings',
  edition: 2,
  jobs: [missingCall, reminding, looking, closing],

  mount(host) {
    mediaRoomsOf(host).define(meetingRooms);
    mountMemberRoutes(host);
    mountGuestRoutes(host);
  },

  calendarEvents(caller, { from, to }) {
    const own = may(caller, 'communications.read') ? meetingsFor(caller) : [];
    const meetings = own.flatMap(({ id, title, type, status, startsAt, hostName, self }) => {
      const day = startsAt?.slice(0, 10) ?? '';
      const isShown = self && type !== 'direct_call' && status !== 'cancelled';
      if (!startsAt || !isShown || day < from || day > to) return [];
      return { id, title, status, startsAt, host: hostName ?? null };
    });
    return { meetings };
  },

  addSample: addSampleMeetings,
};
