/*
 * Runs the field in which a message is written, joining the draft, the mention suggestions and the
 * sending keys. Typing updates the draft first and then lets the suggestions follow the caret; key
 * presses are offered to an open suggestion list before they can edit or send. Pasted files go to
 * the upload, and pasted text is left to the browser. In a thread, file uploads by paste, typing
 * notices and editing the last message are off.
 */
import { type ClipboardEvent, type KeyboardEvent, useId, useLayoutEffect } from 'react';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat-limits.ts';
import { copiedFiles } from '#core/browser/clipboard.ts';
import { isSendingKey } from '#core/browser/is-sending-key.ts';
import { SuggestionList, useSuggestions } from './suggestions.tsx';
import type { Composer, Draft } from './use-composer.ts';

export function ComposerInput({ composer }: { composer: Composer }) {
  const t = useMessengerText();
  const { engine, draft, thread } = composer;
  const listId = useId();
  const suggestions = useSuggestions(composer);
  const isSuggesting = suggestions.people.length > 0;
  const prompt = t(thread ? 'replyPlaceholder' : 'placeholder');
  useGrowing(draft);

  function onKeyDown(event: KeyboardEvent) {
    // While an input method is composing, Enter confirms the characters and must not send the
    // message.
    if (event.nativeEvent.isComposing) return;
    // The list comes first, or a key meant for choosing a person could send the message.
    if (isSuggesting && suggestions.takesKey(event.key)) event.stopPropagation();
    else if (event.key === 'ArrowUp' && !draft.text && !thread) composer.onEditLast?.();
    else if (isSendingKey(event)) void composer.send();
    else return;
    // Reached only by keys that were handled; the others returned above and keep their normal
    // effect.
    event.preventDefault();
  }

  function onPaste(event: ClipboardEvent<HTMLTextAreaElement>) {
    const { clipboardData, currentTarget } = event;
    const files = copiedFiles(clipboardData);
    if (files.length > 0 && !thread) {
      event.preventDefault();
      return composer.upload(files);
    }
    const { selectionStart, selectionEnd } = currentTarget;
    // The selection is replaced by the paste, so it does not count: 100 characters with 20
    // selected keep 80, and pasting 50 makes 130 to hold against the limit.
    const kept = draft.text.length - (selectionEnd - selectionStart);
    // maxLength makes the browser cut the text; this only tells the member about it.
    const isCut = kept + clipboardData.getData('text').length > CHAT_LIMITS.body;
    if (isCut) composer.setAlert(t('textCut', { n: CHAT_LIMITS.body }));
  }

  return (
    <>
      <textarea
        ref={draft.field}
        className="app-chat-input"
        data-outlasts-page
        rows={1}
        maxLength={CHAT_LIMITS.body}
        // What is written decides the direction; an empty field follows the page.
        dir={draft.text ? 'auto' : undefined}
        placeholder={prompt}
        aria-label={prompt}
        aria-controls={isSuggesting ? listId : undefined}
        aria-activedescendant={isSuggesting ? `${listId}-${suggestions.active}` : undefined}
        value={draft.text}
        onChange={({ currentTarget }) => {
          draft.setText(currentTarget.value);
          // Takes the element, since draft.text in this render is still the old text.
          suggestions.follow(currentTarget);
          if (!thread) engine.notifyTyping();
        }}
        onSelect={({ currentTarget }) => isSuggesting && suggestions.follow(currentTarget)}
        onBlur={suggestions.close}
        onKeyDown={onKeyDown}
        onPaste={onPaste}
      />
      {isSuggesting && <SuggestionList id={listId} suggestions={suggestions} />}
    </>
  );
}

/** Only where the style sheet cannot do it: measuring costs a layout on every key. */
function useGrowing({ field, text }: Draft) {
  useLayoutEffect(() => {
    if (!field.current || CSS.supports('field-sizing', 'content')) return;
    // scrollHeight is never below the present height, so without this reset the field would grow
    // but not shrink.
    field.current.style.height = 'auto';
    field.current.style.height = `${field.current.scrollHeight}px`;
  }, [field, text]);
}
