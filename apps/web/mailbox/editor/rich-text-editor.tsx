import { Bold, Italic, Link2, List, ListOrdered, RemoveFormatting, Underline } from 'lucide-react';
import {
  type ClipboardEvent,
  type KeyboardEvent,
  type MouseEvent,
  type RefObject,
  type SyntheticEvent,
  useRef,
  useState,
} from 'react';
import { hasWords } from '#core/browser/clipboard.ts';
import { LinkInput } from '#core/kit/forms/link-input.tsx';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { moveTabFocus } from '#core/kit/overlay/tabs.tsx';
import { lineHtml, textToHtml } from '#mailbox/kit/text-rules.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { readAddress } from '#rules/reading/addresses.ts';
import { sanitizeMailHtml } from './sanitize-mail-html.ts';
import './rich-text-editor.css';

const FORMATS = [
  { command: 'bold', label: 'fmtBold', icon: <Bold /> },
  { command: 'italic', label: 'fmtItalic', icon: <Italic /> },
  { command: 'underline', label: 'fmtUnderline', icon: <Underline /> },
  { command: 'insertUnorderedList', label: 'fmtBullets', icon: <List /> },
  { command: 'insertOrderedList', label: 'fmtNumbers', icon: <ListOrdered /> },
] as const;
const LINK_ADDRESS = /^(https?:\/\/|mailto:)\S+$/i;

