/*
 * Maps the addresses of the signing area to its pages. The settings and the wizard stand outside
 * the frame, each with its own surroundings, while the tabs share one `SignFrame`. The larger
 * pages load their code on demand, and `OnDemand` covers that wait in both groups. The overview is
 * loaded by the caller and serves both the count in the navigation and the overview page.
 */
import { Navigate, Outlet, Route, Routes, useParams, useSearchParams } from 'react-router';
import type { SignAreaOverview } from '#contracts/sign/sign.ts';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import type { ResourceState } from '#core/resources/use-resource.ts';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { useSignBase, withParameters } from '#sign/agreements/agreement-links.ts';
import { AgreementList } from '#sign/agreements/list/agreement-list.tsx';
import { SignOverview } from '#sign/agreements/list/sign-overview.tsx';
import { BesideNavigation, OnDemand, SignFrame } from './sign-frame.tsx';
import { SignSettingsRoutes } from './sign-settings-routes.tsx';

/**
 * The second argument is the name of the export to show. These stay outside the component: made
 * during a render, each would be a new component type, and its page would lose its state.
 */
const Prepare = lazyPage(() => import('#sign/prepare/prepare-wizard-page.tsx'), 'Prepare');
const SignTemplatesPage = lazyPage(
  () => import('#sign/agreements/templates/sign-templates-page.tsx'),
  'SignTemplatesPage',
);
const BulkSendPage = lazyPage(
  () => import('#sign/distribution/bulk/bulk-send-page.tsx'),
  'BulkSendPage',
);
const PublicLinksPage = lazyPage(
  () => import('#sign/distribution/links/public-links-page.tsx'),
  'PublicLinksPage',
);

interface SignRoutesProps {
  overview: ResourceState<SignAreaOverview>;
  /** The lists load again when it grows. */
  version: number;
  onCreate?(): void;
}

/**
 * The rest of the address after the parent route tells whether the wizard is open:
 * `envelopes/7/prepare` counts, while `envelopes/7` and `documents` do not.
 */
export function SignRoutes({ overview, version, onCreate }: SignRoutesProps) {
  const base = useSignBase();
  // The wizard may have sent the draft, so what the overview says is out of date after it.
  useReloadOn(useParams()['*']?.endsWith('/prepare') ?? false, overview);
  // One layout element for all the tabs, so the header and navigation stay mounted when going from
  // one to another.
  const frame = <SignFrame waiting={overview.data?.waitingForMe} onCreate={onCreate} />;
  // The wizard takes the page to itself, so the navigation goes beside it and not around it.
  const wizard = (
    <BesideNavigation waiting={overview.data?.waitingForMe}>
      <Prepare />
    </BesideNavigation>
  );
  // The two agreement lists are the same component, and their keys keep the state of one from
  // carrying over to the other. The router picks the most specific path, so the wizard's address
  // does not end in the redirect for an envelope. An unknown address goes to the base and is
  // replaced in the history, so going back does not return to it.
  return (
    <Routes>
      <Route
        element={
          <OnDemand>
            <Outlet />
          </OnDemand>
        }
      >
        <Route path="settings/*" element={<SignSettingsRoutes />} />
        <Route path="envelopes/:envelopeId/prepare" element={wizard} />
      </Route>
      <Route path="envelopes/:envelopeId" element={<EnvelopeRouteRedirect />} />
      <Route element={frame}>
        <Route index element={<SignOverview {...{ overview, onCreate }} />} />
        <Route path="documents" element={<AgreementList key="all" {...{ version, onCreate }} />} />
        <Route
          path="waiting"
          element={<AgreementList key="mine" fixedView="waiting_for_me" version={version} />}
        />
        <Route path="templates" element={<SignTemplatesPage />} />
        <Route path="bulk" element={<BulkSendPage />} />
        <Route path="links" element={<PublicLinksPage />} />
      </Route>
      <Route path="*" element={<Navigate to={base} replace />} />
    </Routes>
  );
}

/**
 * An envelope is shown over the list of documents, not on a page of its own: `envelopes/7` leads
 * to `documents` with `envelope` set to 7 in the query. Replacing the entry keeps the back button
 * from landing here and being sent forward again.
 */
function EnvelopeRouteRedirect() {
  const base = useSignBase();
  const { envelopeId = null } = useParams();
  const query = withParameters(useSearchParams()[0], { envelope: envelopeId });
  return <Navigate to={`${base}/documents?${query}`} replace />;
}
