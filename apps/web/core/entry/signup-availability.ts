/*
 * Turns the service's answer about sign-up into one shape without missing fields, so callers tell
 * only waiting (null) from an answer.
 */
import { useAnswer } from '#core/async/use-answer.ts';
import { productApi } from '#core/service/product-api.ts';

export interface SignupAvailability {
  available: boolean;
  googleAvailable: boolean;
  country: string | null;
}

/** Null until the service has answered. When it does not, nothing is offered. */
export function useSignupAvailability(): SignupAvailability | null {
  const answer = useAnswer(productApi.auth.signupAvailability);
  if (!answer) return null;
  if ('failure' in answer) return { available: false, googleAvailable: false, country: null };
  const { available, googleAvailable, country } = answer.value;
  // A missing `googleAvailable` becomes false and a missing `country` null, so neither reaches
  // callers as undefined.
  return { available, googleAvailable: Boolean(googleAvailable), country: country ?? null };
}
