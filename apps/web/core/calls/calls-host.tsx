import { useEffect, useEffectEvent, useState } from 'react';
import { createPortal } from 'react-dom';
import { useLocation } from 'react-router';
import { PHONE_QUERY, useMediaQuery } from '#core/kit/styles/use-media-query.ts';
import { type Failed, FailureBoundary } from '#core/routes/failure-boundary.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageFailure } from '#core/routes/page-boundary.tsx';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { type CallsMember, callsStore } from './calls-store.ts';
import { hasKeptMeeting } from './kept-meeting.ts';
import { RingingCall } from './ringing-call.tsx';
import './calls-host.css';

type Surface = 'page' | 'world' | 'guest';

export interface CommunicationsPanelProps extends Partial<CallsMember> {
  surface: Surface;
}

const CommunicationsPanel = lazyPage<'CommunicationsPanel', CommunicationsPanelProps>(
  () => import('#communications/meetings/communications-panel.tsx'),
  'CommunicationsPanel',
);

/** Stands above the routes, so that a ringing or running call follows the member from page to page. */
export function CallsHost() {
  const { member, isInOffice } = callsStore();
  // There a notice covers the office and its controls.
  const isOnPhone = useMediaQuery(PHONE_QUERY);
  useEffect(() => () => callsStore.setState({ member: null }), []);
  if (!member) return null;
  const { organizationId, userId } = member;
  return (
    <Calls
      key={`${organizationId} ${userId}`}
      {...member}
      surface={isInOffice && !isOnPhone ? 'world' : 'page'}
    />
  );
}

/** For one member, or for a guest, who has no company. */
export function Calls(props: CommunicationsPanelProps) {
  const { organizationId, userId, permissions, surface } = props;
  const isPanelLoaded = useIsPanelLoaded(surface) || !organizationId;
  const { key } = useLocation();
  const mayJoin = permissions?.includes('communications.meeting.join') ?? true;
  return createPortal(
    <div className="vk-app communications-layer" data-surface={surface}>
      <div className="communications-top">
        {organizationId && userId && mayJoin && (
          <RingingCall organizationId={organizationId} userId={userId} />
        )}
        {isPanelLoaded && (
          <FailureBoundary subject={key} fallback={(failed) => <PanelFailure {...failed} />}>
            <CommunicationsPanel {...props} />
          </FailureBoundary>
        )}
      </div>
    </div>,
    document.body,
  );
}

/** Who presses "Answer" or "Call" once more means it: without a panel, nothing else asks for one. */
function PanelFailure(failed: Failed) {
  const retry = useEffectEvent(failed.retry);
  useEffect(() => communicationsPanelStore.subscribe(() => retry()), []);
  return <PageFailure {...failed} />;
}

/**
 * From the first time that something asks for it: most pages never do. In the office it also shows
 * chats, until the messenger has come.
 */
function useIsPanelLoaded(surface: Surface): boolean {
  const [wasAsked, setWasAsked] = useState(hasKeptMeeting);
  const isAsked = communicationsPanelStore(
    ({ open, view, requestedMeetingId }) =>
      requestedMeetingId !== null || (open && (view === 'meetings' || surface === 'world')),
  );
  if (isAsked && !wasAsked) setWasAsked(true);
  return wasAsked;
}
