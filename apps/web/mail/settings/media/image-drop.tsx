/*
 * Takes one picture from the file picker or from a drop, uploads it and reports the stored record.
 * Both ways meet in take, which calls onChange if the upload gives a picture. The picture on show
 * comes from src, so a new one appears once the parent passes it back.
 */
import { ImagePlus, Images, Trash2 } from 'lucide-react';
import type { MailMedia } from '#contracts/mail/settings/media.ts';
import { ACCEPTED_IMAGE_TYPES } from '#contracts/mail/settings/media.ts';
import { useFileDrop } from '#core/kit/files/use-file-drop.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useMailText } from '#mail/mail-texts.ts';
import { MEDIA_TEXTS } from './media-texts.ts';
import { useMediaUpload } from './use-media-upload.ts';
import './media.css';

export interface ImageDropProps {
  /** The present picture. */
  src?: string | null | undefined;
  /**
   * Serves as the legend, as the name of the file input and as the alternative text of the
   * picture.
   */
  label: string;
  /** Gets the new picture once it is in the library, even if the field is gone by then. */
  onChange(image: MailMedia): void;
  /** Shows a button that leads to the library. */
  onLibrary?: (() => void) | undefined;
  /** Shows a button that takes the picture away. */
  onRemove?: (() => void) | undefined;
  disabled?: boolean | undefined;
}

/** A field for one picture, chosen or dropped. */
export function ImageDrop({ src, label, onChange, onLibrary, onRemove, disabled }: ImageDropProps) {
  const { t } = useMailText(MEDIA_TEXTS);
  const { upload, busy, error } = useMediaUpload();
  // While an upload runs, the buttons and the drop target are all off, so a second picture cannot
  // be started beside the first.
  const isBlocked = disabled || busy;
  const picker = useFilePicker({
    accept: ACCEPTED_IMAGE_TYPES.join(),
    label,
    onFiles: ([file]) => void take(file),
  });
  // A drop may carry no file at all, such as dragged text, hence the check. Of several files the
  // first is taken and the others are ignored.
  const { isOver, dropTarget } = useFileDrop(([file]) => file && void take(file), {
    enabled: !isBlocked,
  });

  // Nothing here stops the wait when the field leaves the page. The onChange it calls is the one
  // of the render that took the file, so that callback should not rely on values that may have
  // changed since.
  async function take(file: File) {
    const image = await upload(file);
    if (image) onChange(image);
  }

  // data-over is undefined rather than false when nothing hovers, because React would write false
  // out as text and the attribute would still be there for a style to match. On the main button,
  // 'uploading' wins over the wording for a present picture.
  return (
    <fieldset className="app-field-group">
      <legend>{label}</legend>
      <div className="mail-image-drop" data-over={isOver || undefined} {...dropTarget}>
        {src ? <img src={src} alt={label} /> : <ImagePlus aria-hidden="true" />}
        {!src && <span>{t('dropImage')}</span>}
        <div className="mail-image-actions">
          {picker.input}
          <SecondaryButton size="sm" disabled={isBlocked} onClick={picker.open}>
            {t(busy ? 'uploading' : src ? 'replaceImage' : 'chooseImage')}
          </SecondaryButton>
          {onLibrary && (
            <Button size="sm" icon={<Images />} disabled={isBlocked} onClick={() => onLibrary()}>
              {t('fromLibrary')}
            </Button>
          )}
          {src && onRemove && (
            <Button size="sm" icon={<Trash2 />} disabled={isBlocked} onClick={() => onRemove()}>
              {t('removeImage')}
            </Button>
          )}
        </div>
      </div>
      <InlineError error={error} />
    </fieldset>
  );
}
