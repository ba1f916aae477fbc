/*
 * Length is the one rule for a newly chosen password: 8 to 1024, both included.
 */
import { z } from 'zod';
import { MAX_PASSWORD_LENGTH, SHORTEST_PASSWORD } from './password-length.ts';

export const NewPassword = z.string().min(SHORTEST_PASSWORD).max(MAX_PASSWORD_LENGTH);
