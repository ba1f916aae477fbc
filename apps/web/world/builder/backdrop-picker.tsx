import { Building2, Check } from 'lucide-react';
import { useId } from 'react';
import {
  backgroundThumbUrl,
  PLAIN_BACKGROUND,
  WORLD_BACKGROUNDS,
} from '#rules/office/catalogue/backgrounds.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import './backdrop-picker.css';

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
  const group = useId();
  const asOffice = {
    id: '',
    name: t('worldBackgroundOffice'),
    picture: backgroundThumbUrl(officeId),
  };
  const tiles = [
    ...(follow ? [asOffice] : []),
    { id: follow ? PLAIN_BACKGROUND : '', name: t('worldBackgroundPlain'), picture: '' },
    ...WORLD_BACKGROUNDS.map(({ id, name, nameAr }) => ({
      id,
      name: language === 'ar' ? nameAr : name,
      picture: backgroundThumbUrl(id),
    })),
  ];
  return (
    <div className="velkari-backdrops" role="radiogroup" aria-label={t('worldBackgroundHeading')}>
      {tiles.map((tile) => (
        <label key={tile.id} title={tile.name}>
          <input
            type="radio"
            name={group}
            checked={tile.id === value}
            onChange={() => onChange(tile.id)}
          />
          <span className="velkari-backdrop-picture">
            {tile.picture && <img src={tile.picture} alt="" loading="lazy" />}
            {tile === asOffice && <Building2 />}
            {tile.id === value && <Check className="velkari-backdrop-check" />}
          </span>
          {tile.name}
        </label>
      ))}
    </div>
  );
}
