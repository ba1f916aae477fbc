/*
 * Zod schemas for the email address and the name of a person.
 */
import { z } from 'zod';
import { MAX_EMAIL_LENGTH } from '#contracts/email-address.ts';
import { visibleName } from '#contracts/names.ts';

/**
 * Trimming and lowercasing run first, so surrounding spaces neither count towards the length nor
 * fail the email check.
 */
export const EmailAddress = z.string().trim().toLowerCase().max(MAX_EMAIL_LENGTH).pipe(z.email());
export const PersonName = visibleName({ min: 2, max: 120 });
