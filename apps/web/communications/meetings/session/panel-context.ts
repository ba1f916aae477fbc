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
import { useLiveStore } from '#core/live/live-store.ts';
import { communicationsRequest } from '#core/service/communications-requests.ts';
import { useOptionalWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';
import { useMemberSession } from '#world/state/world-contexts.ts';
import { joinMeeting, meetingSessionStore, returnToMeeting } from './meeting-session.ts';
import { useFollowed } from './use-followed.ts';

export interface PanelProps {
  organizationId?: string;
  userId?: string;
  guest?: boolean;
  surface?: 'world';
}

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

export function usePanelValue({ organizationId, userId, guest, surface }: PanelProps) {
  const { language } = useText();
  const org = guest ? null : (organizationId ?? null);
  const api = useMemo(() => (org ? meetingApi(org) : guestMeetingApi), [org]);
  const workspace = useOptionalWorkspace();
  const member = useMemberSession()?.member ?? workspace;
  const permissions = member?.membership.permissions;
  const audience = communicationsAudience(permissions, guest);
  const isOpen = communicationsPanelStore(({ open }) => open);
  const status = useFollowed(isOpen ? org : null, loadStatus, STATUS_EVERY_MS).data;

  const { shownId, awaited } = meetingSessionStore();
  const joinedId = communicationsPanelStore((state) => isInMeeting(state) && state.meeting?.id);
  const meetingId = org ? joinedId || shownId : GUESTS_MEETING;
  const isAttending = Boolean(joinedId || awaited);
  const isAway = useLeftPanelAttending(isOpen, isAttending);
  const detail = useFollowed(
    !org || isOpen || isAttending || isAway ? meetingId : null,
    api.detail,
    awaited ? WAITING_EVERY_MS : DETAIL_EVERY_MS,
  );
  const action = useAction({ afterSuccess: detail.reload });
  const meeting = detail.data;

  // Whether the room was left or closed from outside, the meeting looks different now.
  useEffect(detail.reload, [joinedId]);

  // An admission that has lapsed since it was read is tried once, not over and over.
  const tried = useRef<MeetingDetail>(null);
  useEffect(() => {
    if (!meeting || !meetingId || !awaited) return;
    if (closedBecause(meeting)) meetingSessionStore.setState({ awaited: null });
    else if (meeting.self?.admission === 'admitted' && tried.current !== meeting) {
      tried.current = meeting;
      meetingSessionStore.setState({ awaited: null });
      returnToMeeting();
      void action.run(() => joinMeeting(api, meetingId, awaited.wish));
    }
  }, [meeting, meetingId, awaited, api, action.run]);

  /** Where the rights are not known, the service decides. */
  const holds = (permission: Permission) => !guest && (permissions?.includes(permission) ?? true);

  return {
    org,
    api,
    userId: userId ?? member?.me.user.id ?? '',
    surface: guest ? ('guest' as const) : (surface ?? ('page' as const)),
    place: useOfficePlace(surface === 'world'),
    holds,
    may: rightsIn(meeting ?? {}, holds),
    describe: (failure: unknown) => describeCommunicationsError(failure, audience, language),
    statusNotice: status && communicationsStatusNotice(status, audience, language),
    meetingId,
    detail,
    isWaiting: awaited !== null,
    /** Who leaves by themselves is shown no meeting any more. */
    endedUnseen: Boolean(org && meetingId) && isAway && !isAttending,
    action,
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
  const roomId = useLiveStore(({ session }) => session?.roomId);
  return isInOffice && worldId ? { worldId, roomId } : null;
}
