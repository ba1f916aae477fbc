/*
 * Takes a company and leaves it unchanged: no sample settings, pictures or brand are added.
 */
import type { CompanyContext } from '#service/frame/context.ts';

export function addSampleMailSettings(_company: CompanyContext): void {}
