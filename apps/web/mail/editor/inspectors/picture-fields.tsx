/*
 * Edits the image and logo blocks. Both share the fields for picture, width and link; an image
 * also has a radius and a crop, while only a logo can be left without a picture through a remove
 * handler. Uploaded pictures and those from the library go through `putPicture` with the block's
 * id, whereas a typed address and the other fields report patches through `onType` or `onChoose`.
 */
import { useState } from 'react';
import { BLOCK_LENGTHS, MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { LinkInput } from '#core/kit/forms/link-input.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { MediaPickerDialog } from '#mail/editor/dialogs/media-picker-dialog.tsx';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PropertySelect } from '#mail/editor/fields/choice-inputs.tsx';
import { PropertyNumberInput, PropertyTextInput } from '#mail/editor/fields/property-inputs.tsx';
import { putPicture } from '#mail/editor/put-picture.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import { ImageDrop } from '#mail/settings/media/image-drop.tsx';
import { AlignField, type BlockFieldsProps } from './block-fields.tsx';

export function ImageFields(props: BlockFieldsProps<'image'>) {
  const { block, onType, onChoose } = props;
  const { t } = useEditorText();
  // No `onRemove` is passed for an image, so here a picture can be replaced but not taken away by
  // that handler.
  return (
    <>
      <PictureField {...props} label={t('bBlockImage')} />
      <PropertyTextInput
        label={t('bAltText')}
        value={block.alt}
        onChange={(alt) => onType({ alt })}
        maxLength={BLOCK_LENGTHS.alt.image}
      />
      <WidthField {...props} max={1200} />
      <AlignField {...props} />
      <LinkField {...props} />
      <PropertyNumberInput
        label={t('bRadius')}
        value={block.radius}
        onChange={(radius) => onType({ radius })}
        max={64}
        unit="px"
        optional
      />
      <CropFields block={block} onType={onType} onChoose={onChoose} />
    </>
  );
}

export function LogoFields(props: BlockFieldsProps<'logo'>) {
  const { block, onType, onChoose } = props;
  const { t } = useEditorText();
  // Removing stores `undefined` as the source, the same value that an emptied address gives for a
  // logo.
  return (
    <>
      <PictureField
        {...props}
        label={t('bBlockLogo')}
        onRemove={() => onChoose({ src: undefined })}
      />
      <PropertyTextInput
        label={t('bAltText')}
        value={block.alt}
        onChange={(alt) => onType({ alt })}
        maxLength={BLOCK_LENGTHS.alt.logo}
      />
      <WidthField {...props} max={600} />
      <AlignField {...props} />
      <LinkField {...props} />
    </>
  );
}

/**
 * Covers what the two blocks have in common, so the shared fields may only use entries that both
 * have.
 */
type PictureProps = BlockFieldsProps<'image' | 'logo'>;

/** Uploaded, from the library or, for those who know one, by its address. */
function PictureField({
  block,
  label,
  onType,
  onRemove,
}: PictureProps & { label: string; onRemove?: () => void }) {
  const { t } = useEditorText();
  const readOnly = useReadOnly();
  // The dialog is mounted only while this is true, so each opening starts with fresh state.
  const [isChoosing, setChoosing] = useState(false);
  // An emptied address means two things: a logo gets `undefined`, an image keeps `''`. The input
  // itself shows an absent source as empty text.
  return (
    <>
      <ImageDrop
        src={block.src}
        label={label}
        onChange={(media) => putPicture(block.id, media)}
        onLibrary={() => setChoosing(true)}
        onRemove={onRemove}
        disabled={readOnly}
      />
      <details className="mail-more-fields">
        <summary>{t('imageUrlAdvanced')}</summary>
        <PropertyTextInput
          label={t('bImageUrl')}
          dir="ltr"
          value={block.src ?? ''}
          onChange={(src) => onType({ src: block.type === 'logo' ? src || undefined : src })}
          maxLength={MAX_WEB_ADDRESS_LENGTH}
        />
      </details>
      {isChoosing && (
        <MediaPickerDialog
          onClose={() => setChoosing(false)}
          onPick={(url, altText) => {
            setChoosing(false);
            // Takes the same way as an upload, but with an object built from the address and the
            // alternative text of the pick.
            putPicture(block.id, { url, altText });
          }}
        />
      )}
    </>
  );
}

/**
 * The bound comes from the caller, 1200 for an image and 600 for a logo. An emptied width is
 * passed on as `undefined`.
 */
function WidthField({ block, onType, max }: PictureProps & { max: number }) {
  const { t } = useEditorText();
  return (
    <PropertyNumberInput
      label={t('bWidth')}
      value={block.width}
      onChange={(width) => onType({ width })}
      max={max}
      unit="px"
      optional
    />
  );
}

function LinkField({ block, onType }: PictureProps) {
  const { t } = useEditorText();
  // The input needs a string, so an absent link is shown as `''`, and an emptied one is turned
  // back into `undefined` before it is stored.
  return (
    <Field label={t('bLink')}>
      <LinkInput
        placeholder="https://"
        value={block.link ?? ''}
        onChange={(link) => onType({ link: link || undefined })}
        maxLength={MAX_WEB_ADDRESS_LENGTH}
      />
    </Field>
  );
}

/**
 * The presence of `crop` is the switch itself; there is no separate flag. Its presence also
 * decides whether `MobileOverrideEditor` offers an image a height.
 */
function CropFields({ block: { crop }, onType, onChoose }: BlockFieldsProps<'image'>) {
  const { t } = useEditorText();
  // Ticking starts with a height of 240 and the centre in focus. Unticking discards both, so a
  // crop set to 400 at the top comes back as 240 at the centre. An emptied height also becomes
  // 240, while the spread keeps the focus when the height changes, and the other way round.
  return (
    <fieldset className="mail-field-group">
      <legend>{t('stCrop')}</legend>
      <CheckField
        label={t('stCropEnable')}
        checked={crop !== undefined}
        onChange={(crops) =>
          onChoose({ crop: crops ? { height: 240, focus: 'center' } : undefined })
        }
      />
      <small className="app-note">{t('stCropNote')}</small>
      {crop && (
        <>
          <PropertyNumberInput
            label={t('stCropHeight')}
            value={crop.height}
            onChange={(height = 240) => onType({ crop: { ...crop, height } })}
            min={1}
            max={1200}
            unit="px"
          />
          <PropertySelect
            label={t('stCropFocus')}
            value={crop.focus}
            options={[
              ['top', t('stCropTop')],
              ['center', t('stCropCenter')],
              ['bottom', t('stCropBottom')],
            ]}
            onChange={(focus) => onChoose({ crop: { ...crop, focus } })}
          />
        </>
      )}
    </fieldset>
  );
}
