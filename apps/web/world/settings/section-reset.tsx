/*
 * Sets a section's preferences back to their defaults and offers to undo that. The undo lasts as
 * long as the component stays mounted.
 */
import { RotateCcw, Undo2 } from 'lucide-react';
import { useState } from 'react';
import { Button } from '#core/kit/overlay/buttons.tsx';
import {
  DEFAULT_PREFERENCES,
  type Preferences,
  usePreferences,
} from '#core/preferences/preferences.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';

export function SectionReset({ fields }: { fields: readonly (keyof Preferences)[] }) {
  const { t } = useWorldText();
  const engine = useWorldClient();
  // Null until a reset; then the preferences as they were just before it, which turns the button
  // into "undo".
  const [before, setBefore] = useState<Preferences | null>(null);

  function takeOver(source: Preferences) {
    // Copies just this section's fields, so changes made elsewhere since the reset survive an
    // undo.
    usePreferences.setState(Object.fromEntries(fields.map((field) => [field, source[field]])));
    if (fields.includes('camera')) engine.changeCamera(source.camera);
  }

  // One button for both, so that the focus stays on it.
  function restoreOrUndo() {
    setBefore(before ? null : usePreferences.getState());
    // `before` is still this render's value here, although its state has just been set.
    takeOver(before ?? DEFAULT_PREFERENCES);
  }

  return (
    <div className="velkari-settings-foot">
      <p className="vk-note" role="status">
        {before && t('settingsResetDone')}
      </p>
      <Button size="sm" icon={before ? <Undo2 /> : <RotateCcw />} onClick={restoreOrUndo}>
        {t(before ? 'undo' : 'settingsResetSection')}
      </Button>
    </div>
  );
}
