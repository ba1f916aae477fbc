/*
 * Shows the conversation about one template and lets the user ask, apply or reject. Messages, busy
 * flag and error all come from a single useConversation call, so the log, the proposals and the
 * request form share them. A new message makes the log scroll, and an outcome on a message
 * replaces its proposal controls with a short note. Read-only use and code mode both block asking
 * and applying, but each has its own note.
 */
import { useEffect, useRef } from 'react';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useDesignerApi } from './designer-api.ts';
import { useDesignerText } from './designer-texts.ts';
import { ProposalView } from './proposal-view.tsx';
import { RequestForm } from './request-form.tsx';
import { type DesignerMessage, useConversation } from './use-conversation.ts';

interface AiDesignerChatProps {
  templateId: string;
  readOnly: boolean;
}

export function AiDesignerChat({ templateId, readOnly }: AiDesignerChatProps) {
  const { t } = useDesignerText();
  const conversation = useConversation(templateId);
  const { messages, busy, error } = conversation;
  // Keyed on the number of messages: marking one as applied or adding its picture keeps the count,
  // so the log does not jump.
  const log = useScrolledToEnd(messages.length);
  // There the design rests, and what the code says would take the place of any change to it.
  const isInCode = mailBuilderStore(({ meta }) => meta.mode === 'code');
  return (
    <>
      <p className="app-note">{t('lndLead')}</p>
      <ImageNote />
      <div ref={log} className="mail-designer-log" role="log" aria-label={t('lndTitle')}>
        {messages.length === 0 && <p className="app-note">{t('lndHistoryEmpty')}</p>}
        {messages.map((message) => (
          <article key={message.id} data-role={message.role}>
            <span className="app-eyebrow">
              {t(message.role === 'user' ? 'lndYou' : 'lndAilune')}
            </span>
            <p dir="auto">{message.text}</p>
            <Outcome message={message} />
            {message.role === 'ailune' && !message.outcome && (
              <ProposalView
                message={message}
                busy={busy}
                readOnly={readOnly || isInCode}
                onApply={(id) => void conversation.apply(message, id)}
                onReject={(id) => void conversation.reject(message, id)}
              />
            )}
          </article>
        ))}
      </div>
      <InlineError error={error} />
      {readOnly && <p className="app-note">{t('lndReadOnly')}</p>}
      {!readOnly && isInCode && <p className="app-note">{t('lndInCode')}</p>}
      <RequestForm
        templateId={templateId}
        busy={busy}
        readOnly={readOnly || isInCode}
        onAsk={conversation.ask}
      />
    </>
  );
}

function Outcome({ message }: { message: DesignerMessage }) {
  const { t } = useDesignerText();
  // The chat makes the same test before it shows ProposalView, so a message has either open
  // controls or this note.
  if (message.role === 'user' || !message.outcome) return null;
  return (
    <p className="app-note">{t(message.outcome === 'applied' ? 'lndApplied' : 'lndRejected')}</p>
  );
}

function ImageNote() {
  const { t, language } = useDesignerText();
  const api = useDesignerApi();
  // Asked again when the organization changes, because api is memoised per organization, and when
  // the language changes.
  const { data } = useResource(() => api.capabilities({ lang: language }), [api, language]);
  // Without data the note is left out; no error is shown in its place.
  if (!data) return null;
  const { available, reason } = data.images;
  return (
    <p className="app-note">
      {available ? t('lndImagesAvailable') : t('lndImagesUnavailable', { reason })}
    </p>
  );
}

function useScrolledToEnd(count: number) {
  const log = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // The last child is the newest article, as the line for an empty history exists only at count
    // 0. 'nearest' scrolls no further than is needed to bring it into view.
    if (count > 0) log.current?.lastElementChild?.scrollIntoView({ block: 'nearest' });
  }, [count]);
  return log;
}
