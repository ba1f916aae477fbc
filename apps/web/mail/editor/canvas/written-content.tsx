/*
 * Draws headings and texts and lets them be edited in place. The shared canvas state names the one
 * block being written; that block becomes editable and gets its focus and keys from a common hook.
 * Each input passes through an editing surface to the design store, cut to the permitted length.
 * Leaving the text ends the writing, and Escape does so by giving the focus back to the block.
 */
import {
  type CSSProperties,
  type FocusEvent,
  type KeyboardEvent,
  type RefObject,
  useLayoutEffect,
} from 'react';
import type { BlockOf } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import { BLOCK_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { usePlainSurface, useRichSurface } from '#mail/editor/fields/use-editable-surface.ts';
import { HEADING_SIZES } from '#rules/mail/design/block-looks.ts';
import { canvasState } from './canvas-state.ts';
import { beginWriting, leaveWriting, stopWriting } from './written-words.ts';
import '#mail/design/cleaning/foreign-html.css';

interface WrittenContentProps<Type extends 'heading' | 'text'> {
  block: BlockOf<Type>;
  settings: EmailDocumentSettings;
}

export function WrittenHeading({ block, settings }: WrittenContentProps<'heading'>) {
  const { id, level, text } = block;
  const { updateBlock } = mailBuilderStore.getState();
  const { ref, write } = usePlainSurface({
    value: text,
    // Cuts what goes into the store, whichever way the words came in.
    onChange: (written) => updateBlock(id, { text: written.slice(0, BLOCK_LENGTHS.heading) }, true),
  });
  const writing = useWriting(id, ref);
  // A font size of 0 falls back to that of the level, while the other values fall back only when
  // they are not set.
  const style: CSSProperties = {
    fontSize: block.fontSize || HEADING_SIZES[level],
    lineHeight: block.lineHeight ?? 1.3,
    fontWeight: block.fontWeight ?? 'bold',
    color: block.color ?? settings.headingColor,
  };
  // A level of 2 gives the tag h2. Another level is another element, so React builds it anew.
  const Heading = `h${level}` as const;
  return (
    <Heading
      // Of the mail, not of the page.
      role="presentation"
      {...writing.props}
      ref={ref}
      className="mail-heading"
      style={style}
      contentEditable={writing.isWriting ? 'plaintext-only' : undefined}
      onInput={write}
    />
  );
}

export function WrittenText({ block, settings }: WrittenContentProps<'text'>) {
  const { id, html } = block;
  const { updateBlock } = mailBuilderStore.getState();
  const { ref, write, paste } = useRichSurface({
    value: html,
    // The limit counts the markup too, not just the visible words.
    onChange: (written) => updateBlock(id, { html: written.slice(0, BLOCK_LENGTHS.text) }, true),
  });
  const writing = useWriting(id, ref);
  // Unlike a heading, a text takes its defaults from the settings of the whole mail.
  const style: CSSProperties = {
    fontSize: block.fontSize || settings.fontSize,
    lineHeight: block.lineHeight ?? settings.lineHeight,
    color: block.color ?? settings.textColor,
  };
  return (
    <div
      {...writing.props}
      ref={ref}
      className="foreign-html mail-text"
      style={style}
      contentEditable={writing.isWriting || undefined}
      onInput={write}
      onPaste={paste}
    />
  );
}

/** Writing on the canvas begins with a double click, or Enter, and ends when the text is left. */
function useWriting(id: string, ref: RefObject<HTMLElement | null>) {
  const { t } = useEditorText();
  // At most one block matches, as the state holds a single id.
  const isWriting = canvasState(({ writingId }) => writingId === id);
  // Runs once the element has been made editable and before the browser paints. Focusing it
  // earlier would put no caret into it.
  useLayoutEffect(() => {
    if (!isWriting || !ref.current) return;
    focusText(ref.current);
    beginWriting(id, ref.current);
  }, [isWriting, ref, id]);
  // Spreading false adds nothing, so a text that is not being written has neither the role nor the
  // handlers.
  const props = isWriting && {
    role: 'textbox',
    'aria-multiline': true,
    'aria-label': t('bTextField'),
    // The element that receives the focus is passed on before the id is cleared; by the next
    // drawing these handlers are gone.
    onBlur({ relatedTarget }: FocusEvent) {
      leaveWriting(relatedTarget);
      canvasState.setState({ writingId: null });
    },
    // Otherwise the browser would insert what is dropped into the text by itself.
    onDrop: (event: { preventDefault(): void }) => event.preventDefault(),
    onKeyDown(event: KeyboardEvent) {
      if (event.key !== 'Escape') return;
      event.preventDefault();
      // Keeps the keyboard on the canvas, at the block just written. Moving the focus also sets
      // off the blur handler above, which clears the id.
      ref.current?.closest<HTMLElement>('[data-block-id]')?.focus();
      stopWriting();
    },
  };
  return { isWriting, props };
}

/** With the caret at the end, where most people go on. Firefox would write behind the paragraph. */
function focusText(surface: HTMLElement): void {
  surface.focus();
  // The last paragraph or list item takes the caret; a surface that has neither, such as a
  // heading, takes it itself.
  const lastLine = [...surface.querySelectorAll('p, li')].at(-1) ?? surface;
  getSelection()?.selectAllChildren(lastLine);
  // Selecting the whole content and then collapsing it leaves the caret behind the last character,
  // with nothing marked that typing would replace.
  getSelection()?.collapseToEnd();
}
