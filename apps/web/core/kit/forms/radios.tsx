import { type CSSProperties, type ReactNode, useId } from 'react';
import { classNames } from '#core/kit/styles/class-names.ts';
import './forms.css';
import './radios.css';

interface Option<Value extends string> {
  value: NoInfer<Value>;
  disabled?: boolean;
  /** Shown on hover. */
  tip?: string;
}

interface Choice<Value extends string> {
  value: Value | undefined;
  onChange(value: NoInfer<Value>): void;
  /** Pressing what is chosen already then counts as well. */
  actsAgain?: boolean;
}

interface RadiosProps<Value extends string> extends Choice<Value> {
  /** Where no legend stands around them. */
  label?: string;
  /** With `app-radios-drawn`, what an option draws takes the place of its circle. */
  className?: string;
  style?: CSSProperties;
  options: readonly (Option<Value> & { label: ReactNode })[];
}

/** One of a few, however they look: one stop for the keyboard, where the arrows lead on. */
export function Radios<Value extends string>(props: RadiosProps<Value>) {
  const { label, className, style, options, value, onChange, actsAgain } = props;
  const name = useId();
  const named = label && { role: 'radiogroup', 'aria-label': label };
  return (
    <div className={classNames('app-radios', className)} style={style} {...named}>
      {options.map((option) => (
        <label key={option.value} className="app-check-field" data-tip={option.tip}>
          <input
            type="radio"
            name={name}
            checked={option.value === value}
            disabled={option.disabled}
            onChange={() => onChange(option.value)}
            onClick={() => actsAgain && option.value === value && onChange(value)}
          />
          {option.label}
        </label>
      ))}
    </div>
  );
}

interface RadioCardsProps<Value extends string> extends Choice<Value> {
  label: string;
  options: readonly (Option<Value> & { label: string; note?: string; icon?: ReactNode })[];
  columns?: number;
}

/** For choices that take a few words each, or an icon. */
export function RadioCards<Value extends string>(props: RadioCardsProps<Value>) {
  const { options, columns, ...choice } = props;
  const drawn = options.map(({ label, note, icon, ...option }) => ({
    ...option,
    label: (
      <>
        {icon}
        <span>
          <span>{label}</span>
          {note && <small className="app-note">{note}</small>}
        </span>
      </>
    ),
  }));
  return (
    <Radios
      {...choice}
      className="app-radios-drawn app-radio-cards"
      style={{ '--columns': columns }}
      options={drawn}
    />
  );
}

interface RadioColoursProps<Value extends string> extends Choice<Value> {
  label: string;
  options: readonly (Option<Value> & { label: string; colour: string })[];
}

export function RadioColours<Value extends string>({
  options,
  ...choice
}: RadioColoursProps<Value>) {
  const drawn = options.map(({ label, colour, ...option }) => ({
    ...option,
    label: <i role="img" aria-label={label} style={{ background: colour }} />,
  }));
  return <Radios {...choice} className="app-radios-drawn app-radio-colours" options={drawn} />;
}
