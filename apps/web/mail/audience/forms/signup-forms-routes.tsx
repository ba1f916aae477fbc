/*
 * Maps the signup form paths to their pages. React Router ranks the fixed 'new' above ':id', so it
 * isn't taken for an id.
 */
import { Route, Routes } from 'react-router';
import { NewSignupForm, SignupFormLoader } from './signup-form-loader.tsx';
import { SignupFormsPage } from './signup-forms-page.tsx';

export function SignupFormsRoutes() {
  return (
    <Routes>
      <Route index element={<SignupFormsPage />} />
      <Route path="new" element={<NewSignupForm />} />
      <Route path=":id" element={<SignupFormLoader />} />
    </Routes>
  );
}
