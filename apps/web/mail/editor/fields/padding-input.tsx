import { useState } from 'react';
import type { BoxPadding } from '#contracts/mail/design/email-blocks.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { evenPadding } from '#rules/mail/design/block-rules.ts';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';
import { numberTyped } from './number-rules.ts';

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
  const [isLinked, setLinked] = useState(SIDES.every(([side]) => shown[side] === shown.top));
  const [typed, setTyped] = useState<{ side: keyof BoxPadding; text: string } | null>(null);

  function type(side: keyof BoxPadding, text: string) {
    setTyped({ side, text });
    const size = numberTyped(toLatinDigits(text), { max: 120 }) ?? 0;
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
          if (linked) onChange(evenPadding(shown.top));
        }}
      />
      <div>
        {SIDES.map(([side, label]) => (
          <span key={side}>
            <TextInput
              aria-label={t(label)}
              dir="ltr"
              inputMode="numeric"
              autoComplete="off"
              className="app-input-sm"
              value={typed?.side === side ? typed.text : String(shown[side])}
              onChange={(text) => type(side, text)}
              onBlur={() => setTyped(null)}
            />
            <small aria-hidden="true">{t(label)}</small>
          </span>
        ))}
      </div>
    </fieldset>
  );
}
