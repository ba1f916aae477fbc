/*
 * Adds no sample sign-up forms, as its one function is empty.
 */
import type { CompanyContext } from '#service/frame/context.ts';

export function addSampleSignupForms(_company: CompanyContext): void {}
