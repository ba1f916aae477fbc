/*
 * Holds one function with an empty body: calling it adds no automations.
 */
import type { CompanyContext } from '#service/frame/context.ts';

export function addSampleAutomations(_company: CompanyContext): void {}
