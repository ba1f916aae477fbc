/*
 * Checks how the gallery's filters match one sample design, and how a gallery category turns into
 * a template category.
 */
import { expect, test } from 'vitest';
import type { GalleryTemplate } from '#contracts/mail/design/templates.ts';
import {
  type GalleryFilters,
  galleryTemplateCategory,
  matchesGalleryFilters,
  NO_FILTERS,
} from './gallery-rules.ts';

/**
 * Has neither `kind` nor `tags`, so the cases below also cover a design without the optional
 * fields.
 */
const digest: GalleryTemplate = {
  key: 'weekly',
  name: { en: 'The week', ar: 'الأسبوع' },
  description: { en: 'Five stories', ar: 'خمس قصص' },
  style: 'digest',
  category: 'newsletter',
};

// ' NEWSLETTERS ' matches through the category name given below, once trimmed and folded. The two
// Arabic spellings differ only in the hamza on the alef, and both must match. The favourites case
// fails because the list holds 'other' and not 'weekly'.
test.each<[Partial<GalleryFilters>, boolean]>([
  [{}, true],
  [{ q: ' NEWSLETTERS ' }, true],
  [{ q: 'الأسبوع' }, true],
  [{ q: 'الاسبوع' }, true],
  [{ q: 'month' }, false],
  // A design that says nothing of its kind is marketing.
  [{ kind: 'marketing' }, true],
  [{ kind: 'transactional' }, false],
  [{ category: 'travel' }, false],
  [{ favourites: '1' }, false],
])('%j', (filters, isShown) => {
  const wanted = { ...NO_FILTERS, ...filters };
  expect(matchesGalleryFilters(digest, wanted, ['other'], 'Newsletters')).toBe(isShown);
});

test('an unknown category becomes a blank one', () => {
  expect(galleryTemplateCategory('reengagement')).toBe('follow_up');
  expect(galleryTemplateCategory('gardening')).toBe('blank');
});
