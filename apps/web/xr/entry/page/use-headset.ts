/*
 * Runs the page's side of a VR session: entering, passing the lobby, and cleaning up when the
 * session ends. enter() starts the session and then passLobby(), which either lets the wearer
 * choose an office or, if one was chosen before, only follows its loading. The chosen office is
 * kept in state, and the callbacks given to useXrExperience read it from there. When the session
 * ends, the lobby flow is cancelled and the microphones are closed.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { spatialVoice, voiceStore } from '#communications/media/spatial-voice.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { logger } from '#core/kit/logger.ts';
import { findMembership } from '#core/session/memberships.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';
import { xrStore } from '#world/state/xr-store.ts';
import type { OfficeEntry, XrLobbyFlow } from '#xr/entry/lobby/lobby-flow.ts';
import { useXrExperience } from '#xr/session/use-xr-experience.ts';
import type { XrExperience } from '#xr/session/xr-experience.ts';

/** Into VR, there into an office, and back to the page, any number of times. */
export function useHeadset(engine: WorldEngine | null, entersByItself: boolean) {
  const [office, setOffice] = useState<OfficeEntry | null>(null);
  const [hasLeft, setHasLeft] = useState(false);
  const [isBusy, setIsBusy] = useState(false);
  // The running flow, held in a ref so that onEnded and the unmount cleanup can cancel it without
  // a render.
  const lobby = useRef<XrLobbyFlow>(undefined);
  const navigate = useNavigate();

  const { availability, experience } = useXrExperience(engine, {
    org: () => office?.org ?? null,
    worldId: () => office?.worldId ?? null,
    me: () => office && { userId: office.me.user.id, name: office.me.user.name },
    canBuild() {
      const { me } = useSessionStore.getState();
      return !!office && !!findMembership(me, office.org)?.permissions.includes('world.manage');
    },
    onEnded(path) {
      lobby.current?.cancel();
      setHasLeft(true);
      closeMicrophones();
      if (path) navigate(path);
    },
  });
  useEffect(() => () => lobby.current?.cancel(), []);

  async function passLobby(wearing: XrExperience, world: WorldEngine) {
    // Loaded on entry, so visitors who stay outside VR do not download the lobby.
    const { XrLobbyFlow } = await import('#xr/entry/lobby/lobby-flow.ts');
    const flow = new XrLobbyFlow(wearing, world);
    lobby.current = flow;
    // The office outlives a session, so a wearer who comes back does not choose again.
    if (office) return flow.followLoading();
    const address = new URLSearchParams(location.search);
    const chosen = await flow.run({ org: address.get('org'), worldId: address.get('world') });
    if (!chosen) return;
    // The session store comes first: the page gives up an office whose member differs from the
    // signed-in one.
    useSessionStore.setState({ status: 'ready', me: chosen.me });
    setOffice(chosen);
  }

  async function enter() {
    if (!experience || !engine) return;
    setIsBusy(true);
    // Cleared for the attempt, but the hasLeft of this call keeps the earlier value. After a first
    // visit, an entry that does not succeed goes from true to false and back to true.
    setHasLeft(false);
    try {
      if (await experience.enter()) await passLobby(experience, engine);
      else setHasLeft(hasLeft);
    } catch (failure) {
      logger.warn('The way into the office is not there', failure);
      // Failures of the entry itself and of the lobby both end here. The reason is recorded for
      // the card to show, and the session is left.
      xrStore.getState().dispatch({ type: 'failed', reason: 'unknown' });
      experience.exit();
    } finally {
      setIsBusy(false);
    }
  }

  useAutomaticEntry(entersByItself ? experience : null, enter);
  return { availability, experience, office, hasLeft, isBusy, enter };
}

/** Outside VR nothing on this page would show that one is open, or close it. */
function closeMicrophones(): void {
  void tolerate('Muting in the meeting', meetingMedia.microphone(false));
  if (voiceStore.getState().enabled) void spatialVoice.setMuted(true);
}

/** Whoever starts the installed application has asked for VR already. */
function useAutomaticEntry(experience: XrExperience | null, enter: () => Promise<void>): void {
  // Lasts as long as the component, so a later experience object does not pull the wearer into VR
  // again.
  const hasEntered = useRef(false);
  const enterOnce = useEffectEvent(() => {
    if (hasEntered.current) return;
    hasEntered.current = true;
    void enter();
  });
  // Waits until there is an experience. The effect event calls the latest enter without making it
  // a dependency, which would run the effect on every render.
  useEffect(() => {
    if (experience) enterOnce();
  }, [experience]);
}
