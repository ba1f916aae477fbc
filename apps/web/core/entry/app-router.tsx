/*
 * Maps addresses to the entry pages and hands every other address to the product's routes. Sign-in
 * and the forgotten-password page are part of this module's own load, while the rest are fetched
 * when their route is first shown. The error boundary encloses the router, so a failure while
 * rendering any route is caught there.
 */
import type { ComponentType } from 'react';
import { BrowserRouter, Route, Routes } from 'react-router';
import { DashboardTheme } from '#core/preferences/dashboard-theme.ts';
import { LazyPage, lazyPage } from '#core/routes/lazy-page.tsx';
import { isDesktop } from '#core/service/desktop-bridge.ts';
import { isProductHost } from '#core/session/paths.ts';
import { InterfaceErrorBoundary } from './interface-error-boundary.tsx';
import { RootRedirect } from './root-redirect.tsx';
import { ForgotPasswordPage } from './sign-in/forgot-password-page.tsx';
import { SignInPage } from './sign-in/sign-in-page.tsx';

/**
 * Lazy pages are made once at module level; made during a render, they would be new component
 * types each time and lose their state.
 */
const ProductRoutes = lazyPage(() => import('#core/routes/product-routes.tsx'), 'ProductRoutes');

const SignUpPage = lazyPage(() => import('./sign-up/sign-up-page.tsx'), 'SignUpPage');

const JoinPage = lazyPage(() => import('./join/join-page.tsx'), 'JoinPage');

const ResetPasswordPage = lazyPage(
  () => import('./sign-in/reset-password-page.tsx'),
  'ResetPasswordPage',
);

const CompanyChooserPage = lazyPage(
  () => import('./sign-in/company-chooser-page.tsx'),
  'CompanyChooserPage',
);

const InstantStartPage = lazyPage(
  () => import('#entry/instant/wizard/instant-start-page.tsx'),
  'InstantStartPage',
);

/**
 * The parameter has a capital letter because JSX reads a lowercase name as an HTML tag.
 */
function fetched(Page: ComponentType) {
  return (
    <LazyPage>
      <Page />
    </LazyPage>
  );
}

/** The pages that lead into the product. What few begin with, and all behind, is fetched then. */
export function AppRouter() {
  // On a company's own domain the root is its office, which lies behind these pages.
  const isRootAnEntry = isDesktop || isProductHost(location.hostname);
  // Where the root is not an entry, its route is left out and "/" falls to "*". The router ranks
  // by how specific a path is, so "*" gets only what no other route matches, such as "/join/abc".
  return (
    <InterfaceErrorBoundary>
      <DashboardTheme />
      <BrowserRouter>
        <Routes>
          {isRootAnEntry && <Route path="/" element={<RootRedirect />} />}
          <Route path="/start" element={fetched(InstantStartPage)} />
          <Route path="/sign-in" element={<SignInPage />} />
          <Route path="/sign-up" element={fetched(SignUpPage)} />
          <Route path="/forgot-password" element={<ForgotPasswordPage />} />
          <Route path="/reset-password" element={fetched(ResetPasswordPage)} />
          <Route path="/companies" element={fetched(CompanyChooserPage)} />
          <Route path="/join" element={fetched(JoinPage)} />
          <Route path="*" element={fetched(ProductRoutes)} />
        </Routes>
      </BrowserRouter>
    </InterfaceErrorBoundary>
  );
}
