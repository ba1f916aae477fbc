/** The text that says why a provider is not available. */
export function reasonKey(reason: string | null) {
  return reason === 'suspended' ? 'reason_suspended' : 'reason_not_configured';
}
