/*
 * Tells the mail pages which provider hosts a domain's DNS, and gives that provider a translated
 * label.
 */
import { useResource } from '#core/resources/use-resource.ts';
import { useSendingApi } from '#mail/sending/sending-api.ts';
import { useSendingText } from '#mail/sending/sending-texts.ts';
import { knownProvider } from './dns-providers.ts';

/** Who hosts the domain's DNS. Where that cannot be told, everything still works by hand. */
export function useDnsDetection(domain: string) {
  const api = useSendingApi();
  const { state, data } = useResource(() => api.detect({ domain }), [api, domain]);
  // A failed request also yields null, so callers need isDetecting to tell it from one still
  // running.
  return { detection: state === 'ready' ? data : null, isDetecting: state === 'loading' };
}

export function useDnsProviderLabel(): (code: string | null | undefined) => string {
  const { t } = useSendingText();
  return (code) => {
    const provider = knownProvider(code);
    // Codes outside the rules table arrive here as "unknown", so no text key is built from a
    // foreign code.
    return t(provider === 'unknown' ? 'yourDnsProvider' : `provider_${provider}`);
  };
}
