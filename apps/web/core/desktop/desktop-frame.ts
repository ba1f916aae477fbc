import { createStore } from 'zustand/vanilla';
import type { DesktopBridge } from '#contracts/desktop/bridge.ts';
import {
  type DesktopEvent,
  SCREEN_SHARE_DENIED,
  type ScreenShareRequest,
  type UpdateState,
} from '#contracts/desktop/desktop.ts';
import { logger } from '#core/kit/logger.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { refreshSession } from '#core/session/use-session.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { endInOrder, endOrAsk } from './before-quit.ts';
import { isCurrentAddress, isProductPath, navigateInApp } from './in-app-navigation.ts';
import { meetingConnected, reportPageState } from './page-reports.ts';

const READY_FALLBACK_MS = 800;

export interface FrameState {
  /** "blocked" is final. */
  phase: 'starting' | 'ready' | 'blocked';
  update: UpdateState;
  requiredUpdate: boolean;
  putOffVersion: string | null;
  screenShare: ScreenShareRequest | null;
  isShareDenied: boolean;
  /** A link that arrived during a meeting and waits for the person's word. */
  waitingLink: string | null;
  googleToast: 'waiting' | 'failed' | null;
}

/** The page's side of the desktop application: answers its events and holds what is to be shown. */
export class DesktopFrame {
  readonly bridge: DesktopBridge;
  readonly store = createStore<FrameState>(() => ({
    phase: 'starting',
    update: { status: 'idle' },
    requiredUpdate: false,
    putOffVersion: null,
    screenShare: null,
    isShareDenied: false,
    waitingLink: null,
    googleToast: null,
  }));
  #hasReportedReady = false;
  /** Navigation waits for it: a route must not meet a session store that is out of date. */
  #sessionLoad: Promise<unknown> = Promise.resolve();

  constructor(bridge: DesktopBridge) {
    this.bridge = bridge;
  }

  /** Gives the function that stops it. */
  start(): () => void {
    const stopListening = this.bridge.on((event) => this.#receive(event));
    const stopReporting = reportPageState(this.bridge);
    const fallback = setTimeout(() => void this.#reportReady(), READY_FALLBACK_MS);
    this.bridge.update.state().then(
      (state) => {
        // An event that overtook this answer is the newer of the two.
        if (this.store.getState().update.status === 'idle') this.#takeUpdate(state);
      },
      (failure: unknown) => logger.warn('The update state is unknown', failure),
    );
    return () => {
      stopListening();
      stopReporting();
      clearTimeout(fallback);
    };
  }

  #receive(event: DesktopEvent): void {
    const set = this.store.setState;
    switch (event.type) {
      case 'update':
        this.#takeUpdate(event.state);
        break;
      case 'update-required':
        set({ requiredUpdate: true, phase: 'blocked' });
        break;
      case 'navigate':
        void this.#follow(event.path);
        break;
      case 'screen-share-request':
        set(
          event.requestId === SCREEN_SHARE_DENIED
            ? { isShareDenied: true }
            : { screenShare: event },
        );
        break;
      case 'quit-requested':
        this.#quit(event.inMeeting && meetingConnected());
        break;
      case 'google-sign-in':
        set({
          googleToast:
            event.status === 'waiting' || event.status === 'failed' ? event.status : null,
        });
        if (event.status === 'done') this.#sessionLoad = refreshSession();
        break;
      case 'session':
        if (event.state.signedIn) break;
        // The icon's badge would go on counting the last person's messages.
        communicationsPanelStore.setState({ chatUnread: 0 });
        void leaveProductPages();
        break;
    }
  }

  #quit(losesMeeting: boolean): void {
    // Nobody can go back to what the start screen has replaced.
    if (showsStartScreen(this.store.getState())) void endInOrder(this.bridge.confirmQuit);
    else if (endOrAsk(this.bridge.confirmQuit, { losesMeeting })) this.bridge.holdQuit();
  }

  #takeUpdate(update: UpdateState): void {
    const isMandatory = 'mandatory' in update && update.mandatory;
    this.store.setState(isMandatory ? { update, requiredUpdate: true } : { update });
    const isUndecided = update.status === 'idle' || update.status === 'checking';
    if (!isMandatory && !isUndecided) void this.#reportReady();
  }

  /** The router is not mounted before this, so it starts at the route that is handed over. */
  async #reportReady(): Promise<void> {
    if (this.#hasReportedReady) return;
    this.#hasReportedReady = true;
    try {
      const { path } = await this.bridge.ready();
      // The window opens at the root. Anywhere else the page was sent on purpose, as to another
      // company, and the last office would undo that.
      if (path && isCurrentAddress('/')) history.replaceState(null, '', path);
    } catch (failure) {
      logger.warn('No route was handed over', failure);
    }
    if (this.store.getState().phase === 'starting') this.store.setState({ phase: 'ready' });
  }

  async #follow(path: string): Promise<void> {
    await this.#sessionLoad;
    const leavesMeeting = meetingConnected() && path !== location.pathname;
    if (leavesMeeting) this.store.setState({ waitingLink: path });
    else navigateInApp(path);
  }
}

export function showsStartScreen({ phase, requiredUpdate, update }: FrameState): boolean {
  const awaitsUpdate = requiredUpdate && update.status !== 'none' && update.status !== 'disabled';
  return phase !== 'ready' || awaitsUpdate;
}

/** The sign-in page would send a store that still holds the user straight back. */
async function leaveProductPages(): Promise<void> {
  const isStillSignedIn = useSessionStore.getState().status === 'ready' && (await refreshSession());
  if (!isStillSignedIn && isProductPath(location.pathname)) navigateInApp('/sign-in');
}
