import { BrowserRouter, Route, Routes } from 'react-router';
import { DashboardTheme } from '#core/preferences/dashboard-theme.ts';
import { LazyPage, lazyPage } from '#core/routes/lazy-page.tsx';
import { isDesktop } from '#core/service/desktop-bridge.ts';
import { isProductHost } from '#core/session/paths.ts';
import { InterfaceErrorBoundary } from './interface-error-boundary.tsx';
import { JoinPage } from './join/join-page.tsx';
import { RootRedirect } from './root-redirect.tsx';
import { CompanyChooserPage } from './sign-in/company-chooser-page.tsx';
import { ForgotPasswordPage } from './sign-in/forgot-password-page.tsx';
import { ResetPasswordPage } from './sign-in/reset-password-page.tsx';
import { SignInPage } from './sign-in/sign-in-page.tsx';
import { SignUpPage } from './sign-up/sign-up-page.tsx';

const ProductRoutes = lazyPage(() => import('#core/routes/product-routes.tsx'), 'ProductRoutes');

const InstantStartPage = lazyPage(
  () => import('#entry/instant/wizard/instant-start-page.tsx'),
  'InstantStartPage',
);

/** The pages that lead into the product. Everything behind them is fetched when first entered. */
export function AppRouter() {
  // On a company's own domain the root is its office, which lies behind these pages.
  const isRootAnEntry = isDesktop || isProductHost(location.hostname);
  return (
    <InterfaceErrorBoundary>
      <DashboardTheme />
      <BrowserRouter>
        <Routes>
          {isRootAnEntry && <Route path="/" element={<RootRedirect />} />}
          <Route
            path="/start"
            element={
              <LazyPage>
                <InstantStartPage />
              </LazyPage>
            }
          />
          <Route path="/sign-in" element={<SignInPage />} />
          <Route path="/sign-up" element={<SignUpPage />} />
          <Route path="/forgot-password" element={<ForgotPasswordPage />} />
          <Route path="/reset-password" element={<ResetPasswordPage />} />
          <Route path="/companies" element={<CompanyChooserPage />} />
          <Route path="/join" element={<JoinPage />} />
          <Route
            path="*"
            element={
              <LazyPage>
                <ProductRoutes />
              </LazyPage>
            }
          />
        </Routes>
      </BrowserRouter>
    </InterfaceErrorBoundary>
  );
}
