/*
 * Shows which keys do what. The same rows also supply the search words of the controls section, so
 * a row added here can be found by search as well.
 */
import { Kbd } from '#core/kit/overlay/badge.tsx';
import { useWorldSession } from '#world/state/world-contexts.ts';
import { useWorldText, type WorldTextKey } from '#world/vocabulary/world-texts.ts';
import './sections.css';

/**
 * Keys are either written out, the same in every language, or given as a text key to be
 * translated.
 */
type HelpRow = { label: WorldTextKey } & ({ keys: string } | { keysText: WorldTextKey });

/** Only tells of the keys: most act in `engine/shortcuts.ts`. */
const KEYBOARD_HELP: readonly HelpRow[] = [
  { keys: 'W A S D / ↑ ↓ ← →', label: 'moveHelp' },
  { keys: 'Shift', label: 'runHelp' },
  { keysText: 'keysMouseDrag', label: 'lookHelp' },
  { keysText: 'keysWheel', label: 'zoomHelp' },
  { keys: 'V', label: 'viewHelp' },
  { keys: 'E', label: 'interactHelp' },
  { keys: 'M', label: 'mapHelp' },
  { keys: 'Ctrl / ⌘ + K', label: 'searchHelp' },
  { keys: 'Esc', label: 'menuHelp' },
  { keys: 'Ctrl + Z', label: 'undoArranging' },
  { keys: 'Ctrl + Shift + Z', label: 'redoArranging' },
  { keys: 'F3', label: 'debugHelp' },
];

/**
 * Drops the last row, so the diagnostics key has to stay at the end. Guests see 11 of the 12 rows,
 * and a call without arguments gives those 11 too.
 */
export function keyboardHelp({ withDiagnostics = false } = {}): readonly HelpRow[] {
  return withDiagnostics ? KEYBOARD_HELP : KEYBOARD_HELP.slice(0, -1);
}

export function ControlsSection() {
  const { t } = useWorldText();
  const withDiagnostics = useWorldSession().mode !== 'guest';
  return (
    <ul className="velkari-settings-list">
      {keyboardHelp({ withDiagnostics }).map((row) => (
        <li key={row.label}>
          <span>{t(row.label)}</span>
          <Kbd>{'keys' in row ? row.keys : t(row.keysText)}</Kbd>
        </li>
      ))}
    </ul>
  );
}
