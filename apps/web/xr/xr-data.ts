/*
 * Gathers the service calls of the headset in one object, most of them handed straight to the
 * client of their area with the organization as first argument. A few do more: the calendar trims
 * what it asked for too widely, a quick task looks up its assignee, and a message carries an id
 * that survives a retry. Joining and leaving a meeting also keep the media connection and the
 * panel store in step.
 */
import { chatApi } from '#communications/chat/chat-api.ts';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { meetingApi } from '#communications/meetings/meeting-api.ts';
import { withReaderTitle } from '#communications/meetings/reader-title.ts';
import type { AskEvent, AskRequest } from '#contracts/assistant/assistant.ts';
import { addDays, todayIso } from '#contracts/calendar-days.ts';
import type { CampaignCalls } from '#contracts/mail/campaigns/campaign-calls.ts';
import type { MailOverviewCalls } from '#contracts/mail/campaigns/overview-calls.ts';
import type { DirectoryPage } from '#contracts/people/members.ts';
import type { AgreementCalls } from '#contracts/sign/agreement-calls.ts';
import {
  type CalendarEvents,
  type TaskStatus,
  USUAL_TASK_PRIORITY,
  type WorkTask,
} from '#contracts/work/work.ts';
import type { NewTask } from '#contracts/work/work-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { withRetryKey } from '#core/service/retry-keys.ts';
import { fetchDirectory } from '#people/directory/presence-rules.ts';
import { workApi } from '#work/model/work-api.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { pairingApi } from '#xr/entry/pairing/pairing-api.ts';

export type XrQuestion = Omit<AskRequest, 'page'>;

/**
 * How many entries are asked for at once; there is no call here for a further page.
 */
const TASKS = 12;
export const MOST_NOTIFICATIONS = 30;
const MESSAGES = 20;
const CAMPAIGNS = 12;

/** All that the headset asks of the service, each through the client of its area. */
export const xrData = {
  me: productApi.me.get,
  session: productApi.auth.session,
  worlds: (org: string) => productApi.worlds(org).list(),
  remember: productApi.me.remember,

  myWork: (org: string) => workApi(org).my(TASKS),
  assignees: (org: string) => workApi(org).assignees(),
  createQuickTask,
  moveTask: (
    org: string,
    { id, version }: Pick<WorkTask, 'id' | 'version'>,
    status: TaskStatus,
    reason: string,
  ) => workApi(org).transition(id, version, status, reason),
  // Both ends count, so 7 days from 26 March run up to and including 2 April, while 25 March to 3
  // April is asked for.
  async calendar(org: string, from: Date, days: number): Promise<CalendarEvents> {
    const first = todayIso(from);
    const last = addDays(first, days);
    // A day more on each side: the service's midnight need not be this device's.
    const events = await workApi(org).calendarEvents({
      from: addDays(first, -1),
      to: addDays(last, 1),
    });
    // Days written as year, month and day sort as text in the order of time. Meetings are judged
    // by the day they start on this device, while leave stays if any part of it touches the span.
    const isNear = (day: string) => first <= day && day <= last;
    return {
      ...events,
      meetings: events.meetings
        .filter(({ startsAt }) => isNear(todayIso(new Date(startsAt))))
        .map(withReaderTitle),
      leave: events.leave.filter(({ startsOn, endsOn }) => startsOn <= last && endsOn >= first),
    };
  },
  notifications: (org: string) => workApi(org).notifications({ limit: MOST_NOTIFICATIONS }),
  readNotification: (org: string, id: string) => workApi(org).readNotification(id),

  meetings: (org: string) => meetingApi(org).list(),
  meeting: (org: string, meetingId: string) => meetingApi(org).detail(meetingId),
  joinMeeting,
  leaveMeeting,

  conversations: (org: string) => chatApi(org).conversations(),
  messages: (org: string, conversationId: string) =>
    chatApi(org).messages(conversationId, { limit: MESSAGES }),
  // The id belongs to this conversation and this text. If a send fails, sending the same text
  // again reuses it, so the message can be recognized as the same one; after a success the next
  // send gets a new id.
  send: (org: string, conversationId: string, body: string) =>
    withRetryKey(`say/${conversationId}`, body, (clientId) =>
      chatApi(org).send(conversationId, { body, clientId }),
    ),
  markRead: (org: string, conversationId: string) => chatApi(org).markRead(conversationId),
  directory: async (org: string): Promise<DirectoryPage> => ({
    items: await fetchDirectory((path) => productApi.request(path), org),
  }),

  mailOverview: (org: string) => productApi.calls<MailOverviewCalls>(org)('GET mail/overview')(),
  mailCampaigns: (org: string) =>
    productApi.calls<CampaignCalls>(org)('GET mail/campaigns')({ limit: String(CAMPAIGNS) }),
  signOverview: (org: string) => productApi.calls<AgreementCalls>(org)('GET sign/overview')(),

  ailuneStatus: (org: string) => productApi.ailune(org).status(),
  // The page is put in last and is the same for every question, which is why the question's type
  // leaves it out.
  askAilune: (
    org: string,
    question: XrQuestion,
    onEvent: (event: AskEvent) => void,
    signal?: AbortSignal,
  ) => productApi.ailune(org).ask({ ...question, page: { route: 'xr' } }, onEvent, signal),

  pairing: pairingApi,
};

/** Somebody who cannot be found among the assignees gets a task that nobody is assigned to. */
async function createQuickTask(
  org: string,
  text: string,
  userId: string,
  dueToday: boolean,
): Promise<WorkTask> {
  const work = workApi(org);
  // A failed list counts as an empty one: losing the assignee is better than losing the task.
  const people = await work.assignees().catch(() => ({ items: [] }));
  const self = people.items.find((person) => person.userId === userId);
  // A condition that does not hold spreads nothing, so the field is absent and not sent as false
  // or undefined.
  const task: NewTask = {
    name: text.trim(),
    priority: USUAL_TASK_PRIORITY,
    ...(dueToday && { dueOn: todayIso() }),
    ...(self && { assignee: { type: 'member', memberId: self.memberId } }),
  };
  return work.createTask(task);
}

/** "waiting" until the host lets the member in: then join again. */
async function joinMeeting(org: string, meetingId: string): Promise<'waiting' | 'joined'> {
  // If this fails, nothing below runs, and the store keeps the meeting it had.
  const answer = await meetingApi(org).join(meetingId);
  // The flat screen shows it when the wearer comes back, also its waiting room.
  communicationsPanelStore.setState({ requestedMeetingId: meetingId });
  // No connection details come with this answer, so the media must not be connected yet.
  if ('waiting' in answer) return 'waiting';
  await meetingMedia.connect(answer);
  return 'joined';
}

async function leaveMeeting(org: string, meetingId: string): Promise<void> {
  // Sound and picture end first, and the panel lets go of the meeting, before the service is told.
  // A slow answer to the last call therefore does not keep the wearer connected.
  await meetingMedia.disconnect();
  communicationsPanelStore.setState({ meeting: null });
  const left = meetingApi(org).act(meetingId, { action: 'leave' });
  await tolerate('Leaving the meeting', left);
}
