/*
 * Loads the gallery's designs, narrows them by the filters in the address, and lets the reader
 * star, preview or use one. The outer component fetches the list; the inner one holds the filters,
 * the favourites and the previewed design, and passes them to the toolbar, the cards and the
 * dialog. Using a design, from a card or from the dialog, runs the same action, which creates a
 * template and then opens it. Its busy and error states are therefore shared by both places.
 */
import { useState } from 'react';
import type { Language } from '#contracts/language.ts';
import type { GalleryTemplate } from '#contracts/mail/design/templates.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { useTemplateText } from '#mail/templates/template-texts.ts';
import { useOpenTemplate, useTemplatesApi } from '#mail/templates/templates-api.ts';
import { GalleryCard } from './gallery-card.tsx';
import { useGalleryFavourites } from './gallery-favourites.ts';
import { GalleryPreviewDialog } from './gallery-preview-dialog.tsx';
import {
  galleryTemplateCategory,
  kindOf,
  matchesGalleryFilters,
  NO_FILTERS,
} from './gallery-rules.ts';
import { GalleryToolbar } from './gallery-toolbar.tsx';

export function MailTemplateGallery() {
  const api = useTemplatesApi();
  const gallery = useResource(() => api.gallery(), [api]);
  return (
    <ResourceView resource={gallery} keep>
      {({ items }) => <Designs designs={items} />}
    </ResourceView>
  );
}

/**
 * Drawn only once the list has loaded, so its hooks can count on having the designs.
 */
function Designs({ designs }: { designs: readonly GalleryTemplate[] }) {
  const { t, language, galleryCategory } = useTemplateText();
  const { favourites, toggle } = useGalleryFavourites();
  const { use, busy, error } = useDesignUse();
  // Kept in the address and not in component state, so the choice survives a reload of the page.
  const [filters, setFilters] = useAddressFilters(NO_FILTERS);
  // Holds the design itself and not a place in the list, so the dialog stays open even if the
  // design's card drops out of the filtered list.
  const [previewed, setPreviewed] = useState<GalleryTemplate | null>(null);
  // Has to stay below the hooks above, because React needs them called in the same order on each
  // render. An empty gallery gets its own message and no toolbar, as there is nothing to filter.
  if (designs.length === 0) return <EmptyState title={t('galleryEmpty')} />;

  // Any filter that isn't blank counts, including '1' for favourites.
  const isFiltered = Object.values(filters).some(Boolean);
  // The category's name on the screen goes along, so a search finds the word that the reader sees
  // on the chip.
  const shown = designs.filter((design) =>
    matchesGalleryFilters(design, filters, favourites, galleryCategory(design)),
  );
  const clear = () => setFilters(NO_FILTERS);
  // The count is a live region, so a screen reader hears the new number after a filter changes.
  // With no match the list gives way to a message that offers to clear the filters. A card uses
  // the screen's language for the new template, the dialog the one chosen there.
  return (
    <>
      <GalleryToolbar filters={filters} onChange={setFilters} />
      <div className="mail-gallery-count">
        <p aria-live="polite">
          {t('galleryCount', { count: formatMailNumber(shown.length, language) })}
        </p>
        {isFiltered && (
          <Button size="sm" onClick={clear}>
            {t('clearFilters')}
          </Button>
        )}
      </div>
      <InlineError error={error} />
      {shown.length === 0 && (
        <EmptyState
          title={t('galleryNoMatch')}
          action={<SecondaryButton onClick={clear}>{t('clearFilters')}</SecondaryButton>}
        />
      )}
      {shown.length > 0 && (
        <ul className="mail-templates" aria-label={t('templatesGallery')}>
          {shown.map((design) => (
            <GalleryCard
              key={design.key}
              design={design}
              isFavourite={favourites.includes(design.key)}
              busy={busy}
              onFavourite={() => toggle(design.key)}
              onUse={() => use(design, language)}
              onPreview={() => setPreviewed(design)}
            />
          ))}
        </ul>
      )}
      {previewed && (
        <GalleryPreviewDialog
          design={previewed}
          busy={busy}
          error={error}
          onUse={(chosen) => use(previewed, chosen)}
          onClose={() => setPreviewed(null)}
        />
      )}
    </>
  );
}

/** Makes a template of the company from a design, and opens it. */
function useDesignUse() {
  const api = useTemplatesApi();
  const open = useOpenTemplate();
  const { run, busy, error } = useAction();
  function use(design: GalleryTemplate, language: Language): void {
    // Name, description and writing direction all follow the chosen language: with 'ar' the
    // template gets the Arabic name and 'rtl'. `as const` keeps values such as 'rtl' as literal
    // types instead of plain strings.
    const template = {
      fromGallery: design.key,
      name: design.name[language],
      kind: kindOf(design),
      language,
      direction: language === 'ar' ? 'rtl' : 'ltr',
      category: galleryTemplateCategory(design.category),
      description: design.description[language],
    } as const;
    // The editor opens only after the template has been created; if that fails, the reader stays
    // in the gallery and `error` is shown.
    void run(() => api.create(template), { onDone: open });
  }
  return { use, busy, error };
}
