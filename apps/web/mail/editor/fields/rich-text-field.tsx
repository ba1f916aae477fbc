/*
 * Draws a formatting toolbar over an editable element and reports its content as HTML. Commands
 * run either in the text being written on the canvas or in this field, and act decides which. The
 * surface hook loads, writes and pastes; the selection hook remembers the caret while a menu or
 * the link dialog has the focus. That order matters: a selection has to be kept before the focus
 * leaves and restored before the command runs.
 */
import { Bold, Italic, Link2, Link2Off, List, ListOrdered, Underline } from 'lucide-react';
import { type SyntheticEvent, useRef, useState } from 'react';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { LinkInput } from '#core/kit/forms/link-input.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { returnToWriting } from '#mail/editor/canvas/written-words.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { readAddress } from '#rules/reading/addresses.ts';
import { VariableInsertSelect } from './choice-inputs.tsx';
import { useRichSurface } from './use-editable-surface.ts';
import '#mail/design/cleaning/foreign-html.css';
import './property-inputs.css';

const COMMANDS = [
  { command: 'bold', label: 'bBold', icon: <Bold /> },
  { command: 'italic', label: 'bItalic', icon: <Italic /> },
  { command: 'underline', label: 'bUnderline', icon: <Underline /> },
  { command: 'insertUnorderedList', label: 'bBulletList', icon: <List /> },
  { command: 'insertOrderedList', label: 'bNumberedList', icon: <ListOrdered /> },
] as const;

/** Keeps the focus, and with it the selection, in the text. */
const keepFocus = (event: SyntheticEvent) => event.preventDefault();

interface RichTextFieldProps {
  /** Of the block whose text it is: what is selected on the canvas goes first. */
  blockId?: string;
  value: string;
  onChange(html: string): void;
  dir: 'ltr' | 'rtl';
  readOnly: boolean;
}

export function RichTextField(props: RichTextFieldProps) {
  const { blockId = '', value, onChange, dir, readOnly } = props;
  const { t } = useEditorText();
  // The surface reports a write only when its markup differs from what it last loaded or wrote, so
  // the extra calls on blur cost nothing.
  const { ref, write, edit, paste } = useRichSurface({ value, onChange });
  const selection = useKeptSelection(ref);
  const [isAskingLink, setAskingLink] = useState(false);

  /** `isBack` when a menu or a dialog had the focus. */
  function act(command: string, argument?: string, isBack = false) {
    // When the canvas takes the command, this field's own edit is skipped; running both would
    // apply it twice.
    if (returnToWriting(blockId)) {
      document.execCommand(command, false, argument);
      return;
    }
    // Has to come before edit, which runs the command on whatever is selected at that moment.
    if (isBack) selection.restore();
    edit(command, argument);
  }
  // Shared by the icon buttons. Pressing one leaves the focus in the text, so they call act
  // without isBack; the menu and the dialog take the focus and have to pass it.
  const tool = { size: 'sm', disabled: readOnly, onMouseDown: keepFocus } as const;

  return (
    <div className="mail-rich">
      <div className="mail-rich-tools" role="toolbar" aria-label={t('bTextField')}>
        {COMMANDS.map(({ command, label, icon }) => (
          <IconButton
            key={command}
            {...tool}
            label={t(label)}
            icon={icon}
            onClick={() => act(command)}
          />
        ))}
        <IconButton
          {...tool}
          label={t('bLink')}
          icon={<Link2 />}
          onClick={() => {
            // Kept before the dialog opens, because its address field takes the focus and the
            // selection with it.
            selection.keep();
            setAskingLink(true);
          }}
        />
        <IconButton
          {...tool}
          label={t('bUnlink')}
          icon={<Link2Off />}
          onClick={() => act('unlink')}
        />
        <VariableInsertSelect onInsert={(tag) => act('insertText', tag, true)} />
      </div>
      {/* biome-ignore lint/a11y/useSemanticElements: a textarea holds no formatting */}
      <div
        ref={ref}
        className="foreign-html mail-text mail-rich-text"
        contentEditable={!readOnly}
        role="textbox"
        tabIndex={0}
        aria-multiline
        aria-readonly={readOnly}
        aria-label={t('bTextField')}
        dir={dir}
        onInput={write}
        onBlur={() => {
          // Remembers the place for whatever takes the focus next, such as the variable menu,
          // which has no click handler here to do it.
          selection.keep();
          write();
        }}
        onPaste={paste}
        onDrop={keepFocus}
      />
      {isAskingLink && (
        <LinkDialog
          onClose={() => setAskingLink(false)}
          onLink={(address) => {
            setAskingLink(false);
            act('createLink', address, true);
          }}
        />
      )}
    </div>
  );
}

/** In place of the browser's prompt, which a desktop runtime may lack. */
function LinkDialog({ onLink, onClose }: { onLink(address: string): void; onClose(): void }) {
  // Mounted anew for each question, so the address starts from its prefix every time and a
  // cancelled one is forgotten.
  const { t } = useEditorText();
  const [address, setAddress] = useState('https://');
  return (
    <ConfirmDialog
      title={t('bLink')}
      disabled={!address.trim()}
      onConfirm={() => onLink(readAddress(address))}
      onClose={onClose}
    >
      <Field label={t('bAddLinkPrompt')}>
        <LinkInput value={address} onChange={setAddress} data-autofocus />
      </Field>
    </ConfirmDialog>
  );
}

/** A select and a dialog take the focus; what they insert belongs where the caret was. */
function useKeptSelection(ref: { current: HTMLElement | null }) {
  // A ref and not state: keeping a selection must not cause a render.
  const kept = useRef<Range | null>(null);
  return {
    keep() {
      const selection = getSelection();
      const range = selection?.rangeCount ? selection.getRangeAt(0) : null;
      // A selection outside the field is ignored, so the last place inside it stays. The range is
      // cloned to hold that place apart from the live selection, which goes on moving.
      if (range && ref.current?.contains(range.commonAncestorContainer))
        kept.current = range.cloneRange();
    },
    restore() {
      ref.current?.focus();
      // If nothing was ever kept, focusing the field is all that happens, and the browser decides
      // where the caret stands.
      if (!kept.current) return;
      // The old ranges go first, since a browser may ignore a range added to a selection that
      // already has one.
      getSelection()?.removeAllRanges();
      getSelection()?.addRange(kept.current);
    },
  };
}
