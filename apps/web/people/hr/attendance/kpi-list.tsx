/*
 * Lists figures with a coloured dot and a label, either as plain text or, when `onPick` is given,
 * as buttons that work as a filter. The chosen key stays with the caller.
 */
import type { ReactNode } from 'react';
import type { Tone } from '#core/kit/styles/tone.ts';
import './kpi-list.css';

/**
 * `Key` ties the figures, `active` and `onPick` together, so a caller gets back just the keys it
 * put in.
 */
export interface Figure<Key extends string = string> {
  key: Key;
  value: ReactNode;
  label: string;
  tone: Tone;
}

interface KpiListProps<Key extends string> {
  figures: readonly Figure<Key>[];
  label: string;
  active?: Key | null;
  /** Makes each figure a filter; pressing the active one gives null. */
  onPick?(key: Key | null): void;
}

export function KpiList<Key extends string>({ figures, label, active, onPick }: KpiListProps<Key>) {
  return (
    <ul className="hr-figures" aria-label={label}>
      {figures.map(({ key, value, label, tone }) => {
        const figure = (
          <>
            <b>{value}</b>{' '}
            <span>
              <i className="vk-dot" data-tone={tone} />
              {label}
            </span>
          </>
        );
        // With "late" active, pressing "late" gives null and pressing "absent" gives "absent".
        const pick = () => onPick?.(key === active ? null : key);
        return (
          <li key={key}>
            {onPick ? (
              <button type="button" aria-pressed={key === active} onClick={pick}>
                {figure}
              </button>
            ) : (
              <div>{figure}</div>
            )}
          </li>
        );
      })}
    </ul>
  );
}