/** Other programs name a file of their own in place of a picture, which no page may read. */
const OUT_OF_REACH = /<img\b[^<>]*\ssrc=["']?(?:file|cid|blob):/i;

/** What is typed next would stand in the last cell, or pass for the words of another. */
const ENDS_APART = /<\/(?:table|blockquote)>(?:\s|<\/\w+>)*$/;
/** As office programs write it for each Arabic paragraph. What is typed next may be English. */
const DIRECTION = /(<[^<>]*\sdir=)["']?RTL\b["']?/g;

const refuse = (event: SyntheticEvent) => event.preventDefault();

function runEditCommand(command: string, value?: string): void {
  document.execCommand?.(command, false, value);
}

const signaturePlace = (lines: Element[]) =>
  lines.findIndex(({ textContent }) => /^--\s/.test(textContent));

function placeCaret(editor: HTMLElement, line: Element): void {
  editor.focus();
  getSelection()?.selectAllChildren(line);
  if (line.textContent) getSelection()?.collapseToEnd();
  else getSelection()?.collapseToStart();
}

/** What somebody wrote ends before their signature, the head of a forwarded mail, or that of a quote. */
function endsOwnText({ textContent, nextElementSibling: next }: Element): boolean {
  return /^--+\s/.test(textContent) || next?.matches('blockquote[type=cite]') === true;
}

/** What is typed next follows what was written before, and stands above signature and quote. */
export function goOnWriting(editor: HTMLElement): void {
  const lines = [...editor.children];
  const end = lines.findIndex(endsOwnText);
  const own = end < 0 ? lines : lines.slice(0, end);
  const written = own.findLast(({ textContent }) => textContent);
  placeCaret(editor, written ?? lines[0] ?? editor);
}

/** A press below the text goes on with what is written, and never behind the signature. */
function stayAboveSignature(event: MouseEvent<HTMLElement>): void {
  const editor = event.currentTarget;
  const lines = [...editor.children];
  const [opening] = lines;
  const end = lines.at(-1)?.getBoundingClientRect().bottom ?? 0;
  if (!opening || event.clientY < end) return;
  const above = lines.slice(0, Math.max(signaturePlace(lines), 0));
  const written = above.findLast(({ textContent }) => textContent);
  const line = opening.textContent ? written : opening;
  if (!line || lines.length === 1) return;
  event.preventDefault();
  placeCaret(editor, line);
}

interface RichTextEditorProps {
  /** Already cleaned, and read once. */
  initialHtml: string;
  editorRef: RefObject<HTMLDivElement | null>;
  onChange?(): void;
  /** For a copied picture or file, which no text holds. */
  onFiles?(files: File[]): void;
  label: string;
}

export function RichTextEditor(props: RichTextEditorProps) {
  const { initialHtml, editorRef, onChange, onFiles, label } = props;
  const { e } = useMailboxText();
  // Always the same, so that React leaves alone what is written.
  const [content] = useState({ __html: initialHtml });
  const [lacksPictures, setLacksPictures] = useState(false);
  const link = useLinkPanel(editorRef, onChange);

  function edit(command: string, value?: string) {
    editorRef.current?.focus();
    runEditCommand(command, value);
    onChange?.();
  }

  /** An answer between the lines of a quote is no part of it. */
  function leaveQuote(event: KeyboardEvent) {
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
    const line = getSelection()?.anchorNode;
    const element = line instanceof Element ? line : line?.parentElement;
    if (!element?.closest('blockquote[type=cite]')) return;
    event.preventDefault();
    edit('insertNewlineInQuotedContent');
    edit('insertHTML', lineHtml());
  }

  function paste(event: ClipboardEvent) {
    event.preventDefault();
    const { clipboardData } = event;
    const html = clipboardData
      .getData('text/html')
      .replace(DIRECTION, '$1"auto"')
      // Spreadsheets part columns by styles alone, and "12" beside "500" would read as one.
      .replace(/<table/gi, '$& cellpadding="4"');
    const pasted = html ? sanitizeMailHtml(html) : textToHtml(clipboardData.getData('text/plain'));
    const files = [...clipboardData.files];
    const isOnlyFiles = !!onFiles && files.length > 0 && !hasWords(pasted);
    setLacksPictures(OUT_OF_REACH.test(html) && !isOnlyFiles);
    if (isOnlyFiles) onFiles(files);
    else edit('insertHTML', pasted + (ENDS_APART.test(pasted) ? lineHtml() : ''));
  }

  return (
    <div className="mb-editor">
      <div
        className="mb-editor-tools"
        role="toolbar"
        aria-label={e('toolbar')}
        onKeyDown={moveTabFocus}
      >
        {FORMATS.map(({ command, label, icon }, place) => (
          <IconButton
            key={command}
            size="sm"
            label={e(label)}
            icon={icon}
            tabIndex={place === 0 ? 0 : -1}
            onMouseDown={refuse}
            onClick={() => edit(command)}
          />
        ))}
        <IconButton
          size="sm"
          label={e('fmtLink')}
          icon={<Link2 />}
          tabIndex={-1}
          active={link.isOpen}
          onMouseDown={refuse}
          onClick={link.toggle}
        />
        <IconButton
          size="sm"
          label={e('fmtClear')}
          icon={<RemoveFormatting />}
          tabIndex={-1}
          onMouseDown={refuse}
          onClick={() => edit('removeFormat')}
        />
        {link.isOpen && <LinkPanel link={link} />}
      </div>
      {/* biome-ignore lint/a11y/useSemanticElements: a textarea holds no formatting */}
      <div
        ref={editorRef}
        className="mb-editor-text"
        contentEditable
        role="textbox"
        tabIndex={0}
        dir="auto"
        aria-multiline
        aria-label={label}
        dangerouslySetInnerHTML={content}
        onMouseDown={stayAboveSignature}
        onInput={() => onChange?.()}
        onKeyDown={leaveQuote}
        onPaste={paste}
        onFocus={() => setLacksPictures(false)}
        onDrop={refuse}
      />
      {lacksPictures && (
        <small className="mb-problem" role="alert">
          {e('picturesNotPasted')}
        </small>
      )}
    </div>
  );
}

function LinkPanel({ link }: { link: ReturnType<typeof useLinkPanel> }) {
  const { e } = useMailboxText();
  return (
    <div className="mb-editor-link">
      <LinkInput
        className="app-input-sm"
        aria-label={e('linkUrl')}
        aria-invalid={link.isInvalid}
        value={link.address}
        onChange={link.setAddress}
        onKeyDown={(event) => {
          if (event.key !== 'Enter') return;
          event.preventDefault();
          link.apply();
        }}
      />
      <SecondaryButton size="sm" onClick={link.apply}>
        {e('linkApply')}
      </SecondaryButton>
      {link.isInvalid && (
        <small className="mb-problem" role="alert">
          {e('linkInvalid')}
        </small>
      )}
    </div>
  );
}

function useLinkPanel(editorRef: RichTextEditorProps['editorRef'], onChange?: () => void) {
  const [isOpen, setOpen] = useState(false);
  const [isInvalid, setInvalid] = useState(false);
  const [address, setAddress] = useState('https://');
  const savedRange = useRef<Range | null>(null);

  /** On the click, which the keyboard makes too; pressing the mouse left the selection alone. */
  function toggle() {
    const selection = getSelection();
    const range = selection?.rangeCount ? selection.getRangeAt(0) : null;
    const isInText = range && editorRef.current?.contains(range.commonAncestorContainer);
    savedRange.current = isInText ? range.cloneRange() : null;
    setOpen(!isOpen);
  }

  function apply() {
    const href = readAddress(address);
    setInvalid(!LINK_ADDRESS.test(href));
    if (!LINK_ADDRESS.test(href)) return;
    editorRef.current?.focus();
    const selection = getSelection();
    if (savedRange.current) {
      selection?.removeAllRanges();
      selection?.addRange(savedRange.current);
    }
    if (selection && !selection.isCollapsed) runEditCommand('createLink', href);
    else runEditCommand('insertHTML', `<a href="${textToHtml(href)}">${textToHtml(href)}</a>`);
    setOpen(false);
    onChange?.();
  }

  return { isOpen, isInvalid, address, setAddress, toggle, apply };
}
