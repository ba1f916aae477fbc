/*
 * Offers the same function name, but adds nothing to the company.
 */
import type { CompanyContext } from '#service/frame/context.ts';

export function addSampleTransactional(_company: CompanyContext): void {}
