/*
 * Lists the scheduled messages and, below them, the saved ones, each from a lookup of its own. A
 * scheduled message can be cancelled once a question is confirmed, and the action for it is given
 * a reload of both lists. A saved message is a button that hands its place to onJump.
 */
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { conversationTitle } from '#communications/messenger/conversation-rules.ts';
import { useLookup } from '#communications/messenger/lookups.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { PaneHead, PaneNote } from '#communications/messenger/pane.tsx';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SkeletonLines } from '#core/kit/page/states.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { richTextToPlain } from '#rules/communications/rich-text/parse-rich-text.ts';
import { formatDateTime } from '#rules/texts/formats.ts';

interface SavedMessagesPanelProps {
  engine: ChatEngine;
  onClose(): void;
  /**
   * Takes both ids, because a saved message may lie in a conversation other than the open one.
   */
  onJump(conversationId: string, messageId: string): void;
}

export function SavedMessagesPanel({ engine, onClose, onJump }: SavedMessagesPanelProps) {
  const t = useMessengerText();
  const language = useLanguage();
  // Without items yet, the saved list shows a skeleton, and with none in it a note. The scheduled
  // list shows nothing in both cases, not even its heading.
  const saved = useLookup(engine.saved, []);
  const scheduled = useLookup(engine.scheduled, []);
  // One action serves all scheduled entries: while one is being cancelled, busy disables the
  // buttons of all of them, and an error appears once below the list.
  const cancelling = useAction({
    reload() {
      saved.reload();
      scheduled.reload();
    },
  });

  const { ask, dialog } = useConfirm();
  // The button only opens the question. The cancelling itself is the second argument, for ask to
  // run on confirmation, and dialog has to be drawn below for the question to appear.
  const askToCancel = (id: string) =>
    ask(
      {
        title: t('cancelSend'),
        lead: t('cancelSendLead'),
        confirm: t('cancelSend'),
        cancel: t('keepScheduled'),
        danger: true,
      },
      () => void cancelling.run(() => engine.cancelScheduled(id)),
    );

  // Gives the title as the engine's list has it now, or undefined if the conversation is not in
  // there. A saved entry then falls back to the conversationName that came with it.
  function titleOf(conversationId: string): string | undefined {
    const conversation = engine.conversations.find(({ id }) => id === conversationId);
    return conversation && conversationTitle(conversation, t);
  }

  // Saved bodies are rich text and are shown as plain text; where nothing remains, the word for an
  // attachment takes their place.
  return (
    <section className="app-chat-pane" aria-label={t('savedTitle')}>
      <PaneHead title={t('savedTitle')} onClose={onClose} />
      <div className="app-chat-scroll">
        {!!scheduled.items?.length && <h3 className="app-chat-heading">{t('scheduledTitle')}</h3>}
        {scheduled.items?.map(({ id, conversationId, sendAt, body }) => (
          <div key={id} className="app-chat-entry">
            <b>
              <bdi>{titleOf(conversationId)}</bdi>
            </b>
            <small>{formatDateTime(sendAt, language)}</small>
            <span dir="auto">{body}</span>
            <SecondaryButton size="sm" disabled={cancelling.busy} onClick={() => askToCancel(id)}>
              {t('cancelSend')}
            </SecondaryButton>
          </div>
        ))}
        <InlineError error={cancelling.error} />
        {dialog}

        <h3 className="app-chat-heading">{t('savedMessages')}</h3>
        {!saved.items && <SkeletonLines rows={3} />}
        {saved.items?.length === 0 && <PaneNote>{t('nothingSaved')}</PaneNote>}
        {saved.items?.map(
          ({ conversationId, messageId, conversationName, name, body, remindAt }) => (
            <button
              key={messageId}
              type="button"
              className="app-chat-entry"
              onClick={() => onJump(conversationId, messageId)}
            >
              <b>
                <bdi>{titleOf(conversationId) ?? conversationName}</bdi>
              </b>
              {remindAt && <small>⏰ {formatDateTime(remindAt, language)}</small>}
              <bdi className="app-note">{name}</bdi>
              <span dir="auto">{richTextToPlain(body) || t('attachment')}</span>
            </button>
          ),
        )}
      </div>
    </section>
  );
}
