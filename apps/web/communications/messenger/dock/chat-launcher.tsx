/*
 * Draws the round button that opens and closes the chat, with an unread badge. It holds no state:
 * the parent supplies the count and the label and handles the toggle.
 */
import { MessageCircle, X } from 'lucide-react';
import type { Ref } from 'react';
import './chat-launcher.css';

interface ChatLauncherProps {
  open: boolean;
  unread: number;
  /** Carries the count for screen readers. */
  label: string;
  /** The id of the panel that it opens. */
  controls: string;
  placement: string;
  onToggle(): void;
  ref?: Ref<HTMLButtonElement>;
}

export function ChatLauncher(props: ChatLauncherProps) {
  const { open, unread, label, controls, placement, onToggle, ref } = props;
  // The badge shows 99 as it is and 100 as '99+', and is absent at zero or while open.
  // aria-controls is set only while open.
  return (
    <button
      ref={ref}
      type="button"
      className="app-chat-launcher"
      data-placement={placement}
      data-tip={label}
      aria-label={label}
      aria-expanded={open}
      aria-controls={open ? controls : undefined}
      onClick={() => onToggle()}
    >
      {open ? <X /> : <MessageCircle />}
      {!open && unread > 0 && (
        <span className="app-chat-launcher-badge" dir="ltr" aria-hidden>
          {unread > 99 ? '99+' : unread}
        </span>
      )}
    </button>
  );
}
