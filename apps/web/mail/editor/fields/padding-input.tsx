/*
 * Edits the four paddings of a box, either each alone or all as one. The values belong to the
 * parent and every change is reported as a complete box; only the link between the sides is kept
 * here.
 */
import { useState } from 'react';
import type { BoxPadding } from '#contracts/mail/design/email-blocks.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { evenPadding } from '#rules/mail/design/block-rules.ts';

const SIDES = [
  ['top', 'bPaddingTop'],
  ['right', 'bPaddingRight'],
  ['bottom', 'bPaddingBottom'],
  ['left', 'bPaddingLeft'],
] as const;

interface PropertyPaddingInputProps {
  label?: string;
  value: BoxPadding | undefined;
  onChange(value: BoxPadding): void;
  /** What an unset one shows on every side. */
  fallback?: number;
}

export function PropertyPaddingInput(props: PropertyPaddingInputProps) {
  const { value, onChange, fallback = 0 } = props;
  const { t } = useEditorText();
  const shown = value ?? evenPadding(fallback);
  // Read once, on mount: 10 on every side starts linked, 10 and 20 in turn starts unlinked. Later
  // changes of the value do not move the tick.
  const [isLinked, setLinked] = useState(SIDES.every(([side]) => shown[side] === shown.top));

  // An unlinked change copies the shown sides, so the first edit of an unset padding also stores
  // the fallback for the other three.
  function change(side: keyof BoxPadding, size: number) {
    onChange(isLinked ? evenPadding(size) : { ...shown, [side]: size });
  }

  return (
    <fieldset className="mail-padding">
      <legend>{props.label ?? t('bPadding')}</legend>
      <CheckField
        label={t('bLockPadding')}
        checked={isLinked}
        onChange={(linked) => {
          setLinked(linked);
          // Linking levels the sides to the top one at once: 10, 20, 30, 40 becomes 10 all round.
          // Unlinking reports nothing.
          if (linked) onChange(evenPadding(shown.top));
        }}
      />
      <div>
        {SIDES.map(([side, label]) => (
          <span key={side}>
            <NumberInput
              aria-label={t(label)}
              className="app-input-sm"
              percent="never"
              min={0}
              max={120}
              value={shown[side]}
              onChange={(size) => change(side, size ?? 0)}
            />
            <small aria-hidden="true">{t(label)}</small>
          </span>
        ))}
      </div>
    </fieldset>
  );
}
