/*
 * Sets the logo by upload, by a pick from the library in a dialog, or by a typed address. The id
 * and the address are reported together each time, so they cannot end up describing different
 * pictures: a library picture sets both, a typed address clears the id, and removal clears both.
 * The only state held here is whether the dialog is open.
 */
import { useState } from 'react';
import { MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';
import type { MailBrand } from '#contracts/mail/settings/brand.ts';
import type { MailMedia } from '#contracts/mail/settings/media.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { ImageDrop } from '#mail/settings/media/image-drop.tsx';
import { MailMediaLibrary } from '#mail/settings/media/media-library.tsx';
import { useSettingsText } from '#mail/settings/settings-texts.ts';

interface LogoFieldProps {
  brand: MailBrand;
  /**
   * Pick makes both keys required, so a caller cannot change one and forget the other.
   */
  onChange(changes: Pick<MailBrand, 'logoMediaId' | 'logoUrl'>): void;
  disabled: boolean;
}

/** A picture of the library, or one that lies elsewhere. */
export function LogoField({ brand, onChange, disabled }: LogoFieldProps) {
  const { t } = useSettingsText();
  const mayUpload = useMay()('marketing.create');
  const [isChoosing, setChoosing] = useState(false);
  // The id tells which kind of logo this is. Typing 'h' while a library picture is set gives a
  // null id and the address 'h', so the picture is let go at the first key.
  const { logoMediaId, logoUrl } = brand;

  // Takes a picture from an upload as well as from the dialog; where the dialog is not open,
  // closing it changes nothing.
  function choose({ id, url }: MailMedia) {
    onChange({ logoMediaId: id, logoUrl: url });
    setChoosing(false);
  }

  return (
    <>
      <ImageDrop
        label={t('logo')}
        src={logoUrl}
        onChange={choose}
        onLibrary={() => setChoosing(true)}
        onRemove={() => onChange({ logoMediaId: null, logoUrl: null })}
        disabled={disabled}
      />
      <details>
        <summary>{t('useLogoUrl')}</summary>
        <Field label={t('logoUrl')}>
          <TextInput
            type="url"
            dir="ltr"
            maxLength={MAX_WEB_ADDRESS_LENGTH}
            // The library's own addresses are none that anybody would type.
            value={logoMediaId ? '' : (logoUrl ?? '')}
            onChange={(url) => onChange({ logoMediaId: null, logoUrl: url })}
          />
        </Field>
      </details>
      {isChoosing && (
        <Dialog
          size="lg"
          title={t('chooseFromLibrary')}
          closeLabel={t('close')}
          onClose={() => setChoosing(false)}
        >
          <MailMediaLibrary canUpload={mayUpload} canDelete={false} onPick={choose} />
        </Dialog>
      )}
    </>
  );
}
