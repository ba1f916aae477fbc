/*
 * Serves reading and changing a company's mail brand. A PUT separates the version the client saw
 * from the changed fields, so that changeMailBrand can refuse a save made over a newer brand.
 */
import { BRAND_CALLS } from '#contracts/mail/settings/brand-calls.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { changeMailBrand, mailBrandOf } from './brand.ts';

export function serveBrand({ company }: AreaHost): void {
  const serve = serving(company, BRAND_CALLS);
  serve('GET mail/brand', requires('marketing.read', 'marketing.admin'), (c) => mailBrandOf(c.var));
  serve('PUT mail/brand', requires('marketing.update'), (c, { input }) => {
    const { version, ...changes } = input;
    return changeMailBrand(c.var, changes, version);
  });
}
