/*
 * Handles the office frames sent to a member: visitors who call at the desk, and the event the
 * member attends. Frames and clicks change the visitor store or the event media, and the cards are
 * drawn from that store. A call moves from requests to calls when the member accepts or the
 * service reports its start, and the microphone is muted once the last call is gone. On unmount
 * the event is closed and the store reset.
 */
import { Mic, PhoneOff, UserRound } from 'lucide-react';
import { useEffect } from 'react';
import { isAssistantCallActive, voiceSessionStore } from '#assistant/voice-store.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { voiceStore } from '#communications/media/voice/voice-store.ts';
import type { OfficeCallRequest, OfficeFrame } from '#contracts/visitors/office-frames.ts';
import { IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { decideOfficeInteraction, endOfficeInteraction } from '#core/live/frame-senders.ts';
import { productApi } from '#core/service/product-api.ts';
import {
  addVisitorNotice,
  resetVisitorWorld,
  visitorWorldStore,
} from '#entry/visits/visitor-world-store.ts';
import { useOfficeEntryText } from '#entry/visits/world-texts.ts';
import { closeOfficeEvent, joinOfficeEventMedia, offerOfficeEvent } from './event-media.ts';
import { OfficeEventPanel } from './event-panel.tsx';
import { OfficeCard, OfficeNotices, ProximityMuteButton } from './office-card.tsx';
import { useOfficeFrames } from './office-frames.ts';
import { muteAfterTalks, openForTalk } from './talk-microphone.ts';

/** After a cut connection, the service says again who is still being talked to. */
const TOLD_AGAIN_WITHIN_MS = 3000;

/** What a member is told of visitors at their desk, and of the event they attend. */
export function OfficeHostRequests({ organizationId }: { organizationId: string }) {
  const { o } = useOfficeEntryText();
  const requests = visitorWorldStore((world) => world.requests);
  const calls = visitorWorldStore((world) => world.calls);
  const events = productApi.officeEvents(organizationId);
  // Shared by the frame handler and the panel's buttons, so both join with grants from this
  // organization's API.
  const join = (eventId: string) => void joinOfficeEventMedia(eventId, events.media);

  function handle({ type, payload }: OfficeFrame): void {
    const named = (name: string) => ({ name });
    switch (type) {
      case 'office.call_request':
        putInto('requests', payload);
        break;
      case 'office.call_started':
        // Replaces the entry that accepting the request has already put there, so the call keeps a
        // single card.
        putInto('calls', payload);
        addVisitorNotice(o('callStarted', named(payload.visitorName)));
        break;
      case 'office.call_ended':
        // Asked before finish removes the call. A request that ends unanswered brings no notice,
        // nor does a call the member ended, which is already gone from the list.
        if (visitorWorldStore.getState().calls.some(isOf(payload)))
          addVisitorNotice(o('callEnded'));
        finish(payload);
        break;
      case 'office.arrival':
        addVisitorNotice(o('arrival', named(payload.name)));
        break;
      case 'event.available':
        // The offer comes first because it also puts up the card. If the member is not free, the
        // card stays at 'joining' and its play button starts the sound later.
        if (offerOfficeEvent(payload).isWanted && isFreeToListen()) join(payload.eventId);
        break;
      case 'event.left':
        closeOfficeEvent();
        break;
      case 'event.full':
        addVisitorNotice(o('eventFull', named(payload.name)));
        break;
      case 'event.hand': {
        const { eventId, identity, name, raised } = payload;
        // Not run here: it travels with the notice, whose button calls it.
        const run = () =>
          tolerate('Giving the floor', events.moderate(eventId, identity, 'allow_speech'));
        const action = { label: o('eventAllowSpeech'), run };
        if (raised) addVisitorNotice(o('eventHand', named(name)), action);
      }
    }
  }

  useOfficeFrames(handle, () => {
    // Both lists start empty because the service repeats what still holds.
    visitorWorldStore.setState({ requests: [], calls: [] });
    // Checked at once, the emptied list would mute a member in the middle of a talk. After 3000 ms
    // the repeated calls are expected to be back.
    setTimeout(muteUnlessTalking, TOLD_AGAIN_WITHIN_MS);
  });
  // The empty dependency list makes this run on unmount alone. The store is reset last, after
  // closeOfficeEvent has written to it.
  useEffect(
    () => () => {
      closeOfficeEvent();
      muteAfterTalks();
      resetVisitorWorld();
    },
    [],
  );

  return (
    <div className="office-cards">
      {requests.map((request) => (
        <RequestCard key={request.interactionId} request={request} />
      ))}
      {calls.map((call) => (
        <CallCard key={call.interactionId} call={call} />
      ))}
      <OfficeEventPanel onJoin={join} />
      <OfficeNotices />
    </div>
  );
}

function RequestCard({ request }: { request: OfficeCallRequest }) {
  const { o } = useOfficeEntryText();

  function decide(accept: boolean) {
    decideOfficeInteraction(request.interactionId, accept);
    if (!accept) return forget(request);
    // Takes the interaction out of requests as well, so the request's card gives way to the call's
    // without waiting for 'office.call_started'.
    putInto('calls', request);
    openForTalk();
  }

  return (
    <OfficeCard
      role="alertdialog"
      aria-live="assertive"
      data-kind="request"
      icon={<UserRound />}
      title={o('callRequest', { name: request.visitorName })}
      actions={
        <>
          <PrimaryButton icon={<Mic />} onClick={() => decide(true)}>
            {o('callAccept')}
          </PrimaryButton>
          <SecondaryButton onClick={() => decide(false)}>{o('callDecline')}</SecondaryButton>
        </>
      }
    >
      <small>{o('callRequestLead')}</small>
    </OfficeCard>
  );
}

function CallCard({ call }: { call: OfficeCallRequest }) {
  const { o } = useOfficeEntryText();

  function end() {
    endOfficeInteraction(call.interactionId);
    // The card goes at once; an 'office.call_ended' that follows finds no call and stays quiet.
    finish(call);
  }

  return (
    <OfficeCard
      data-kind="call"
      icon={<UserRound />}
      title={o('callStarted', { name: call.visitorName })}
      actions={
        <>
          <ProximityMuteButton />
          <IconButton label={o('deskEnd')} icon={<PhoneOff />} onClick={end} />
        </>
      }
    />
  );
}

type Interaction = Pick<OfficeCallRequest, 'interactionId'>;

/**
 * Takes its arguments one by one so that isOf(payload) can serve as a predicate; interactions are
 * equal if their ids are.
 */
const isOf = (one: Interaction) => (other: Interaction) =>
  one.interactionId === other.interactionId;

/**
 * Clears both lists, as the caller need not know where the interaction stands. An unknown id
 * changes nothing on the cards.
 */
function forget(interaction: Interaction): void {
  const isOther = (other: Interaction) => !isOf(interaction)(other);
  visitorWorldStore.setState(({ requests, calls }) => ({
    requests: requests.filter(isOther),
    calls: calls.filter(isOther),
  }));
}

/**
 * The order matters, since the calls that remain are counted. Of two calls, ending the first
 * leaves 1 and the microphone as it is; ending the second leaves 0 and mutes it.
 */
function finish(call: Interaction): void {
  forget(call);
  muteUnlessTalking();
}

function muteUnlessTalking(): void {
  if (visitorWorldStore.getState().calls.length === 0) muteAfterTalks();
}

function putInto(list: 'requests' | 'calls', request: OfficeCallRequest): void {
  // Keeps each id in one list and only once, or a repeated frame would give two cards with the
  // same key.
  forget(request);
  visitorWorldStore.setState((world) => ({ [list]: [...world[list], request] }));
}

/**
 * Reads the stores directly instead of through hooks, because it is called from a frame handler
 * and needs the state of that moment.
 */
function isFreeToListen(): boolean {
  const isInMeeting = voiceStore.getState().context === 'private';
  return !isInMeeting && !isAssistantCallActive(voiceSessionStore.getState());
}
