import { ArrowLeft } from 'lucide-react';
import { Badge } from '#core/kit/overlay/badge.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { type ConnectionState, useLiveStore } from '#core/live/live-store.ts';
import type { WorldExit } from '#world/page/world-entry.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import '#core/kit/overlay/glass.css';
import './exit-bar.css';

const MARKS: Record<ConnectionState, string> = {
  connected: 'online',
  connecting: 'away',
  reconnecting: 'away',
  offline: 'offline',
  failed: 'busy',
};

/** The way out for guests and the demo. Members leave through the top bar. */
export function ExitBar({ exit, isLive }: { exit: WorldExit; isLive: boolean }) {
  const connection = useLiveStore((live) => live.connection);
  const isBuilding = worldUiStore(({ builder }) => builder);
  // The builder's library stands in this place, and has its own way back.
  if (isBuilding) return null;
  return (
    <nav className="vk-glass velkari-exit" aria-label={exit.label}>
      {exit.badge && <Badge accent>{exit.badge}</Badge>}
      <Button icon={<ArrowLeft className="vk-mirror" />} onClick={() => exit.onExit()}>
        {exit.label}
      </Button>
      {isLive && <i className="vk-dot" data-state={connection} data-status={MARKS[connection]} />}
    </nav>
  );
}
