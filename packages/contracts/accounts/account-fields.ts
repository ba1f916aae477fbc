import { z } from 'zod';
import { MAX_EMAIL_LENGTH } from '#contracts/email-address.ts';
import { visibleName } from '#contracts/names.ts';
import { MAX_PASSWORD_LENGTH, SHORTEST_PASSWORD } from './password-length.ts';

export const EmailAddress = z.string().trim().toLowerCase().max(MAX_EMAIL_LENGTH).pipe(z.email());
export const PersonName = visibleName({ min: 2, max: 120 });
export const NewPassword = z.string().min(SHORTEST_PASSWORD).max(MAX_PASSWORD_LENGTH);
