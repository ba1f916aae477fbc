/*
 * Offers the backgrounds as a row of pictures to choose from and reports the value of the chosen
 * one. The choices are put together on each render, with labels in the current language, and the
 * parent holds the value.
 */
import { Building2 } from 'lucide-react';
import { RadioPictures } from '#core/kit/forms/radio-pictures.tsx';
import {
  backgroundThumbUrl,
  PLAIN_BACKGROUND,
  WORLD_BACKGROUNDS,
} from '#rules/office/catalogue/backgrounds.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';

interface BackdropPickerProps {
  value: string;
  onChange(value: string): void;
  /** For a personal choice, where the empty value follows the office. Else it means no picture. */
  follow?: boolean;
  /** The office's own background. */
  officeId?: string;
}

export function BackdropPicker({ value, onChange, follow, officeId = '' }: BackdropPickerProps) {
  const { t, language } = useWorldText();
  // Listed just with `follow`; its value is then the empty one.
  const asOffice = {
    value: '',
    label: t('worldBackgroundOffice'),
    picture: backgroundThumbUrl(officeId),
    fallback: <Building2 />,
  };
  // With `follow` the empty value is taken by the office's choice, so plain needs a value of its
  // own.
  const plain = {
    value: follow ? PLAIN_BACKGROUND : '',
    label: t('worldBackgroundPlain'),
    picture: null,
  };
  const pictures = WORLD_BACKGROUNDS.map(({ id, name, nameAr }) => ({
    value: id,
    label: language === 'ar' ? nameAr : name,
    picture: backgroundThumbUrl(id),
  }));
  return (
    <RadioPictures
      label={t('worldBackgroundHeading')}
      shape="wide"
      options={[...(follow ? [asOffice] : []), plain, ...pictures]}
      value={value}
      onChange={onChange}
    />
  );
}
