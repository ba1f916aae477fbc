/*
 * Draws options as pictures with a label below the markup of `Radios`, which keeps the choosing
 * and the keyboard. Each option becomes an image or its fallback, and the chosen one gets a check
 * mark.
 */
import { Check } from 'lucide-react';
import type { ReactNode, SyntheticEvent } from 'react';
import { Radios } from './radios.tsx';
import './radio-pictures.css';

interface RadioPicturesProps<Value extends string> {
  label: string;
  shape: 'square' | 'portrait' | 'wide';
  options: readonly {
    /**
     * `NoInfer` leaves the type to `value`, so an option outside it is a type error.
     */
    value: NoInfer<Value>;
    label: string;
    picture: string | null | undefined;
    /** Shown when there is no picture at all, not when one fails to load. */
    fallback?: ReactNode;
  }[];
  value: Value | undefined;
  onChange(value: NoInfer<Value>): void;
}

export function RadioPictures<Value extends string>(props: RadioPicturesProps<Value>) {
  const { shape, options, ...choice } = props;
  const drawn = options.map(({ value, label, picture, fallback }) => ({
    value,
    label: (
      <>
        <span className="app-picture">
          {picture ? (
            <img key={picture} src={picture} alt="" loading="lazy" onError={hideImage} />
          ) : (
            fallback
          )}
          {value === props.value && <Check strokeWidth={3} />}
        </span>
        {label}
      </>
    ),
  }));
  const className = `app-radios-drawn app-radio-pictures app-radio-pictures-${shape}`;
  return <Radios {...choice} className={className} options={drawn} />;
}

/**
 * Set on the element itself, where React does not know of it. The image is keyed by its address,
 * so another picture gets a new element that is not hidden.
 */
function hideImage(event: SyntheticEvent<HTMLImageElement>): void {
  event.currentTarget.hidden = true;
}
