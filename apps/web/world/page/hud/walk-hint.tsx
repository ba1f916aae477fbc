/*
 * Shows the walking hint once per device, keeping a mark in device storage.
 */
import { Footprints } from 'lucide-react';
import { useEffect, useState } from 'react';
import { deviceStorage } from '#core/browser/web-storage.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';

const SEEN_KEY = 'velkari:walk-hint';

/** How to walk, for somebody who enters an office for the first time on this device. */
export function WalkHint() {
  const isArriving = worldUiStore(({ loading, tutorial }) => loading === 100 && tutorial);
  return isArriving && <FirstVisitHint />;
}

/**
 * Kept apart from WalkHint so that it mounts, and writes the mark, only once loading has reached
 * 100 with the tutorial flag set.
 */
function FirstVisitHint() {
  const { t } = useWorldText();
  // Read once, before the effect writes the mark. A fresh read on each render would make the hint
  // vanish at the next one.
  const [isFirstVisit] = useState(() => deviceStorage.getItem(SEEN_KEY) === null);
  useEffect(() => {
    deviceStorage.setItem(SEEN_KEY, 'seen');
  }, []);
  return (
    isFirstVisit && (
      <p className="vk-glass velkari-pill velkari-walk-hint">
        <Footprints />
        {t('tutorial')}
      </p>
    )
  );
}
