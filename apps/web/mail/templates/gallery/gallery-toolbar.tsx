/*
 * Draws the gallery's search field, its category and kind lists and the favourites box. It keeps
 * nothing itself: the values come from the filters passed in, and each change goes straight back
 * to the parent, which has to return the new filters for the control to show them.
 */
import { GALLERY_CATEGORIES } from '#contracts/mail/design/templates.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import { useTemplateText } from '#mail/templates/template-texts.ts';
import type { GalleryFilters } from './gallery-rules.ts';

interface GalleryToolbarProps {
  filters: GalleryFilters;
  /**
   * Carries only the field that changed, so the receiver has to merge it with the other filters
   * and not replace them.
   */
  onChange(changes: Partial<GalleryFilters>): void;
}

export function GalleryToolbar({ filters, onChange }: GalleryToolbarProps) {
  const { t } = useTemplateText();
  // The favourites box translates between a boolean and the filter's text: ticked sends '1',
  // unticked sends the blank value that turns the filter off. Marketing and transactional are the
  // two kinds offered.
  return (
    <search className="mail-search" aria-label={t('search')}>
      <SearchInput
        label={t('searchTemplates')}
        placeholder={t('searchTemplates')}
        value={filters.q}
        onChange={(q) => onChange({ q })}
      />
      <Select
        label={t('category')}
        placeholder={t('allCategories')}
        value={filters.category}
        onChange={(category) => onChange({ category })}
        options={GALLERY_CATEGORIES.map((value) => ({
          value,
          label: t(`galleryCategory_${value}`),
        }))}
      />
      <Select
        label={t('galleryKindFilter')}
        placeholder={t('galleryAllKinds')}
        value={filters.kind}
        onChange={(kind) => onChange({ kind })}
        options={[
          { value: 'marketing', label: t('kind_marketing') },
          { value: 'transactional', label: t('kind_transactional') },
        ]}
      />
      <CheckField
        label={t('favouritesOnly')}
        checked={filters.favourites !== ''}
        onChange={(isOn) => onChange({ favourites: isOn ? '1' : '' })}
      />
    </search>
  );
}
