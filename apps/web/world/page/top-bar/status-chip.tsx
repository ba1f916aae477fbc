/*
 * Shows a chip in the top bar while a connection is broken, with a panel that explains it and
 * mostly offers a retry. The outer component gathers network, live, meeting and voice state and
 * lets findConnectionProblem pick one problem. That single value then selects the texts, the icon
 * and what a retry does. When it turns null, chip and panel disappear together.
 */
import { MicOff, Unplug, WifiOff } from 'lucide-react';
import { type RefObject, useRef, useState, useSyncExternalStore } from 'react';
import { spatialVoice } from '#communications/media/spatial-voice.ts';
import { openVoiceConsent, voiceStore } from '#communications/media/voice/voice-store.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayHeader } from '#core/kit/overlay/sheet.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { focusOpener, useDismiss } from '#world/page/overlays/use-dismiss.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { useWorldClient, useWorldSession } from '#world/state/world-contexts.ts';
import { type ConnectionProblem, findConnectionProblem } from './connection-problem.ts';

/**
 * Keyed by the values of ConnectionProblem, so a new kind of problem needs an entry here before it
 * can be shown.
 */
const PROBLEMS = {
  offline: { label: 'wsOffline', detail: 'offlineBanner', Icon: WifiOff },
  live: { label: 'liveStatusFailed', detail: 'wsLiveFailedDetail', Icon: Unplug },
  voice: { label: 'voiceErrUnavailable', detail: 'wsVoiceFailedDetail', Icon: MicOff },
} as const;

/** There only while the network, the office's connection or voice is broken. */
export function WorldStatusChip() {
  const { t } = useHudText();
  const { mode } = useWorldSession();
  const isOnline = useSyncExternalStore(watchNetwork, () => navigator.onLine);
  // A demo counts as connected whatever the store says, so it shows no live problem.
  const live = useLiveStore(({ connection }) => (mode === 'demo' ? 'connected' : connection));
  const meeting = communicationsPanelStore(({ connection }) => connection);
  // The selector yields a string or null, so voice changes that leave the problem as it was cause
  // no render.
  const problem = voiceStore((voice) => findConnectionProblem({ isOnline, live, meeting, voice }));
  // The live region stays mounted while it is empty, because screen readers announce changes
  // within a region more reliably than a region that appears with its text.
  return (
    <>
      <span className="vk-visually-hidden" aria-live="polite">
        {problem && t(PROBLEMS[problem].label)}
      </span>
      {problem && <Chip problem={problem} />}
    </>
  );
}

function Chip({ problem }: { problem: ConnectionProblem }) {
  const { t } = useHudText();
  const chip = useRef<HTMLDivElement>(null);
  // This outlives a change of problem: when offline turns into a failed live connection, an open
  // panel stays open with the new text.
  const [isOpen, setIsOpen] = useState(false);
  const { label, Icon } = PROBLEMS[problem];
  return (
    <div ref={chip}>
      <button
        type="button"
        className="velkari-bar-button"
        data-tone="error"
        aria-label={`${t('wsStatusTitle')}: ${t(label)}`}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      >
        <i className="vk-dot" data-tone="error" />
        <Icon />
        <span className="velkari-wide-only">{t(label)}</span>
      </button>
      {isOpen && <Details chip={chip} problem={problem} onClose={() => setIsOpen(false)} />}
    </div>
  );
}

interface DetailsProps {
  chip: RefObject<HTMLElement | null>;
  problem: ConnectionProblem;
  onClose(): void;
}

function Details({ chip, problem, onClose }: DetailsProps) {
  const { t } = useHudText();
  const engine = useWorldClient();
  const { mode } = useWorldSession();
  const { label, detail } = PROBLEMS[problem];
  // The store's error belongs to the live connection, so the panel prints it for that problem
  // alone.
  const reason = useLiveStore(({ error }) => error);
  // The whole chip is passed, its button included, and not just the panel.
  useDismiss(chip, onClose);

  // Focus moves while the panel still stands; closing first would remove the focused element.
  function close() {
    focusOpener(chip.current);
    onClose();
  }

  // The panel closes before the attempt starts. A live problem goes to the engine. Voice is
  // enabled directly for members, while others are asked for consent first. Offline has no retry
  // button and does not get here.
  function retry() {
    close();
    if (problem === 'live') engine.retryLive();
    else if (mode !== 'member') openVoiceConsent();
    // Trying again must not open the microphone of somebody who was muted.
    else void spatialVoice.enable({ publish: true, startMuted: voiceStore.getState().muted });
  }

  return (
    <div className="velkari-status" role="dialog" aria-label={t('wsStatusTitle')}>
      <OverlayHeader title={t('wsStatusTitle')} closeLabel={t('close')} onClose={close} />
      <div className="velkari-status-body">
        <strong>
          <i className="vk-dot" data-tone="error" /> {t(label)}
        </strong>
        <p className="vk-lead">{t(detail)}</p>
        {problem === 'live' && reason && <p className="vk-note">{reason}</p>}
        {problem !== 'offline' && (
          <SecondaryButton onClick={retry}>{t('retryConnection')}</SecondaryButton>
        )}
      </div>
    </div>
  );
}

/**
 * Stands outside the component so that its identity is stable; a function made in each render
 * would have React subscribe anew each time.
 */
function watchNetwork(onChange: () => void): () => void {
  const watching = new AbortController();
  for (const event of ['online', 'offline']) {
    window.addEventListener(event, onChange, { signal: watching.signal });
  }
  // One abort removes both listeners, since they share the signal.
  return () => watching.abort();
}
