/*
 * Declares the calls that preview a design, check imported HTML and show the template gallery.
 */
import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import { LANGUAGES } from '#contracts/language.ts';
import {
  DesignInput,
  type HtmlImportCheck,
  PreviewOptions,
  type PreviewResult,
} from './design-preview.ts';
import type { GalleryTemplate } from './templates.ts';

const GalleryPreviewQuery = z.object({
  lang: z.enum(LANGUAGES).default('en'),
  device: z.enum(['desktop', 'mobile']).optional(),
});

/**
 * `html` is optional and nullable in `DesignInput`. The two `unwrap()` calls peel off both layers,
 * so an import must bring a string but keeps the same length limit.
 */
export const DESIGN_CALLS = {
  'POST mail/preview': takes(
    z.object({ ...DesignInput.shape, ...PreviewOptions.shape }),
  ).gives<PreviewResult>(),
  'POST mail/html/import': takes(
    z.object({ html: DesignInput.shape.html.unwrap().unwrap() }),
  ).gives<HtmlImportCheck>(),
  'GET mail/templates/gallery': gives<{ items: GalleryTemplate[] }>(),
  'GET mail/templates/gallery/:key/preview': takes(GalleryPreviewQuery).gives<{ html: string }>(),
};
export type DesignCalls = typeof DESIGN_CALLS;
