/*
 * Draws a list of check boxes whose choice belongs to the caller, while the filter text and the
 * number of rows drawn are state of its own. The options pass through a chain: they get their
 * labels, the gone ones are put in front, the filter narrows them, and only the first part is
 * drawn. Ticking a box hands the caller a whole new array.
 */
import { type ReactNode, type UIEvent, useState } from 'react';
import type { SelectOption } from '#core/kit/overlay/select-options.tsx';
import { Checkbox, SearchInput } from '#core/kit/page/fields.tsx';
import { containsFolded } from '#rules/texts/search-matching.ts';
import { useFormText } from './form-texts.ts';
import { useGoneOptions } from './use-gone-options.ts';
import { useNamesakes } from './use-namesakes.ts';
import './forms.css';

const FILTER_ABOVE = 6;
const DRAWN_AT_ONCE = 100;

export interface CheckListProps<Value extends string> {
  label: string;
  hint?: ReactNode;
  options: readonly SelectOption<Value>[];
  /** Those that never were among the options stay chosen. */
  value: readonly Value[];
  onChange(value: Value[]): void;
  /** Stands in place of the list when there are no options. */
  empty?: ReactNode;
  disabled?: boolean;
  /** More options than this get a filter. */
  filterAbove?: number;
  /** Further controls in the row of a chosen option, such as its role. */
  beside?(value: Value): ReactNode;
}

/** Multiple choice. A long list gets a filter, and is drawn further as somebody scrolls. */
export function CheckList<Value extends string>(props: CheckListProps<Value>) {
  const { label, hint, value, onChange, empty, disabled, beside } = props;
  const t = useFormText();
  const nameOf = useNamesakes(props.options.map(({ label }) => label));
  const offered = props.options.map((one) => ({ ...one, label: nameOf(one.value, one.label) }));
  const options = [...useGoneOptions(offered, value), ...offered];
  const [filter, setFilter] = useState('');
  const [drawn, setDrawn] = useState(DRAWN_AT_ONCE);
  // Counted before filtering, or the filter field would vanish as soon as typing had narrowed the
  // list.
  const hasFilter = options.length > (props.filterAbove ?? FILTER_ABOVE);
  // Once the options become too few for a filter, its field is gone and nobody could clear it, so
  // text left in it is ignored.
  const wanted = hasFilter ? filter.trim() : '';
  const shown = wanted ? options.filter(({ label }) => containsFolded(label, wanted)) : options;
  const chosen = new Set(value);
  // Works on the whole `value`, not on the rows shown, so choices that the filter hides are kept.
  // A new choice goes to the end, which makes the order that of ticking.
  const choose = (one: Value, isChosen: boolean) =>
    onChange(isChosen ? [...value, one] : value.filter((other) => other !== one));

  function drawMore({ currentTarget: list }: UIEvent<HTMLElement>) {
    // The pixels still hidden below the visible part. With a scroll height of 3000, scrolled to
    // 2500 in a list 300 high, 200 are left; that is less than one list height, so the rows drawn
    // go from 100 to 200 before the end is reached.
    const below = list.scrollHeight - list.scrollTop - list.clientHeight;
    // The second condition stops the growth once every row that passes the filter is drawn.
    if (below < list.clientHeight && drawn < shown.length) setDrawn(drawn + DRAWN_AT_ONCE);
  }

  return (
    <fieldset className="app-check-list" disabled={disabled}>
      <legend>
        {label} <span>({value.length})</span>
      </legend>
      {hasFilter && (
        <SearchInput
          size="sm"
          label={`${t('filter')}: ${label}`}
          placeholder={t('filter')}
          value={filter}
          onChange={setFilter}
        />
      )}
      {shown.length === 0 ? (
        <p className="app-note">{wanted ? t('noMatch') : (empty ?? t('nothingToChoose'))}</p>
      ) : (
        <ul onScroll={drawMore}>
          {shown.slice(0, drawn).map((option) => (
            <li key={option.value}>
              {/* biome-ignore lint/a11y/noLabelWithoutControl: the box is a button */}
              <label>
                <Checkbox
                  label={option.label}
                  checked={chosen.has(option.value)}
                  disabled={option.disabled}
                  onChange={(isChosen) => choose(option.value, isChosen)}
                />
                <bdi>{option.label}</bdi>
              </label>
              {chosen.has(option.value) && beside?.(option.value)}
            </li>
          ))}
        </ul>
      )}
      {hint && <small className="app-note">{hint}</small>}
    </fieldset>
  );
}
