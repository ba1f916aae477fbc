import { Route, Routes } from 'react-router';
import { SignupFormEditor } from './editor/signup-form-editor.tsx';
import { SignupFormLoader } from './signup-form-loader.tsx';
import { SignupFormsPage } from './signup-forms-page.tsx';

export function SignupFormsRoutes() {
  return (
    <Routes>
      <Route index element={<SignupFormsPage />} />
      <Route path="new" element={<SignupFormEditor />} />
      <Route path=":id" element={<SignupFormLoader />} />
    </Routes>
  );
}
