/*
 * Shows the signing area of a company that has `module.sign`, and an empty page otherwise. The
 * address steers what lies over the lists: `envelope` holds the id of the open detail, while
 * `new=1` is turned into dialog state and then taken out. Changes flow back up from there: the
 * detail reloads the overview and, by a counter, the lists, and a created envelope leads on to the
 * wizard.
 */
import { useEffect, useReducer, useState } from 'react';
import { useSearchParams } from 'react-router';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useNews } from '#core/live/use-news.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useHasModule, useWorkspace } from '#core/session/workspace.tsx';
import { useOpenWizard, withParameters } from './agreements/agreement-links.ts';
import { useAgreementsApi } from './agreements/agreements-api.ts';
import type { EnvelopeDetailProps } from './agreements/detail/envelope-detail.tsx';
import { SignOverview } from './agreements/list/sign-overview.tsx';
import { SignRoutes } from './frame/sign-routes.tsx';
import { NewEnvelopeDialog } from './new-envelope-dialog.tsx';
import { useSignPermissions } from './sign-api.ts';
import { useSignText } from './texts/sign-texts.ts';

/**
 * Loaded on demand: the import runs only once a detail is to be shown, and `PageBoundary` stands
 * around it below.
 */
const EnvelopeDetail = lazyPage<'EnvelopeDetail', EnvelopeDetailProps>(
  () => import('./agreements/detail/envelope-detail.tsx'),
  'EnvelopeDetail',
);

export function SignArea({ compact = false }: { compact?: boolean }) {
  const { s } = useSignText();
  const { organizationId } = useWorkspace();
  // The key mounts the area anew when the company changes, so an open dialog or a list version of
  // one company never carries over to the next.
  if (useHasModule('module.sign')) return <EnabledArea key={organizationId} compact={compact} />;
  return (
    <Page>
      <PageHeader title={s('sign')} lead={s('signLead')} />
      <div data-state="not-enabled">
        <EmptyState title={s('sign')} lead={s('signLead')} />
      </div>
    </Page>
  );
}

function EnabledArea({ compact }: { compact: boolean }) {
  const api = useAgreementsApi();
  const { create } = useSignPermissions();
  const openWizard = useOpenWizard();
  const [query, setQuery] = useSearchParams();
  const overview = useResource(() => api.overview(), [api]);
  useNews(overview.reload);
  // Only a signal: each call adds 1 (0, 1, 2…), and the changed number passed to `SignRoutes`
  // tells the lists to load again.
  const [version, reloadLists] = useReducer((count: number) => count + 1, 0);
  const [request, setRequest] = useNewRequest();
  // Stands below the last hook, because React needs the same hooks in the same order on every
  // render.
  if (compact) return <SignOverview overview={overview} compact />;

  const envelopeId = query.get('envelope');
  // The service's answer wins once it is loaded, even when it is false: with `create` true and
  // `canCreate` false there is no `onCreate`. The member's permission counts only until then.
  const mayCreate = overview.data?.canCreate ?? create;

  function reloadAll() {
    overview.reload();
    reloadLists();
  }

  // Clears the request first, so the dialog is gone by the time the wizard opens for the new
  // envelope.
  function prepare(createdId: string) {
    setRequest(null);
    overview.reload();
    openWizard(createdId);
  }

  return (
    <>
      <SignRoutes
        overview={overview}
        version={version}
        onCreate={mayCreate ? () => setRequest({ fileId: null }) : undefined}
      />
      {envelopeId && (
        <PageBoundary>
          <EnvelopeDetail
            key={envelopeId}
            envelopeId={envelopeId}
            onClose={() => setQuery(withParameters(query, { envelope: null }), { replace: true })}
            onChanged={reloadAll}
          />
        </PageBoundary>
      )}
      {request && (
        <NewEnvelopeDialog
          fileId={request.fileId}
          onClose={() => setRequest(null)}
          onCreated={prepare}
        />
      )}
    </>
  );
}

/** The dialog's state. Other areas open it by "new=1", which is taken out of the address at once. */
function useNewRequest() {
  const { create } = useSignPermissions();
  const [query, setQuery] = useSearchParams();
  const [request, setRequest] = useState<{ fileId: string | null } | null>(null);
  useEffect(() => {
    // Without the permission the parameters stay in the address. `create` is a dependency, so the
    // request is still met if the permission arrives later.
    if (query.get('new') !== '1' || !create) return;
    // The file id must be kept before the next line drops it: `?new=1&file=f7` gives `{ fileId:
    // 'f7' }`, and without `file` it is null.
    setRequest({ fileId: query.get('file') });
    // Replaces the history entry, so that Back does not return to `new=1` and open the dialog
    // again. The effect then runs once more and stops at its first check.
    setQuery(withParameters(query, { new: null, file: null }), { replace: true });
  }, [query, setQuery, create]);
  return [request, setRequest] as const;
}
