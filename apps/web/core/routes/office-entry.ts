export function loadOfficeEntry() {
  return import('#entry/arrival/member-world-entry.tsx');
}

/** For who knows the office before its address is resolved. The page itself reports a failure. */
export function prepareOffice(organizationId: string, worldId: string): void {
  const preparing = loadOfficeEntry().then(({ headStart }) => headStart(organizationId, worldId));
  void Promise.allSettled([preparing]);
}
