/*
 * Turns the current address into a page through one route table, whose pages mostly come in by
 * `lazyPage`. The host for calls is mounted beside the table and not in it, so moving from one
 * route to another does not take it down. Two pages below `/app/:orgId` are wrapped in
 * `WorkspaceGate` here and get the member and the company from it as props; the other elements in
 * the table get no props and have to find out for themselves what they show. An address that no
 * route fits ends at `/`.
 */
import { Navigate, Route, Routes, useParams } from 'react-router';
import { CallsHost } from '#core/calls/calls-host.tsx';
import { CompanyAddressRoute, RootEntry, WorldRoute } from './company-address-routes.tsx';
import { CompanyRoutes } from './company-routes.tsx';
import { lazyPage } from './lazy-page.tsx';
import { type GateValue, WorkspaceGate } from './workspace-gate.tsx';

/**
 * The `import()` stands inside a function, so evaluating this module does not fetch the page. The
 * second argument is the name of the export to show; rename the component in its own module and
 * this text has to change with it.
 */
const KitGallery = lazyPage(() => import('#core/kit/gallery/kit-gallery.tsx'), 'KitGallery');

const AvatarPreview = lazyPage(
  () => import('#world/character-creator/preview/avatar-preview-page.tsx'),
  'AvatarPreview',
);

const CharacterStudioFrame = lazyPage(
  () => import('#world/character-creator/studio/character-studio-page.tsx'),
  'CharacterStudioFrame',
);

const TemplatePreviewPage = lazyPage(
  () => import('#world/templates/template-preview-page.tsx'),
  'TemplatePreviewPage',
);

const TemplateStudioFrame = lazyPage(
  () => import('#world/templates/template-studio-page.tsx'),
  'TemplateStudioFrame',
);

const MeetingsPage = lazyPage(
  () => import('#communications/meetings/pages/meetings-page.tsx'),
  'MeetingsPage',
);

const GuestMeetingPage = lazyPage(
  () => import('#communications/meetings/pages/guest-meeting-page.tsx'),
  'GuestMeetingPage',
);

const PublicInvoice = lazyPage(
  () => import('#business/finance/public/public-invoice-page.tsx'),
  'PublicInvoice',
);

const GuestVisitPage = lazyPage(
  () => import('#entry/visits/guest-visit-page.tsx'),
  'GuestVisitPage',
);

const SignCeremony = lazyPage(() => import('#sign/ceremony/sign-ceremony.tsx'), 'SignCeremony');

const VerifyPage = lazyPage(() => import('#sign/public/verify-page.tsx'), 'VerifyPage');

const PublicSignPage = lazyPage(
  () => import('#sign/public/public-sign-page.tsx'),
  'PublicSignPage',
);

const PublicOfficeDoor = lazyPage(
  () => import('#entry/visits/door/door-page.tsx'),
  'PublicOfficeDoor',
);

const DesktopContinue = lazyPage(
  () => import('#core/desktop/desktop-continue-page.tsx'),
  'DesktopContinue',
);

const DemoWorld = lazyPage(() => import('#entry/instant/demo/demo-world.tsx'), 'DemoWorld');

const ClaimWorkspacePage = lazyPage(
  () => import('#entry/instant/claim-workspace-page.tsx'),
  'ClaimWorkspacePage',
);

/**
 * The route spreads the gate's value onto this page, so its props are declared as `GateValue`.
 * TypeScript infers no type argument once one is given by hand, which is why the export's name is
 * written twice.
 */
const TeamSetupPage = lazyPage<'TeamSetupPage', GateValue>(
  () => import('#entry/instant/invite-team-page.tsx'),
  'TeamSetupPage',
);

const MemberOnboardingPage = lazyPage<'MemberOnboardingPage', GateValue>(
  () => import('#entry/welcome/member-onboarding-page.tsx'),
  'MemberOnboardingPage',
);

const XrApp = lazyPage(() => import('#xr/entry/page/xr-page.tsx'), 'XrApp');

const XrPairApprove = lazyPage(() => import('#xr/entry/pairing/pairing-page.tsx'), 'XrPairApprove');

/**
 * Every path beyond the entry pages. The more specific path wins, whatever the order. A page made
 * with `lazyPage` needs no wrapping: the loading screen around this table shows meanwhile.
 */
export function ProductRoutes() {
  // `/world/42` fits both `/world/:worldId` and `/:orgSlug/:worldSlug?`, and the fixed word wins.
  // A new fixed path therefore takes that address away from a company whose slug is the same word.
  // `CompanyRoutes` is put in as a value and not as `<CompanyRoutes />`, because `Routes` accepts
  // nothing but routes and fragments as children. The `key` on the welcome page makes it start
  // afresh when the company changes, so nothing typed for one company is carried into another.
  return (
    <>
      <CallsHost />
      <Routes>
        <Route path="/" element={<RootEntry />} />
        <Route path="/xr" element={<XrApp />} />
        <Route path="/xr/pair" element={<XrPairApprove />} />
        <Route path="/visit" element={<GuestVisitPage />} />
        <Route path="/visit/:company" element={<PublicOfficeDoor />} />
        <Route path="/preview/kit" element={<KitGallery />} />
        <Route path="/preview/template/:key" element={<TemplatePreviewPage />} />
        <Route path="/preview/avatar/:kind/:id" element={<AvatarPreview />} />
        <Route path="/preview/template-studio" element={<TemplateStudioFrame />} />
        <Route path="/preview/character-studio" element={<CharacterStudioFrame />} />
        <Route path="/start/world" element={<DemoWorld />} />
        <Route path="/claim" element={<ClaimWorkspacePage />} />
        <Route path="/sign" element={<SignCeremony />} />
        <Route path="/invoice" element={<PublicInvoice />} />
        <Route path="/sign/verify/:verificationId" element={<VerifyPage />} />
        <Route path="/sign/p/:slug" element={<PublicSignPage />} />
        <Route
          path="/app/:orgId/team-setup"
          element={<WorkspaceGate>{(gate) => <TeamSetupPage {...gate} />}</WorkspaceGate>}
        />
        <Route
          path="/app/:orgId/welcome"
          element={
            <WorkspaceGate>
              {(gate) => <MemberOnboardingPage key={gate.organizationId} {...gate} />}
            </WorkspaceGate>
          }
        />
        <Route path="/app/:orgId/world/:worldId?" element={<WorldRoute />} />
        {CompanyRoutes}
        <Route path="/desktop/continue" element={<DesktopContinue />} />
        <Route path="/meetings" element={<MeetingsPage />} />
        <Route path="/meeting/guest" element={<GuestMeetingPage />} />
        <Route path="/world/:worldId" element={<WorldIdRedirect />} />
        <Route path="/:orgSlug/:worldSlug?" element={<CompanyAddressRoute />} />
        <Route path="*" element={<Navigate to="/" replace />} />
      </Routes>
    </>
  );
}

/** The root knows the member's company, and opens the world there. */
function WorldIdRedirect() {
  const { worldId = '' } = useParams();
  // Encoding keeps the id one parameter: `a&b` becomes `/?world=a%26b`, where a bare `&` would cut
  // it short. With `replace`, "Back" does not land on this address again and get sent forward once
  // more.
  return <Navigate to={`/?world=${encodeURIComponent(worldId)}`} replace />;
}
