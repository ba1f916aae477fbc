import { createContext, use, useEffect, useMemo, useRef, useState } from 'react';
import { guestMeetingApi, meetingApi } from '#communications/meetings/meeting-api.ts';
import {
  closedBecause,
  type OfficePlace,
  rightsIn,
} from '#communications/meetings/meeting-rules.ts';
import {
  communicationsAudience,
  communicationsStatusNotice,
  describeCommunicationsError,
} from '#communications/notices/notices.ts';
import type { Permission } from '#contracts/accounts/session.ts';
import type { MeetingAction } from '#contracts/communications/meeting-calls.ts';
import type { CommunicationsStatus, MeetingDetail } from '#contracts/communications/meetings.ts';
import { useAction } from '#core/async/use-action.ts';
import type { CommunicationsPanelProps } from '#core/calls/calls-host.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { communicationsRequest } from '#core/service/communications-requests.ts';
import { useText } from '#core/texts/dictionary.ts';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';
import {
  joinMeeting,
  meetingSessionStore,
  returnToMeeting,
  stopWaiting,
} from './meeting-session.ts';
import { useFollowed } from './use-followed.ts';
import { useRecordingNews } from './use-recording-news.ts';

/** Stands for the one meeting that a guest's token names. */
const GUESTS_MEETING = 'invited';
const STATUS_EVERY_MS = 60_000;
/** Nothing tells a guest in the waiting room that the door has opened. */
const WAITING_EVERY_MS = 2000;
const DETAIL_EVERY_MS = 10_000;

export type Panel = ReturnType<typeof usePanelValue>;

export const PanelContext = createContext<Panel | null>(null);

export function usePanel(): Panel {
  const panel = use(PanelContext);
  if (!panel) throw new Error('usePanel must be used inside the communications panel');
  return panel;
}

export function usePanelValue(props: CommunicationsPanelProps) {
  const { organizationId: org = null, userId = '', permissions, surface } = props;
  const guest = surface === 'guest';
  const { language } = useText();
  const api = useMemo(() => (org ? meetingApi(org) : guestMeetingApi), [org]);
  const audience = communicationsAudience(permissions, guest);
  const isOpen = communicationsPanelStore(({ open }) => open);
  const status = useFollowed(isOpen ? org : null, loadStatus, STATUS_EVERY_MS).data;

  const { shownId, entry } = meetingSessionStore();
  const waiting = entry?.step === 'waiting' ? entry : null;
  const joinedId = communicationsPanelStore((state) => isInMeeting(state) && state.meeting?.id);
  const meetingId = org ? joinedId || shownId : GUESTS_MEETING;
  const isAttending = Boolean(joinedId || waiting);
  const isAway = useLeftPanelAttending(isOpen, isAttending);
  const detail = useFollowed(
    !org || isOpen || isAttending || isAway ? meetingId : null,
    api.detail,
    waiting ? WAITING_EVERY_MS : DETAIL_EVERY_MS,
  );
  const action = useAction({ reload: detail.reload });
  const [lateFailure, tellLate] = useState<unknown>(null);
  const meeting = detail.data;

  // Whether the room was left or closed from outside, the meeting looks different now.
  useEffect(detail.reload, [joinedId]);

  // The answer to a join knows only who was there already.
  const participants = meeting?.id === joinedId ? meeting?.participants : undefined;
  useEffect(() => {
    if (!participants) return;
    communicationsPanelStore.setState(({ meeting: joined }) => ({
      meeting: joined && { ...joined, participants },
    }));
  }, [participants]);

  // An admission that has lapsed since it was read is tried once, not over and over.
  const tried = useRef<MeetingDetail>(null);
  useEffect(() => {
    if (!meeting || !meetingId || !waiting) return;
    if (closedBecause(meeting)) stopWaiting();
    else if (meeting.self?.admission === 'admitted' && tried.current !== meeting) {
      tried.current = meeting;
      stopWaiting();
      returnToMeeting();
      void action.run(() => joinMeeting(api, meetingId, waiting.wish));
    }
  }, [meeting, meetingId, waiting, api, action.run]);

  // What was asked for and seemed to fail has happened all the same, or matters no more.
  const isClosed = !!meeting && !!closedBecause(meeting);
  const { clear, failure } = action;
  useEffect(() => {
    if (isClosed && failure) clear();
  }, [isClosed, failure, clear]);

  /** Where the rights are not known, the service decides. */
  const holds = (permission: Permission) => !guest && (permissions?.includes(permission) ?? true);

  const may = rightsIn(meeting ?? {}, holds);

  return {
    org,
    api,
    userId,
    surface,
    place: useOfficePlace(surface === 'world'),
    holds,
    may,
    describe: (failure: unknown) => describeCommunicationsError(failure, audience, language),
    mostPeople: status?.mostPeople ?? Number.POSITIVE_INFINITY,
    statusNotice: status && communicationsStatusNotice(status, audience, language),
    meetingId,
    detail,
    recordingNews: useRecordingNews(joinedId ? meeting : null, may.moderate),
    isWaiting: waiting !== null,
    /** Who leaves by themselves is shown no meeting any more. */
    endedUnseen: Boolean(org && meetingId) && isAway && !isAttending,
    action,
    /** Of a part that was closed before its answer came. */
    lateFailure,
    tellLate,
    act: (request: MeetingAction) => action.run(() => api.act(meetingId ?? '', request)),
  };
}

/** True from attending with the panel closed until it is opened again. */
function useLeftPanelAttending(isOpen: boolean, isAttending: boolean): boolean {
  const [was, setWas] = useState(false);
  const is = !isOpen && (was || isAttending);
  if (is !== was) setWas(is);
  return is;
}

function loadStatus(org: string) {
  return communicationsRequest<CommunicationsStatus>(org, 'status');
}

function useOfficePlace(isInOffice: boolean): OfficePlace | null {
  const worldId = useLiveStore(({ session }) => session?.worldId);
  const ownRoomId = useLiveStore(({ session }) => session?.roomId);
  const roomId = communicationsPanelStore(({ doorRoomId }) => doorRoomId) ?? ownRoomId;
  return isInOffice && worldId ? { worldId, roomId } : null;
}
