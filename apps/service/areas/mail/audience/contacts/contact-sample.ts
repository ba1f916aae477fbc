/*
 * Exports an addSampleContacts that does nothing and stores no contacts.
 */
import type { CompanyContext } from '#service/frame/context.ts';

export function addSampleContacts(_company: CompanyContext): void {}
