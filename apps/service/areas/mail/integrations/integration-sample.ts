/*
 * Adds nothing: the function takes a company and returns at once.
 */
import type { CompanyContext } from '#service/frame/context.ts';

export function addSampleMailIntegrations(_company: CompanyContext): void {}
