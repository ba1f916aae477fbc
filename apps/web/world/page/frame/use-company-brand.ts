import { useEffect } from 'react';
import { encoded } from '#contracts/calling/api-paths.ts';
import { BRAND_CHANGED } from '#contracts/company/admin.ts';
import { logger } from '#core/kit/logger.ts';
import { type WorldUiState, worldUiStore } from '#world/state/world-ui-store.ts';

/** Keeps the company's name and logo in the office's store. Without them the page is unbranded. */
export function useCompanyBrand(organizationId: string | null): void {
  useEffect(() => {
    if (!organizationId) return;
    const request = new AbortController();
    const load = async () => {
      const companyBrand = await fetchBrand(organizationId);
      if (!request.signal.aborted) worldUiStore.setState({ companyBrand });
    };
    void load();
    addEventListener(BRAND_CHANGED, load, { signal: request.signal });
    return () => {
      request.abort();
      worldUiStore.setState({ companyBrand: null });
    };
  }, [organizationId]);
}

/** Without credentials: guests are shown it too. */
async function fetchBrand(organizationId: string): Promise<WorldUiState['companyBrand']> {
  try {
    const path = encoded`/api/v1/product/brand/${organizationId}`;
    const answer = await fetch(path, { credentials: 'omit' });
    if (!answer.ok) return null;
    const { name, logoUrl } = await answer.json();
    return { name: String(name ?? ''), logoUrl: typeof logoUrl === 'string' ? logoUrl : null };
  } catch (failure) {
    logger.debug('The company’s brand did not load', failure);
    return null;
  }
}
