import { ArrowLeft, X } from 'lucide-react';
import type { ReactNode } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { describeCommunicationsError } from '#communications/notices/notices.ts';
import type { Language } from '#contracts/language.ts';
import { describeApiError } from '#core/errors/errors.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useMessengerText } from './messenger-texts.ts';
import './pane.css';

interface PaneHeadProps {
  title: string;
  /** The line below the title. */
  note?: ReactNode;
  avatar?: ReactNode;
  onBack?(): void;
  onClose?(): void;
  /** Buttons. */
  children?: ReactNode;
}

/** Every view of the messenger begins with one, in the dock and on the page. */
export function PaneHead({ title, note, avatar, onBack, onClose, children }: PaneHeadProps) {
  const t = useMessengerText();
  return (
    <div className="app-chat-head">
      {onBack && (
        <IconButton
          className="app-chat-back"
          label={t('back')}
          icon={<ArrowLeft className="vk-mirror" />}
          onClick={() => onBack()}
        />
      )}
      {avatar}
      <div className="app-chat-head-text">
        <h2>
          <bdi>{title}</bdi>
        </h2>
        {note}
      </div>
      {children}
      {onClose && <IconButton label={t('close')} icon={<X />} onClick={() => onClose()} />}
    </div>
  );
}

export function ErrorLine({ engine }: { engine: ChatEngine }) {
  const t = useMessengerText();
  const language = useLanguage();
  if (!engine.error) return null;
  return (
    <div className="app-chat-notice" data-tone="danger" role="alert">
      <span>{sentenceFor(engine.error, language) || t('somethingWrong')}</span>
      <IconButton size="sm" label={t('dismiss')} icon={<X />} onClick={engine.dismissError} />
    </div>
  );
}

/** Calls are refused with codes that only the notices of this area can word. */
function sentenceFor(error: Error, language: Language): string {
  const { message, reference } = describeApiError(error, language);
  if (reference === undefined) return message;
  const notice = describeCommunicationsError(error, 'member', language);
  return notice.code === 'UNKNOWN' ? message : notice.text;
}

/** In the place of a list's rows. */
export function PaneNote({ children }: { children: ReactNode }) {
  return (
    <p className="app-chat-pane-note" role="status">
      {children}
    </p>
  );
}

/** A name over a quieter line, each cut off where the row ends. */
export function TwoLines({ name, note }: { name: string; note?: string | null }) {
  return (
    <span className="app-chat-two-lines">
      <b>
        <bdi>{name}</bdi>
      </b>
      {note && (
        <small>
          <bdi>{note}</bdi>
        </small>
      )}
    </span>
  );
}
