import { z } from 'zod';
import { visibleName } from '#contracts/names.ts';
import { MAX_PASSWORD_LENGTH, SHORTEST_PASSWORD } from './password-length.ts';

export const EmailAddress = z.string().trim().toLowerCase().max(254).pipe(z.email());
export const PersonName = visibleName({ min: 2, max: 120 });
export const NewPassword = z.string().min(SHORTEST_PASSWORD).max(MAX_PASSWORD_LENGTH);
