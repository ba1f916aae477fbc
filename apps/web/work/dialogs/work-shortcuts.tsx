/*
 * Lists the keyboard shortcuts in a small dialog that opens on the question mark key. The key
 * listener is registered before the closed state returns null, so it works while nothing is shown.
 */
import { useState } from 'react';
import { usePageKeys } from '#core/browser/use-page-keys.ts';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useWorkText } from '#work/texts/work-texts.ts';
import '#core/kit/overlay/badge.css';

/**
 * `as const` keeps the text keys literal, so that `w` can take each as a known key.
 */
const SHORTCUTS = [
  ['wkShortcutAdd', 'Q'],
  ['wkShortcutSearch', '/'],
  ['wkShortcutView', 'Ctrl B'],
  ['wkUndo', 'Ctrl Z'],
  ['wkShortcutClose', 'Esc'],
  ['wkShortcutHelp', '?'],
] as const;

/** Only the help: each key is handled where it acts. */
export function WorkShortcuts() {
  const { w } = useWorkText();
  const [isOpen, setOpen] = useState(false);
  usePageKeys((event) => {
    // Shift with the slash key also counts, for layouts where that key types another character.
    if (event.key !== '?' && !(event.code === 'Slash' && event.shiftKey)) return;
    event.preventDefault();
    setOpen(true);
  });
  if (!isOpen) return null;
  const items = SHORTCUTS.map(([text, keys]) => ({
    label: w(text),
    value: (
      <kbd className="vk-kbd" dir="ltr">
        {keys}
      </kbd>
    ),
  }));
  return (
    <Dialog
      size="sm"
      title={w('wkShortcuts')}
      closeLabel={w('wkClose')}
      onClose={() => setOpen(false)}
    >
      <KeyValueList items={items} />
    </Dialog>
  );
}
