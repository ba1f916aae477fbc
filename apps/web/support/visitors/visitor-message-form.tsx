/*
 * Lets someone write to a visitor who is online and not blocked. The draft and the retry key are
 * both filed under the visitor's id, so the text can outlast the form and a repeated attempt can
 * be told from a new message. Sending runs as an action that supplies the busy state and the
 * error, and success passes the conversation's id to the parent.
 */
import { VISITOR_MESSAGE_LENGTH } from '#contracts/support/support-limits.ts';
import type { WebsiteVisitor } from '#contracts/support/website-visitors.ts';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useStays } from '#core/resources/use-stays.ts';
import { hasCode } from '#core/service/api-error.ts';
import { withRetryKey } from '#core/service/retry-keys.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { SupportError } from '#support/parts/support-states.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';

/**
 * Failures which mean that the visitor's state has changed since it was loaded.
 */
const STALE_CODES = ['VISITOR_OFFLINE', 'VISITOR_IN_CONVERSATION'];

interface MessageFormProps {
  visitor: WebsiteVisitor;
  /** The visitor is no longer as shown. */
  onStale(): void;
  onSent(conversationId: string): void;
}

export function VisitorMessageForm({ visitor, onStale, onSent }: MessageFormProps) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const { run, busy, error } = useSupportAction();
  const key = `visitor/${visitor.id}/message`;
  const [text, setText] = useKeptText(key);
  const body = text.trim();
  const isShown = useStays(visitor.online && !visitor.blocked);

  function send(): void {
    // The keyboard shortcut does not go through the button, so its disabled state has to be
    // checked again here.
    if (!body || busy) return;
    const message = (clientId: string) => api.visitors.message(visitor.id, { body, clientId });
    async function deliver() {
      const sent = await withRetryKey(key, body, message).catch((failure: unknown) => {
        // The parent reloads the visitor, but the failure is still thrown on, so that the action
        // reports it and `onDone` does not run.
        if (hasCode(failure, ...STALE_CODES)) onStale();
        throw failure;
      });
      // Also when the panel was closed meanwhile, or it would be sent again.
      setText(undefined);
      return sent;
    }
    void run(deliver, { onDone: ({ conversationId }) => onSent(conversationId) });
  }

  // The error is shown here too, because the reload after a stale failure can replace the form
  // with this note and would otherwise take the explanation away.
  if (!isShown)
    return (
      <>
        <SupportError error={error} />
        <p className="app-note">{s(visitor.blocked ? 'viBlocked' : 'viCannotReach')}</p>
      </>
    );
  return (
    <div className="sup-visitor-message">
      <Field label={s('viWrite')}>
        <TextArea
          data-outlasts-layer
          maxLength={VISITOR_MESSAGE_LENGTH}
          placeholder={s('viWritePlaceholder')}
          value={text}
          onChange={setText}
          onKeyDown={(event) => {
            // Plain Enter stays a line break; only Ctrl or Cmd with Enter sends.
            if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return;
            event.preventDefault();
            send();
          }}
        />
      </Field>
      <SupportError error={error} />
      <PrimaryButton size="sm" disabled={!body || busy} onClick={send}>
        {s('ibSend')}
      </PrimaryButton>
    </div>
  );
}
