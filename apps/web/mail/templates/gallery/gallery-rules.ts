/*
 * Decides which gallery designs pass the filters, which kind a design has, and which category its
 * template gets. The functions are pure: the caller brings the filters, the starred keys and the
 * category's name on the screen.
 */
import {
  GALLERY_CATEGORIES,
  type GalleryCategory,
  type GalleryTemplate,
  type MailKind,
  type MailTemplateCategory,
} from '#contracts/mail/design/templates.ts';
import { containsFolded } from '#rules/texts/search-matching.ts';

/** As they stand in the address. */
export const NO_FILTERS = { q: '', category: '', kind: '', favourites: '' };
/**
 * Every filter is a string, favourites too, and a blank one means that the filter is off.
 */
export type GalleryFilters = typeof NO_FILTERS;

/**
 * Typed as a full record, so a new gallery category doesn't compile until it has a template
 * category here.
 */
const TEMPLATE_CATEGORIES: Record<GalleryCategory, MailTemplateCategory> = {
  ecommerce: 'sale',
  saas: 'product',
  corporate: 'announcement',
  real_estate: 'announcement',
  hospitality: 'sale',
  travel: 'sale',
  education: 'newsletter',
  healthcare: 'announcement',
  beauty_fashion: 'sale',
  events: 'event',
  newsletter: 'newsletter',
  product_launch: 'product',
  seasonal: 'sale',
  welcome: 'welcome',
  reengagement: 'follow_up',
  service: 'announcement',
  transactional: 'transactional',
};

/** Of the template that a design becomes. */
export function galleryTemplateCategory(category: string): MailTemplateCategory {
  // Looking the text up in the list narrows it to a known category: 'travel' becomes 'sale', while
  // 'gardening' isn't found and ends as 'blank'.
  const known = GALLERY_CATEGORIES.find((one) => one === category);
  return known ? TEMPLATE_CATEGORIES[known] : 'blank';
}

export function kindOf({ kind }: GalleryTemplate): MailKind {
  return kind ?? 'marketing';
}

/** The search finds words of both languages, and the category's name on the screen. */
export function matchesGalleryFilters(
  design: GalleryTemplate,
  { q, category, kind, favourites: isFavourite }: GalleryFilters,
  favourites: readonly string[],
  categoryName: string,
): boolean {
  // The filters add up: a design has to pass each one that is set. The cheap comparisons come
  // before the text search.
  if (category && design.category !== category) return false;
  if (kind && kindOf(design) !== kind) return false;
  if (isFavourite && !favourites.includes(design.key)) return false;
  const { name, description, style, key, tags } = design;
  // The parts are joined into one text, so a search for several words can also match across the
  // border of two neighbouring parts.
  const text = [
    name.en,
    name.ar,
    description.en,
    description.ar,
    style,
    key,
    categoryName,
    ...(tags ?? []),
  ];
  // Trimmed, so that a space typed before or after the word doesn't hide matches. With no search
  // text the design passes.
  return containsFolded(text.join(' '), q.trim());
}
