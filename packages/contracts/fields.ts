import { z } from 'zod';
import { MAX_EMAIL_LENGTH } from '#contracts/email-address.ts';
import { TIME_PATTERN } from '#contracts/times-of-day.ts';
import type { WholeRange } from '#contracts/whole-range.ts';

export const id = z.guid();
/** Names something of the world document: a floor, room, zone, seat or entity. */
export const key = z.string().min(1).max(160);
export const moment = z.iso.datetime({ offset: true });
export const timeOfDay = z.string().regex(TIME_PATTERN);
export const timeZone = z.string().min(1).max(60);
export const emailAddress = z.email().max(MAX_EMAIL_LENGTH);
export const visitLength = whole(60, 480);
export const version = z.int().min(0).optional();
/** Every change says which version its maker has seen. */
export const Versioned = z.object({ version: z.int() });

/** A record that other services keep without a version: there the last save wins. */
export interface LooselyVersioned {
  /** @ours */
  version?: number;
}

export function whole(min: number, max: number) {
  return z.int().min(min).max(max);
}

export function wholeIn({ min, max }: WholeRange) {
  return whole(min, max);
}

export function text(max: number) {
  return z.string().trim().max(max);
}

export function flag(byDefault: boolean) {
  return z.boolean().default(byDefault);
}

export function orNull<Value extends z.ZodType>(value: Value) {
  return value.nullable().default(null);
}

export function listOf<Item extends z.ZodType>(item: Item, max: number) {
  return z
    .array(item)
    .max(max)
    .default(() => []);
}

/** A number of days in an address, where all is text. Far more would lead back to no date. */
export const daysInAddress = z.string().regex(/^\d{1,5}$/);
