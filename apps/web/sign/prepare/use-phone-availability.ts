/*
 * Reads the service's phone availability as a resource, with the API client as its only
 * dependency.
 */
import type { DraftCalls } from '#contracts/sign/draft-calls.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useSignApi } from '#sign/sign-api.ts';

export function usePhoneAvailability() {
  const api = useSignApi();
  return useResource(() => api.calls<DraftCalls>()('GET sign/phone-availability')(), [api]);
}
