/*
 * Assembles the meetings area as one object for the service to use. mount sets up what runs on the
 * host, namely the media rooms, the routes and the upkeep of names. The other entries are handed
 * over as lists and functions, covering jobs, assistant help, titles, calendar events, members who
 * leave and sample data.
 */
import { mediaRoomsOf } from '#service/areas/media/media-rooms.ts';
import { keepNamesCurrent } from '#service/directory/current-names.ts';
import type { Area } from '#service/frame/area.ts';
import { closing } from './ending-meetings.ts';
import { meetingRooms } from './joining.ts';
import { clearing, looking } from './leaving.ts';
import { countHosted, passOnMeetings } from './leaving-company.ts';
import { meetingHelp } from './meeting-help.ts';
import { reminding } from './meeting-reminders.ts';
import { meetingTitleFor } from './meeting-views.ts';
import { meetingsOf } from './meetings.ts';
import { meetingsOnCalendar } from './meetings-on-calendar.ts';
import { recordingStep } from './recordings/recordings.ts';
import { addSampleCaptures } from './recordings/sample-captures.ts';
import { transcriptStep } from './recordings/transcripts.ts';
import { missingCall } from './ringing-calls.ts';
import { serveCaptures } from './routes/capture-routes.ts';
import { serveGuests } from './routes/guest-routes.ts';
import { serveMembers } from './routes/member-routes.ts';
import { servePolicies } from './routes/policy-routes.ts';
import { serveSupport } from './routes/support-routes.ts';
import { addSampleMeetings } from './sample-meetings.ts';

export const meetingsArea: Area = {
  name: 'meetings',
  edition: 3,
  assistant: meetingHelp,
  names: { meeting: meetingTitleFor },
  jobs: [missingCall, reminding, looking, clearing, closing, recordingStep, transcriptStep],

  mount(host) {
    // Defined first, so the rooms are in place before the routes are registered.
    mediaRoomsOf(host).define(meetingRooms);
    serveMembers(host);
    serveGuests(host);
    servePolicies(host);
    serveCaptures(host);
    serveSupport(host);
    // Seats hold a copy of each person's name, which would go stale after a renaming; hence the
    // meetings collection is passed on here.
    keepNamesCurrent(host, meetingsOf);
  },

  calendarEvents: meetingsOnCalendar,
  memberLeft: passOnMeetings,
  // Tells how many meetings the member hosts, the same member whose leaving is handled by
  // passOnMeetings.
  heldBy: (company, member) => ({ meetings: countHosted(company, member) }),

  addSample(company) {
    addSampleMeetings(company);
    addSampleCaptures(company);
  },
};
