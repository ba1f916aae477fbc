/*
 * A combobox whose options come from a `RecordSource`. `RecordChoice` holds what is typed, pointed
 * at and picked; `useFound` turns the text into options and a note, `useChosenName` gives the name
 * shown while nothing is typed, and `Choices` draws the list. Focus stays in the input throughout,
 * so keys are handled there and the active option is only marked. The chosen id belongs to the
 * parent: `choose` reports it through `onChange`, and it comes back as `value`.
 */
import { type KeyboardEvent, type ReactNode, useEffect, useId, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { useMenuPlace } from '#core/kit/menus/use-menu-place.ts';
import type { ControlSize } from '#core/kit/overlay/buttons.tsx';
import { useSteadyControl } from '#core/kit/overlay/use-steady-control.ts';
import { classNames } from '#core/kit/styles/class-names.ts';
import type { RecordSource } from '#core/resources/record-source.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { bestFirst, containsFolded, nameFit } from '#rules/texts/search-matching.ts';
import { useIsSending } from './form.tsx';
import { useFormText } from './form-texts.ts';
import '#core/kit/overlay/fields.css';
import './record-choice.css';

interface Named {
  id: string;
  name: string;
}

interface RecordChoiceProps<Item extends Named> {
  source: RecordSource<Item>;
  /** Empty for none. */
  value: string;
  /**
   * The record comes along unless the placeholder was chosen, whose id is empty.
   */
  onChange(id: string, record?: Item): void;
  /** When given, it stands for no record, and can be chosen. */
  placeholder?: string;
  /** Of the chosen one, where the page has it already. Otherwise it is asked for. */
  chosenName?: string;
  /** Where no `Field` stands around it. */
  label?: string;
  /** Said where there is no record at all. */
  empty?: ReactNode;
  size?: ControlSize;
  disabled?: boolean;
  'data-autofocus'?: true;
}

/**
 * One record out of any number. The service is asked as somebody types, and the chosen one stays in
 * the field until another takes its place.
 */
export function RecordChoice<Item extends Named>(props: RecordChoiceProps<Item>) {
  const { source, value, placeholder, label, size, disabled } = props;
  const listId = useId();
  const input = useRef<HTMLInputElement>(null);
  const isSending = useIsSending();
  const { isHeld, control } = useSteadyControl(disabled);
  const [isOpen, setOpen] = useState(false);
  // Null until something is typed: the field then shows the chosen one.
  const [text, setText] = useState<string | null>(null);
  // An id, where an empty one means the placeholder and null means nothing is pointed at.
  const [pointedAt, setPointedAt] = useState<string | null>(null);

  const found = useFound(props, text?.trim() ?? '', isOpen);
  // Kept so that its name need not be asked for. `useChosenName` ignores it when `value` is
  // another id.
  const [picked, setPicked] = useState<Item>();
  const name = useChosenName(props, picked);
  // Copied, so that adding the placeholder leaves the found items alone. It is offered only while
  // the field holds no typed text.
  const options: (Item | 'none')[] = [...found.items];
  if (placeholder !== undefined && !text) options.unshift('none');
  // Nothing is chosen by Enter alone, unless it was typed or pointed at.
  const active =
    options.find((option) => idOf(option) === pointedAt) ??
    (text ? options[0] : options.find((option) => idOf(option) === value));

  function open() {
    if (!isHeld && !isSending) setOpen(true);
  }

  // Dropping the text brings the chosen one's name back into the field, so leaving half-typed text
  // changes nothing.
  function close() {
    setOpen(false);
    setText(null);
    setPointedAt(null);
  }

  function choose(option: Item | 'none') {
    close();
    const record = option === 'none' ? undefined : option;
    setPicked(record);
    // Choosing what is chosen already only closes the list.
    if (idOf(option) !== value) props.onChange(idOf(option), record);
  }

  function onKeyDown(event: KeyboardEvent) {
    // While an input method composes a word, Enter and the arrows belong to it.
    if (event.nativeEvent.isComposing) return;
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (step) {
      event.preventDefault();
      // Wraps at both ends. Of three options, down from the last gives 3 % 3 = 0, the first; up
      // from the first gives -1, which `at` reads as the last. With none active, down starts at 0
      // and up at -1. An empty list yields no option, and nothing is pointed at.
      const place = active ? options.indexOf(active) + step : Math.min(step, 0);
      const next = options.at(place % options.length);
      if (!isOpen) open();
      else if (next) setPointedAt(idOf(next));
    } else if (event.key === 'Enter' && isOpen) {
      // Keeps Enter from sending the form around it. With the list closed, Enter is left to the
      // form.
      event.preventDefault();
      // Typed text without a match keeps the list open, so the note about it can still be read.
      if (active) choose(active);
      else if (!text) close();
    }
  }

  useEscape(close, 'menu', isOpen);
  return (
    <>
      <input
        ref={input}
        className={classNames('app-select', size === 'sm' && 'app-select-sm')}
        role="combobox"
        aria-label={label}
        aria-autocomplete="list"
        aria-expanded={isOpen}
        aria-controls={isOpen ? listId : undefined}
        aria-activedescendant={isOpen && active ? `${listId}-${idOf(active)}` : undefined}
        autoComplete="off"
        data-autofocus={props['data-autofocus']}
        readOnly={isSending || isHeld}
        placeholder={name || placeholder}
        value={text ?? name}
        onChange={({ target }) => {
          open();
          setText(target.value);
          // What was pointed at belonged to the former text; now the first match becomes active.
          setPointedAt(null);
        }}
        onMouseDown={open}
        onClick={({ currentTarget }) => text === null && currentTarget.select()}
        onKeyDown={onKeyDown}
        {...control}
        onFocus={({ target }) => {
          // This handler replaces the one spread in from `control`, so it has to call that one
          // itself. The same goes for `onBlur`.
          control.onFocus();
          target.select();
        }}
        onBlur={(event) => {
          control.onBlur(event);
          // Another window may take the focus for a while.
          if (document.activeElement !== event.target) close();
        }}
      />
      {isOpen && input.current && (
        <Choices
          id={listId}
          anchor={input.current}
          label={label}
          placeholder={placeholder}
          noteOf={source.noteOf}
          onChoose={choose}
          {...{ options, active, value, found }}
        />
      )}
    </>
  );
}

/**
 * The placeholder's id is empty, just as `value` is for no record, so both compare alike.
 */
const idOf = (option: Named | 'none') => (option === 'none' ? '' : option.id);

interface ChoicesProps<Item extends Named>
  extends Pick<RecordChoiceProps<Item>, 'label' | 'placeholder' | 'value'> {
  id: string;
  anchor: HTMLElement;
  options: readonly (Item | 'none')[];
  active: Item | 'none' | undefined;
  found: ReturnType<typeof useFound<Item>>;
  noteOf: RecordSource<Item>['noteOf'];
  onChoose(option: Item | 'none'): void;
}

/** At the end of the document, or a dialog would cut it off. The field keeps the focus. */
function Choices<Item extends Named>(props: ChoicesProps<Item>) {
  // A press on the list has its default prevented. Otherwise the input would lose the focus, and
  // its `onBlur` would close the list before the click reached the option.
  const { id, anchor, label, placeholder, options, active, value, found, noteOf, onChoose } = props;
  const t = useFormText();
  const list = useRef<HTMLDivElement>(null);
  // Until there is a place, the list is laid out hidden in the corner.
  const place = useMenuPlace(anchor, list, 'start', options.length);
  const activeId = active && `${id}-${idOf(active)}`;
  // The browser scrolls to what has the focus, and the options never get it, so the active one is
  // brought into view here.
  useEffect(() => {
    if (activeId) document.getElementById(activeId)?.scrollIntoView({ block: 'nearest' });
  }, [activeId]);

  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: a press only leaves the focus where it is
    <div
      ref={list}
      className="app-record-choices"
      data-portal="true"
      style={{
        ...(place ? place.inset : { top: 0, left: 0, visibility: 'hidden' }),
        maxBlockSize: `min(20rem, ${place?.room ?? 0}px)`,
        minInlineSize: anchor.offsetWidth,
      }}
      onMouseDown={(event) => event.preventDefault()}
    >
      <div id={id} role="listbox" aria-label={label ?? t('choices')}>
        {options.map((option) => (
          // biome-ignore lint/a11y/useKeyWithClickEvents: the field takes the keys
          <div
            key={idOf(option)}
            id={`${id}-${idOf(option)}`}
            role="option"
            tabIndex={-1}
            aria-selected={idOf(option) === value}
            data-active={option === active || undefined}
            onClick={() => onChoose(option)}
          >
            {option === 'none' ? (
              placeholder
            ) : (
              <>
                <bdi>{option.name || '—'}</bdi>
                <small>{noteOf?.(option, found.items)}</small>
              </>
            )}
          </div>
        ))}
      </div>
      <p role="status">{found.note}</p>
    </div>,
    anchor.closest('.vk-app') ?? document.body,
  );
}

