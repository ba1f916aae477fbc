import { useEffect, useState } from 'react';
import type { ImportJob } from '#contracts/mail/audience/contact-imports.ts';
import { useImportApi } from './import-api.ts';

const EVERY_MS = 2000;

/** Asks until the import has ended. On a slow line several questions may be under way. */
export function useImportJob(id: string) {
  const api = useImportApi();
  const [ended, setEnded] = useState<ImportJob>();
  const [isRetrying, setIsRetrying] = useState(false);
  useEffect(() => {
    const visit = new AbortController();
    const { signal } = visit;
    async function ask() {
      try {
        const job = await api.job(id);
        if (signal.aborted) return;
        setIsRetrying(false);
        if (job.status !== 'completed' && job.status !== 'failed') return;
        visit.abort();
        setEnded(job);
      } catch {
        // Whatever it was, the import goes on without this page.
        if (!signal.aborted) setIsRetrying(true);
      }
    }
    const timer = setInterval(ask, EVERY_MS);
    signal.addEventListener('abort', () => clearInterval(timer));
    void ask();
    return () => visit.abort();
  }, [api, id]);
  return { ended, isRetrying };
}
