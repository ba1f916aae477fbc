/*
 * Offers the actions on one message: reacting, replying and a menu with the rest. A single state
 * says whether the quick reactions, the full picker or neither is open, so the two never show
 * together. Either way a chosen emoji runs through the same function, which closes the popup and
 * hands the reaction to the engine. The row's element comes from the parent and serves as the
 * bounds of the popups and for telling where the focus is.
 */
import { Ellipsis, Plus, Reply, SmilePlus } from 'lucide-react';
import { type RefObject, useRef, useState } from 'react';
import { ChatPop } from '#communications/messenger/chat-pop.tsx';
import { EmojiPicker } from '#communications/messenger/emoji/emoji-picker.tsx';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import type { ChatMessage } from '#contracts/communications/chat.ts';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { usePressOutside } from '#core/kit/layers/use-press-outside.ts';
import { PopupMenu } from '#core/kit/menus/menu.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { moveTabFocus } from '#core/kit/overlay/tabs.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { messageMenu } from './message-menu.tsx';
import { spokenMessage } from './message-rules.ts';
import type { MessageProps } from './row-context.ts';
import './message-actions.css';

/**
 * Compared by string with the reactions given, so each must be spelt exactly as the picker's
 * catalogue spells it, ❤️ with its variation selector.
 */
const QUICK_REACTIONS = ['👍', '❤️', '😂', '😮', '😢', '🙏'];

type ElementRef = RefObject<HTMLElement | null>;

export function MessageActions({ message, context, row }: MessageProps & { row: ElementRef }) {
  const t = useMessengerText();
  const language = useLanguage();
  const reactButton = useRef<HTMLButtonElement>(null);
  const [shown, setShown] = useState<'bar' | 'picker' | null>(null);
  // It also settles where Tab enters the toolbar, as one button alone should be a tab stop: the
  // react button if there is one, else reply, else the menu. The others get -1 and are reached by
  // moveTabFocus.
  const { isReadOnly } = context.engine;

  function close() {
    // Or the focus would vanish with what holds it.
    if (row.current?.contains(document.activeElement)) {
      // Has to happen before the state changes, while the popup still holds the focus. If the
      // focus is already outside the row it is left there.
      reactButton.current?.focus({ preventScroll: true });
    }
    setShown(null);
  }

  // Closes at once and does not wait for the engine's answer.
  function react(emoji: string) {
    close();
    void context.engine.react(message, emoji);
  }

  return (
    <div className="app-chat-actions-place">
      <div
        className="app-chat-actions"
        role="toolbar"
        aria-label={`${t('messageActions')} · ${spokenMessage(message)}`}
        onKeyDown={moveTabFocus}
      >
        {!isReadOnly && (
          <IconButton
            ref={reactButton}
            size="sm"
            label={t('react')}
            icon={<SmilePlus />}
            aria-expanded={shown !== null}
            onClick={() => setShown(shown === 'bar' ? null : 'bar')}
          />
        )}
        {context.onReply && (
          <IconButton
            size="sm"
            label={t('reply')}
            icon={<Reply />}
            tabIndex={isReadOnly ? 0 : -1}
            onClick={() => context.onReply?.(message)}
          />
        )}
        <MoreMenu
          message={message}
          context={context}
          tabIndex={isReadOnly && !context.onReply ? 0 : -1}
        />
      </div>
      {shown === 'bar' && (
        <ChatPop
          anchor={reactButton}
          within={row}
          className="app-chat-reactbar"
          role="group"
          aria-label={t('react')}
        >
          <QuickReactions
            message={message}
            row={row}
            onPick={react}
            onMore={() => setShown('picker')}
            onClose={close}
          />
        </ChatPop>
      )}
      {shown === 'picker' && (
        <ChatPop anchor={reactButton} within={row}>
          <EmojiPicker language={language} onPick={react} onClose={close} />
        </ChatPop>
      )}
    </div>
  );
}

function MoreMenu({ message, context, tabIndex }: MessageProps & { tabIndex: number }) {
  const t = useMessengerText();
  // What may still be edited or deleted is judged at each opening.
  const [openedAt, setOpenedAt] = useState(Date.now);
  return (
    <PopupMenu
      label={t('messageActions')}
      items={messageMenu({ message, context }, t, openedAt)}
      trigger={({ open: _open, toggle, ...aria }) => (
        <IconButton
          {...aria}
          size="sm"
          label={t('more')}
          icon={<Ellipsis />}
          tabIndex={tabIndex}
          onClick={() => {
            // Set before toggling, so that the menu opens with rights judged now. A message that
            // was still editable when the row was drawn may have passed its limit since.
            setOpenedAt(Date.now());
            toggle();
          }}
        />
      )}
    />
  );
}

interface QuickReactionsProps {
  message: ChatMessage;
  row: ElementRef;
  onPick(emoji: string): void;
  onMore(): void;
  onClose(): void;
}

function QuickReactions({ message, row, onPick, onMore, onClose }: QuickReactionsProps) {
  const t = useMessengerText();
  useEscape(onClose, 'menu');
  // The bounds are the whole row, not just the bar, so a press elsewhere on the same message
  // leaves the bar open.
  usePressOutside(row, onClose);
  return (
    <>
      {QUICK_REACTIONS.map((emoji) => (
        <button
          key={emoji}
          type="button"
          aria-label={t('reactWith', { emoji })}
          aria-pressed={message.reactions.some((given) => given.mine && given.emoji === emoji)}
          onClick={() => onPick(emoji)}
        >
          {emoji}
        </button>
      ))}
      <IconButton label={t('addReaction')} icon={<Plus />} onClick={onMore} />
    </>
  );
}
