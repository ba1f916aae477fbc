/*
 * Draws the button that opens and closes the messenger dock and moves the keyboard focus between
 * the two. The dock is a separate element, found by its id when focus has to go into it.
 */
import { MessageCircle, X } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { useWritesByTouch } from '#core/browser/use-writes-by-touch.ts';
import type { MessengerDockContext } from '#core/messenger/dock-context.ts';
import { shownCount } from '#rules/texts/formats.ts';
import './dock-launcher.css';

interface DockLauncherProps {
  messenger: MessengerDockContext;
  placement: 'dashboard' | 'world';
  /** The id of the dock's element. */
  controls: string;
}

export function DockLauncher({ messenger, placement, controls }: DockLauncherProps) {
  const t = useMessengerText();
  const { engine, dock, openDock, closeDock } = messenger;
  const launcher = useRef<HTMLButtonElement>(null);
  // The dock's state at the last run of the effect, kept in a ref because changing it must not
  // cause a render.
  const wasOpen = useRef(dock.open);
  // Hides the closed launcher from those who write by touch; an open dock keeps its button.
  const isInTheWay = useWritesByTouch() && !dock.open;
  // Changes with the view, the conversation or the thread, so the effect runs again while the dock
  // stays open.
  const shown = `${dock.view} ${engine.selectedId} ${engine.threadRoot?.id}`;

  // The focus goes into the dock, stays there when one view replaces another, and comes back.
  useEffect(() => {
    // The browser falls back to the body when the focused element is removed, as happens when a
    // view is replaced.
    const isLost = document.activeElement === document.body;
    const element = document.getElementById(controls);
    if (!dock.open) {
      // Needs a dock that was open before, so the first render takes no focus, and a lost focus,
      // so a field the user has moved to keeps it.
      if (wasOpen.current && isLost) launcher.current?.focus();
    } else if (wasOpen.current ? isLost : !element?.contains(document.activeElement)) {
      element?.querySelector<HTMLElement>('input, textarea, button')?.focus();
    }
    // Has to come last, as the branches above compare with the previous state.
    wasOpen.current = dock.open;
  }, [dock.open, shown, controls]);

  const { unread } = engine;
  const label = unread > 0 ? t('launcherUnread', { n: unread }) : t('launcher');
  return (
    <button
      ref={launcher}
      type="button"
      className="app-chat-launcher"
      hidden={isInTheWay}
      data-placement={placement}
      data-tip={label}
      aria-label={label}
      aria-expanded={dock.open}
      aria-controls={dock.open ? controls : undefined}
      onClick={() => (dock.open ? closeDock() : openDock())}
    >
      {dock.open ? <X /> : <MessageCircle />}
      {!dock.open && unread > 0 && (
        <span className="app-chat-launcher-badge" dir="ltr" aria-hidden>
          {shownCount(unread)}
        </span>
      )}
    </button>
  );
}
