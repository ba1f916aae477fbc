/*
 * Edits how the widget presents itself: names, accent colour, theme, language and pictures. The
 * two halves save differently. Names and choices are bound through design.field and change the
 * design, while pictures go straight to the API for a widget that already exists, and the answer
 * is passed to showImages.
 */
import { WIDGET_LENGTHS } from '#contracts/support/support-limits.ts';
import type { WidgetAssetKind } from '#contracts/support/widget.ts';
import { DEFAULT_WIDGET_ACCENT } from '#contracts/support/widget-colours.ts';
import { OpenChoiceField } from '#support/settings/kit/choice-fields.tsx';
import { TextField } from '#support/settings/kit/fields.tsx';
import { ImageUploadField } from '#support/settings/kit/pictures/image-upload-field.tsx';
import { NameField } from '#support/settings/kit/records/name-fields.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { ColourField } from './designer-fields.tsx';
import type { WidgetDesign } from './use-widget-design.ts';

/**
 * The field call is spread last, so what it returns wins over a prop of the same name written
 * before it. The problem texts appear only when problems exist and name that field.
 */
export function IdentityStep({ design }: { design: WidgetDesign }) {
  const { sa } = useSupportAdminText();
  const { field, problems } = design;
  return (
    <>
      <div className="sups-field-row">
        <NameField {...field('name')} problem={problems?.name && sa('required')} />
        <TextField
          label={sa('brandName')}
          dir="auto"
          maxLength={WIDGET_LENGTHS.brandName}
          {...field('brandName')}
        />
      </div>
      <div className="sups-field-row">
        <ColourField
          label={sa('accent')}
          hint={sa('accentHint')}
          fallback={DEFAULT_WIDGET_ACCENT}
          problem={problems?.accent && sa('colourInvalid')}
          {...field('accent')}
        />
        <OpenChoiceField
          label={sa('theme')}
          choices={['light', 'dark', 'auto']}
          prefix="theme_"
          {...field('theme')}
        />
        <OpenChoiceField
          label={sa('language')}
          choices={['auto', 'ar', 'en']}
          prefix="language_"
          {...field('language')}
        />
      </div>
      <WidgetImages design={design} kinds={['logoLight', 'logoDark', 'aiAvatar']} />
    </>
  );
}

/**
 * The kinds decide which pictures are offered, and each kind serves as text key, asset key and API
 * argument at once. The promises are returned to ImageUploadField, so it can wait for the result;
 * showImages runs only after the request succeeds.
 */
export function WidgetImages({
  design,
  kinds,
}: {
  design: WidgetDesign;
  kinds: WidgetAssetKind[];
}) {
  const { sa } = useSupportAdminText();
  const { widgets } = useSupportApi();
  const { saved, showImages } = design;
  // Pictures are stored under the widget's id, which an unsaved widget does not have, so a note
  // takes the place of the upload fields until then.
  if (!saved) return <small className="app-note">{sa('imagesAfterCreate')}</small>;
  return (
    <>
      <div className="sups-field-row">
        {kinds.map((kind) => (
          <ImageUploadField
            key={kind}
            label={sa(kind)}
            imageUrl={saved.assets[kind]}
            onUpload={(body) => widgets.saveAsset(saved.id, kind, body).then(showImages)}
            onRemove={() => widgets.removeAsset(saved.id, kind).then(showImages)}
          />
        ))}
      </div>
      <small className="app-note">
        {sa('imageRules')} {sa('imagesGoLive')}
      </small>
    </>
  );
}
