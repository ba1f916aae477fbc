/*
 * An empty function: it takes a company and stores nothing.
 */
import type { CompanyContext } from '#service/frame/context.ts';

export function addSampleContactLists(_company: CompanyContext): void {}
