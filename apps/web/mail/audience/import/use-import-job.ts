import { useEffect, useState } from 'react';
import type { ImportJob } from '#contracts/mail/audience/contact-imports.ts';
import { useInterval } from '#core/async/use-interval.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { useImportApi } from './import-api.ts';

const EVERY_MS = 2000;

/** Asks until the import has ended. On a slow line several questions may be under way. */
export function useImportJob(id: string) {
  const api = useImportApi();
  const [ended, setEnded] = useState<ImportJob>();
  const [isRetrying, setIsRetrying] = useState(false);
  const ask = useSteadyCallback(async () => {
    // Whatever it was that failed, the import goes on without this page.
    const job = await api.job(id).catch(() => undefined);
    setIsRetrying(!job);
    if (job?.status === 'completed' || job?.status === 'failed') setEnded(job);
  });
  useEffect(() => void ask(), [ask]);
  useInterval(ask, ended ? null : EVERY_MS);
  return { ended, isRetrying };
}
