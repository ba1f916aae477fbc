/*
 * Builds the addresses of agreements and opens them, with the status deciding where. A draft
 * leaves the present page for its prepare step, while any other agreement only sets the `envelope`
 * parameter in the present page's query, so the page below stays.
 */
import { useNavigate, useSearchParams } from 'react-router';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { EnvelopeSummary } from '#contracts/sign/sign.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export type OpenAgreement = (row: Pick<EnvelopeSummary, 'id' | 'status'>) => void;

export function useSignBase(): string {
  return `${companyHomePath(useWorkspace().organizationId)}/sign`;
}

/** Below the company's home. */
export function agreementPath({ id, status }: Parameters<OpenAgreement>[0]): string {
  // The draft e1 gives sign/envelopes/e1/prepare, and once it is sent sign/envelopes/e1.
  return encoded`sign/envelopes/${id}` + (status === 'draft' ? '/prepare' : '');
}

export function useOpenWizard(): (envelopeId: string) => void {
  const base = useSignBase();
  const navigate = useNavigate();
  return (id) => void navigate(base + encoded`/envelopes/${id}/prepare`);
}

/** A draft opens in the wizard, anything else in the panel over the present page. */
export function useAgreementOpener(): OpenAgreement {
  const { go } = useWorkspace();
  const [query, setQuery] = useSearchParams();
  return (row) => {
    if (row.status === 'draft') go(agreementPath(row));
    else if (query.get('envelope') !== row.id)
      setQuery(withParameters(query, { envelope: row.id }));
  };
}

/** Null takes a parameter out. */
export function withParameters(
  query: URLSearchParams,
  changes: Record<string, string | null>,
): URLSearchParams {
  // Works on a copy, because the query passed in can be the router's own object.
  const changed = new URLSearchParams(query);
  for (const [name, value] of Object.entries(changes)) {
    if (value === null) changed.delete(name);
    else changed.set(name, value);
  }
  return changed;
}
