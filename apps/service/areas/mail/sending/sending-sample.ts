/*
 * Takes a company and leaves it unchanged: no sample domains or senders are added.
 */
import type { CompanyContext } from '#service/frame/context.ts';

export function addSampleSending(_company: CompanyContext): void {}
