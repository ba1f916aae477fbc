/*
 * Holds one function with an empty body: calling it adds no segments.
 */
import type { CompanyContext } from '#service/frame/context.ts';

export function addSampleSegments(_company: CompanyContext): void {}
