/*
 * Groups form controls in a fieldset, so that the legend names them together.
 */
import type { ReactNode } from 'react';

export function ChoiceGroup({ legend, children }: { legend: string; children: ReactNode }) {
  return (
    <fieldset className="pp-choice-group">
      <legend>{legend}</legend>
      {children}
    </fieldset>
  );
}
