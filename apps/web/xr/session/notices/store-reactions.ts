// What happens in the office while the wearer cannot see the flat screen.
import { withReaderTitle } from '#communications/meetings/reader-title.ts';
import { poll } from '#core/async/poll.ts';
import { logger } from '#core/kit/logger.ts';
import { type LiveState, useLiveStore } from '#core/live/live-store.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { productApi } from '#core/service/product-api.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { type WorldModal, worldUiStore } from '#world/state/world-ui-store.ts';
import { xrStore } from '#world/state/xr-store.ts';
import { countUnread } from '#xr/apps/messages/unread-count.ts';
import type { PanelActions, PanelContext } from '#xr/panels/panel-context.ts';
import type { XrPreferences } from '#xr/rules/xr-preferences.ts';
import { xrData } from '#xr/xr-data.ts';
import { MeetingWatch } from './meeting-watch.ts';

interface Parts {
  lifetime: Lifetime;
  context: Pick<PanelContext, 'org' | 'me' | 't' | 'invalidate'> & {
    actions: Pick<PanelActions, 'openPanel'>;
  };
  notify(text: string): void;
  /** On both hands. */
  pulse(intensity: number, durationMs: number): void;
  /**
   * Meetings are not looked up until this is true.
   */
  isRevealed(): boolean;
  languageChanged(): void;
  /** Each with its new value. */
  changed: {
    [Field in 'quality' | 'refreshRate' | 'audio']: (value: XrPreferences[Field]) => void;
  };
  viewChanged(): void;
}

const LOOK_EVERY_MS = 20_000;

/**
 * Subscribes to four stores and starts two polls. What each returns goes to the lifetime, so that
 * ending it stops them all.
 */
export function watchStores(parts: Parts): void {
  const { lifetime, notify, languageChanged } = parts;
  lifetime.onEnd(
    usePreferences.subscribe(({ language }, before) => {
      if (language !== before.language) languageChanged();
    }),
  );
  lifetime.onEnd(
    xrStore.subscribe(({ preferences, notice }, before) => {
      if (preferences !== before.preferences) {
        followPreferences(preferences, before.preferences, parts);
      }
      // Compared as an object, so a new notice with the same words is told again.
      if (notice && notice !== before.notice) notify(notice.text);
    }),
  );
  lifetime.onEnd(
    worldUiStore.subscribe(({ toast, modal }, before) => {
      // A string is compared by its words: the same toast set again, without being cleared
      // between, is told once.
      if (toast && toast !== before.toast) notify(toast);
      // Clearing it comes back here, with nothing left to do.
      if (modal) openInstead(modal, parts);
    }),
  );
  lifetime.onEnd(useLiveStore.subscribe((now, before) => announceCallers(now, before, parts)));

  // One watch for all looks, because it remembers what was announced. A new one each time would
  // take every look for the first and tell nothing.
  const watch = new MeetingWatch();
  lifetime.onEnd(
    poll((signal) => void lookForMeetings(watch, signal, parts), { everyMs: LOOK_EVERY_MS }),
  );
  lifetime.onEnd(poll((signal) => void lookForMessages(signal, parts), { everyMs: LOOK_EVERY_MS }));
}

/**
 * The caller knows only that the preferences object is another one, so each field is compared here
 * before its callback runs.
 */
function followPreferences(now: XrPreferences, before: XrPreferences, parts: Parts): void {
  const { changed, viewChanged, context } = parts;
  if (now.quality !== before.quality) changed.quality(now.quality);
  if (now.refreshRate !== before.refreshRate) changed.refreshRate(now.refreshRate);
  if (now.audio !== before.audio) changed.audio(now.audio);
  if (now.comfort.view !== before.comfort.view) viewChanged();
  // Runs for every change, also of a preference that has no callback above.
  context.invalidate();
}

/** The flat office asks for a dialog that the wearer could not see. */
function openInstead(modal: WorldModal, { context, notify }: Parts): void {
  // Left set, the modal would open its counterpart again at every later change of this store, such
  // as a new toast.
  worldUiStore.getState().setModal(null);
  if (modal === 'profile') context.actions.openPanel('people');
  else if (modal === 'settings') context.actions.openPanel('settings');
  else if (modal === 'screen') {
    // The first peer with a screen is shown. There may be none left by the time the dialog is
    // asked for, hence the message below.
    const peer = communicationsPanelStore.getState().peers.find(({ screen }) => screen);
    if (peer) context.actions.openPanel('screen', { identity: peer.identity, name: peer.name });
    else notify(context.t('screenEnded'));
  } else notify(context.t('notInVr'));
}

/**
 * Newcomers are those whose id was missing from the state before: with k1 known and k1 and k2
 * present, k2 is told. At most one is told for each change, and a guest goes before a knock.
 */
function announceCallers(now: LiveState, before: LiveState, { context, notify, pulse }: Parts) {
  const knewGuest = new Set(before.guestRequests.map(({ visitId }) => visitId));
  const knewKnock = new Set(before.knocks.map(({ knockId }) => knockId));
  const guest = now.guestRequests.find(({ visitId }) => !knewGuest.has(visitId));
  const caller = guest ?? now.knocks.find(({ knockId }) => !knewKnock.has(knockId));
  if (!caller) return;
  const what = context.t(guest ? 'guestWaiting' : 'knockAt');
  // For a guest called Anna, in English: "Anna · Visitor at the door — People".
  notify(`${caller.name} · ${what} — ${context.t('people')}`);
  pulse(0.6, 80);
}

/**
 * One look, from the request to the notices. A failure is logged and goes no further, since the
 * poll does not wait for this promise.
 */
async function lookForMeetings(
  watch: MeetingWatch,
  signal: AbortSignal,
  { context, isRevealed, notify, pulse }: Parts,
): Promise<void> {
  const { org, me } = context;
  // Returning before the watch is asked keeps its silent first look for the moment the office is
  // revealed. What began earlier is then not told as news.
  if (!org || !me || !isRevealed()) return;
  try {
    const meetings = (await productApi.meetings(org).list({ current: true })).map(withReaderTitle);
    // Once the signal is aborted, the answer is dropped before the watch can mark its meetings as
    // announced.
    if (signal.aborted) return;
    for (const { kind, title } of watch.look(meetings, me.userId)) {
      const isCall = kind === 'ringing';
      notify(
        isCall ? `${title} ${context.t('callingYou')}` : `${context.t('meetingStarted')}: ${title}`,
      );
      // Stronger and longer than the pulse for somebody at the door, which is 0.6 for 80 ms.
      pulse(0.7, 120);
    }
  } catch (failure) {
    // The next look is not far.
    logger.debug('The meetings could not be looked up', failure);
  }
}

/**
 * Tells the wearer nothing itself: the conversations are fetched for countUnread alone.
 */
async function lookForMessages(signal: AbortSignal, { context: { org } }: Parts): Promise<void> {
  if (!org || communicationsPanelStore.getState().hasDock) return;
  // A failure becomes null, which skips the count until the next look and leaves no rejected
  // promise behind.
  const conversations = await xrData.conversations(org).catch(() => null);
  if (conversations && !signal.aborted) countUnread(conversations);
}
