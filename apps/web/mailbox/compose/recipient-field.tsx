/*
 * Renders one address line of a mail being written: accepted recipients stand as removable chips,
 * followed by an input that proposes people. The parent owns both the list and the unfinished
 * text; typing changes the text, while picking a proposal or committing the text changes the list.
 * useRecipientInput turns keys, paste and focus into those changes and gets its proposals from
 * useSuggestions. That hook waits for a pause in typing, asks the service, and keeps showing a
 * former answer only where it still fits. A choice made with the arrows holds only for the text
 * and the answer it was made on.
 */
import { X } from 'lucide-react';
import {
  type ClipboardEvent,
  type KeyboardEvent,
  useEffect,
  useEffectEvent,
  useId,
  useState,
} from 'react';
import type { MailAddress } from '#contracts/mailbox/mail.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { addressLabel, sameAddress } from '#mailbox/kit/address-rules.ts';
import { AddressText } from '#mailbox/kit/mailbox-states.tsx';
import type { MailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { containsFolded } from '#rules/texts/search-matching.ts';
import { addTyped, withRecipient } from './draft/compose-fields.ts';

/**
 * Each change of the trimmed text restarts this wait, so quick typing leads to one request and not
 * one per letter.
 */
const SUGGEST_AFTER_MS = 200;
/**
 * Coming back to the field within this time cancels the commit, so a half-typed address is not
 * judged yet.
 */
const COMMIT_AFTER_BLUR_MS = 150;
const MAX_SUGGESTIONS = 8;

interface RecipientFieldProps {
  label: string;
  values: MailAddress[];
  onChange(list: MailAddress[]): void;
  text: string;
  onText(text: string): void;
  api: Pick<MailboxApi, 'recipients'>;
  autoFocus?: boolean;
}

export function RecipientField(props: RecipientFieldProps) {
  const { label, values, onChange, text, autoFocus } = props;
  const { e } = useMailboxText();
  const id = useId();
  const { suggestions, active, invalidPiece, pick, inputEvents } = useRecipientInput(props);
  const isOpen = suggestions.length > 0;
  return (
    <div className="mb-composer-line mb-recipient-line">
      <label htmlFor={id}>{label}</label>
      <div ref={keepFocusInList} className="mb-recipient-box">
        {values.map((one) => (
          <span key={one.address} className="mb-recipient">
            <Person {...one} />
            <button
              type="button"
              aria-label={e('removeRecipient', { address: one.address })}
              onClick={() => onChange(values.filter((other) => other !== one))}
            >
              <X />
            </button>
          </span>
        ))}
        <input
          id={id}
          dir="ltr"
          inputMode="email"
          autoComplete="off"
          // biome-ignore lint/a11y/noAutofocus: the composer is opened in order to write here
          autoFocus={autoFocus}
          role="combobox"
          aria-autocomplete="list"
          aria-controls={`${id}-list`}
          aria-expanded={isOpen}
          aria-activedescendant={isOpen && active >= 0 ? `${id}-${active}` : undefined}
          aria-invalid={!!invalidPiece}
          placeholder={values.length === 0 ? e('toPlaceholder') : undefined}
          value={text}
          {...inputEvents}
        />
        {isOpen && (
          <div
            id={`${id}-list`}
            className="mb-suggestions"
            role="listbox"
            aria-label={e('suggestions')}
          >
            {suggestions.map((one, index) => (
              <div
                key={one.address}
                id={`${id}-${index}`}
                role="option"
                tabIndex={-1}
                aria-selected={index === active}
                onMouseDown={(event) => {
                  // Pressing the mouse would otherwise take the focus from the input, and the blur
                  // empties the list that is shown.
                  event.preventDefault();
                  pick(one);
                }}
              >
                <Person {...one} />
              </div>
            ))}
          </div>
        )}
        {invalidPiece && (
          <small className="mb-problem" role="alert">
            {e('invalidAddress', { value: invalidPiece })}
          </small>
        )}
      </div>
    </div>
  );
}

function Person(person: MailAddress) {
  return (
    <>
      {person.name && <bdi>{addressLabel(person)}</bdi>}
      <AddressText address={person.address} />
    </>
  );
}

function useRecipientInput({ values, onChange, text, onText, api }: RecipientFieldProps) {
  const { suggestions, chosen, choose, clear } = useSuggestions(api, text, values);
  // A whole address means itself, whoever else it resembles.
  const isWhole = text.includes('@') && addTyped([], text).invalid.length === 0;
  // The row that Enter takes before an arrow was used: the first, or for a whole address only the
  // row with that very address. If there is none, -1 lets Enter commit what was typed.
  const usual = isWhole ? suggestions.findIndex((one) => sameAddress(one.address, text)) : 0;
  const active = chosen < 0 ? usual : chosen;
  const [invalidPiece, setInvalidPiece] = useState<string>();
  const [isLeft, setLeft] = useState(false);

  // Turns typed text into recipients. What addTyped returns as left becomes the new text, and only
  // the first invalid piece is reported.
  function commit() {
    const { list, invalid, left } = addTyped(values, text);
    if (list !== values) onChange(list);
    if (text) onText(left);
    setInvalidPiece(invalid[0]);
    clear();
  }

  function pick(one: MailAddress) {
    onChange(withRecipient(values, { address: one.address, name: one.name }));
    onText('');
    setInvalidPiece(undefined);
    clear();
  }

  // Reads the text as it is by then: Send may have taken it meanwhile.
  const commitLatest = useEffectEvent(commit);
  // Depends on isLeft alone, so new text during the wait does not restart the timer.
  useEffect(() => {
    if (!isLeft) return;
    const timer = setTimeout(() => commitLatest(), COMMIT_AFTER_BLUR_MS);
    return () => clearTimeout(timer);
  }, [isLeft]);

  function onKeyDown(event: KeyboardEvent) {
    const { key } = event;
    const suggested = suggestions[active];
    // While an input method is composing, Enter and the arrows belong to it and must not pick or
    // commit.
    if (event.nativeEvent.isComposing) return;
    if (suggestions.length > 0 && (key === 'ArrowDown' || key === 'ArrowUp')) {
      event.preventDefault();
      const next = key === 'ArrowUp' ? active - 1 : active + 1;
      // Stops at both ends and does not wrap: with 3 rows, down from 2 gives 3, cut to 2; up from
      // -1 gives -2, raised to 0.
      choose(Math.min(Math.max(next, 0), suggestions.length - 1));
    } else if (['Enter', ',', ';', '،', '؛'].includes(key) && text.trim()) {
      event.preventDefault();
      // Only Enter takes the highlighted row. A comma or semicolon commits the typed text even
      // while the list is open.
      if (key === 'Enter' && suggested) pick(suggested);
      else commit();
    } else if (key === 'Backspace' && !text && values.length > 0) {
      onChange(values.slice(0, -1));
    } else if (key === 'Escape' && suggestions.length > 0) {
      event.preventDefault();
      // Escape closes just the list and is kept from handlers further out; with no list open it
      // passes through to them.
      event.stopPropagation();
      clear();
    }
  }

  const inputEvents = {
    onKeyDown,
    onFocus: () => setLeft(false),
    onBlur: () => setLeft(true),
    onChange({ target }: { target: HTMLInputElement }) {
      onText(target.value);
      setInvalidPiece(undefined);
    },
    // In a field of one line, breaks turn into blanks, and the people run together. A tab stays: it
    // tells a name from the address in the next cell.
    onPaste(event: ClipboardEvent) {
      const lines = event.clipboardData
        .getData('text')
        .trim()
        .split(/\s*[\r\n]+\s*/);
      if (lines.length < 2 && !lines[0]?.includes('\t')) return;
      event.preventDefault();
      // Inserts at the caret and fires an input event, so the text reaches the parent through
      // onChange as if typed.
      document.execCommand('insertText', false, lines.join('; '));
    },
  };
  return { suggestions: isLeft ? [] : suggestions, active, invalidPiece, pick, inputEvents };
}

function useSuggestions(api: RecipientFieldProps['api'], text: string, chips: MailAddress[]) {
  const q = text.trim();
  const [answer, setAnswer] = useState({ q: '', people: [] as MailAddress[] });
  // The empty object is identical to no answer, so nobody counts as pointed at in the beginning.
  const [pointedAt, setPointedAt] = useState({ q, answer: {}, address: '' });
  // Until the next answer comes, the former one serves as far as it fits.
  const suggestions = answer.people.filter(
    (one) => isMeantBy(q, one) && (answer.q === q || holdsWords(q, one)),
  );
  // Compares the answer by identity: a new answer, even with the same people, ends the choice.
  const isPointing = pointedAt.q === q && pointedAt.answer === answer;

  const show = useEffectEvent((people: MailAddress[]) => {
    // Whoever goes through the list with the arrows finds nobody else below them.
    if (!isPointing) setAnswer({ q, people });
  });
  useEffect(() => {
    // Below two characters nobody is asked, and the former people are dropped.
    if (q.length < 2) return setAnswer({ q, people: [] });
    const run = new AbortController();
    const timer = setTimeout(async () => {
      // A failed request counts as nobody found; typed addresses can still be committed.
      const { items } = await api.recipients(q).catch(() => ({ items: [] }));
      const unused = items.filter(
        (one) => !chips.some(({ address }) => sameAddress(address, one.address)),
      );
      // The request itself is not cancelled. The signal marks its run as outdated, so a slow
      // answer for "an" cannot replace the one for "ann".
      if (!run.signal.aborted) show(unused.slice(0, MAX_SUGGESTIONS));
    }, SUGGEST_AFTER_MS);
    return () => {
      run.abort();
      clearTimeout(timer);
    };
  }, [api, q, chips]);

  return {
    suggestions,
    /** Below 0 until the arrows chose somebody for this text. */
    chosen: isPointing ? suggestions.findIndex((one) => one.address === pointedAt.address) : -1,
    choose: (place: number) =>
      setPointedAt({ q, answer, address: suggestions[place]?.address ?? '' }),
    // An empty answer for this very text keeps the list shut: the effect does not depend on the
    // answer, so clearing asks nobody again.
    clear: () => setAnswer({ q, people: [] }),
  };
}

/** What stands before an "@" is whole: "ann@" is not Joann. */
function isMeantBy(q: string, { address }: MailAddress): boolean {
  // Without an "@", or with one in front, the index is -1 or 0 and everybody passes. For "ann@" it
  // is 3, and the address must begin that way.
  return q.indexOf('@') < 1 || address.toLowerCase().startsWith(q.toLowerCase());
}

/**
 * Each word may match in the name or the address, in any order.
 */
function holdsWords(q: string, { name, address }: MailAddress): boolean {
  return q.split(/\s+/).every((word) => containsFolded(`${name} ${address}`, word));
}
