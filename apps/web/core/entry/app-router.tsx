import { BrowserRouter, Route, Routes } from 'react-router';
import { LazyPage, lazyPage } from '#core/routes/lazy-page.tsx';
import { DashboardTheme } from '#core/state/dashboard-theme.ts';
import { InterfaceErrorBoundary } from './interface-error-boundary.tsx';
import { JoinPage } from './join/join-page.tsx';
import { CompanyChooserPage } from './pages/company-chooser-page.tsx';
import { ForgotPasswordPage } from './pages/forgot-password-page.tsx';
import { ResetPasswordPage } from './pages/reset-password-page.tsx';
import { SignInPage } from './pages/sign-in-page.tsx';
import { SignUpPage } from './sign-up/sign-up-page.tsx';

const ProductRoutes = lazyPage(() => import('#core/routes/product-routes.tsx'), 'ProductRoutes');

/** The pages that lead into the product. Everything behind them is fetched when first entered. */
export function AppRouter() {
  return (
    <InterfaceErrorBoundary>
      <DashboardTheme />
      <BrowserRouter>
        <Routes>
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