/** Until the service has answered what is typed, the former answer serves as far as it fits. */
function useFound<Item extends Named>(
  { source, empty }: RecordChoiceProps<Item>,
  text: string,
  isOpen: boolean,
) {
  const t = useFormText();
  const { organizationId } = useWorkspace();
  // Lags behind `text`, so that not each key asks the service.
  const q = useDebouncedValue(text);
  const { state, data, error } = useResource(
    async () => (isOpen ? source.search(organizationId, q) : null),
    [source, organizationId, q, isOpen],
  );
  // Right after typing, the state may still be ready with the answer to the former text; comparing
  // `q` with `text` tells them apart. Null is what a closed list gets.
  const isAnswered = state === 'ready' && q === text && data !== null;
  const { items = [], hasMore = false } = data ?? {};
  // With a text, the best fit comes first. Without one, a complete list is sorted by name, but one
  // with more to come keeps the service's order: sorting a part would make it look like the whole.
  const fitting = isAnswered ? items : items.filter(({ name }) => containsFolded(name, text));
  const inOrder = text
    ? bestFirst(fitting, ({ name }) => nameFit(name, text))
    : hasMore
      ? fitting
      : fitting.toSorted((one, other) => one.name.localeCompare(other.name));

  // A failure is told before anything else, then waiting. Only an answer to the present text may
  // say that nothing was found.
  let note: ReactNode = null;
  if (state !== 'ready' && state !== 'loading') note = error?.message ?? t('unavailable');
  else if (!isAnswered) note = t('loading');
  else if (items.length === 0) note = text ? t('noMatch') : (empty ?? t('nothingToChoose'));
  else if (hasMore) note = t('moreToFind');
  return { items: inOrder, note };
}

/** Asked for where neither the page nor an earlier choice knows it. */
function useChosenName<Item extends Named>(
  { source, value, chosenName }: RecordChoiceProps<Item>,
  picked: Item | undefined,
): string {
  const t = useFormText();
  const { organizationId } = useWorkspace();
  // A picked record without a name shows a dash. An empty `chosenName` counts as known, so it is
  // not asked for.
  const known = picked?.id === value ? picked.name || '—' : chosenName;
  const isAsked = value !== '' && known === undefined;
  const { state, data, isSaidByFrame } = useResource(
    async () => (isAsked ? source.find(organizationId, value) : null),
    [source, organizationId, value, isAsked],
  );
  // The returns stand below the hooks, which have to run in the same order at every render.
  if (!value) return '';
  if (known !== undefined) return known;
  if (state === 'loading' || isSaidByFrame) return '…';
  return data?.name ?? t('unavailable');
}
