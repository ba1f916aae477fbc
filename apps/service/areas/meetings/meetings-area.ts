import { mediaRoomsOf } from '#service/areas/media/media-rooms.ts';
import type { Area } from '#service/frame/area.ts';
import { may } from '#service/frame/route.ts';
import { looking, meetingRooms } from './attendance.ts';
import { recordingStep } from './captures/recordings.ts';
import { addSampleCaptures } from './captures/sample-captures.ts';
import { transcriptStep } from './captures/transcripts.ts';
import { closing, missingCall, reminding } from './meeting-changes.ts';
import { meetingHelp } from './meeting-help.ts';
import { meetingsFor } from './meeting-views.ts';
import { mountCaptureRoutes } from './routes/capture-routes.ts';
import { mountGuestRoutes } from './routes/guest-routes.ts';
import { mountMemberRoutes } from './routes/member-routes.ts';
import { mountPolicyRoutes } from './routes/policy-routes.ts';
import { mountSupportRoutes } from './routes/support-routes.ts';
import { addSampleMeetings } from './sample-meetings.ts';

export const meetingsArea: Area = {
  name: 'meetings',
  edition: 3,
  assistant: meetingHelp,
  jobs: [missingCall, reminding, looking, closing, recordingStep, transcriptStep],

  mount(host) {
    mediaRoomsOf(host).define(meetingRooms);
    mountMemberRoutes(host);
    mountGuestRoutes(host);
    mountPolicyRoutes(host);
    mountCaptureRoutes(host);
    mountSupportRoutes(host);
  },

  calendarEvents(caller, { from, to }) {
    const own = may(caller, 'communications.read') ? meetingsFor(caller) : [];
    const meetings = own.flatMap(({ id, title, type, status, startsAt, self }) => {
      const day = startsAt?.slice(0, 10) ?? '';
      const isShown = self && type !== 'direct_call' && status !== 'cancelled';
      if (!startsAt || !isShown || day < from || day > to) return [];
      return { id, title, status, startsAt, host: self.role === 'host' };
    });
    return { meetings };
  },

  addSample(company) {
    addSampleMeetings(company);
    addSampleCaptures(company);
  },
};
