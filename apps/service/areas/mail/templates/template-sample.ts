/*
 * Adds nothing: `addSampleMailTemplates` takes a company and leaves it as it is.
 */
import type { CompanyContext } from '#service/frame/context.ts';

export function addSampleMailTemplates(_company: CompanyContext): void {}
