/*
 * Draws one gallery design as a list item: a sketch of its layout, its name with a star, a
 * description, its category, and buttons to use or preview it. It holds no state: the parent says
 * whether the design is starred, and hears of each click through a callback.
 */
import type { GalleryTemplate } from '#contracts/mail/design/templates.ts';
import { Button, IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useTemplateText } from '#mail/templates/template-texts.ts';
import { kindOf } from './gallery-rules.ts';
import { GallerySketch } from './gallery-sketch.tsx';

interface GalleryCardProps {
  design: GalleryTemplate;
  isFavourite: boolean;
  /**
   * Blocks only the use button; starring and previewing still work while a template is being made.
   */
  busy: boolean;
  onFavourite(): void;
  onUse(): void;
  onPreview(): void;
}

export function GalleryCard(props: GalleryCardProps) {
  const { design, isFavourite, busy, onFavourite, onUse, onPreview } = props;
  const { t, language, galleryCategory } = useTemplateText();
  // Without this right the use button isn't drawn at all, but the design can still be starred and
  // previewed.
  const mayCreate = useMay()('marketing.create');
  // Also serves as the description of the star and the buttons, whose labels are the same on each
  // card and wouldn't tell a screen reader's user which design is meant.
  const name = design.name[language];
  // The kind gets a chip only when it is transactional. A design that names no kind counts as
  // marketing and shows its category alone.
  return (
    <li className="app-card mail-template-card">
      <GallerySketch style={design.style} />
      <div className="mail-template-title">
        <h2>{name}</h2>
        <IconButton
          label={t(isFavourite ? 'removeFavourite' : 'addFavourite')}
          aria-description={name}
          active={isFavourite}
          icon={<span aria-hidden="true">{isFavourite ? '★' : '☆'}</span>}
          onClick={onFavourite}
        />
      </div>
      <p className="app-note">{design.description[language]}</p>
      <div className="mail-template-actions">
        <Chip tone="info">{galleryCategory(design)}</Chip>
        {kindOf(design) === 'transactional' && (
          <Chip tone="warning">{t('kind_transactional')}</Chip>
        )}
      </div>
      <div className="mail-template-actions">
        {mayCreate && (
          <SecondaryButton size="sm" aria-description={name} disabled={busy} onClick={onUse}>
            {t('useTemplate')}
          </SecondaryButton>
        )}
        <Button size="sm" variant="tertiary" aria-description={name} onClick={onPreview}>
          {t('preview')}
        </Button>
      </div>
    </li>
  );
}
