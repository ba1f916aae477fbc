/*
 * Pairs the calls that list world templates and make a world from one with their body schema and
 * answer types.
 */
import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import { visibleName } from '#contracts/names.ts';
import type { WorldRow, WorldTemplatesAnswer } from './worlds.ts';

const NewWorld = z.object({ templateId: z.string(), name: visibleName({ min: 2, max: 120 }) });

export const WORLD_CALLS = {
  'GET world-templates': gives<WorldTemplatesAnswer>(),
  'POST worlds': takes(NewWorld).gives<WorldRow>(),
};

export type WorldCalls = typeof WORLD_CALLS;
