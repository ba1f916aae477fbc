import { Route, Routes } from 'react-router';
import { SegmentPage } from './editor/segment-page.tsx';
import { SegmentsPage } from './segments-page.tsx';

export function SegmentsRoutes() {
  return (
    <Routes>
      <Route index element={<SegmentsPage />} />
      <Route path="new" element={<SegmentPage />} />
      <Route path=":id" element={<SegmentPage />} />
    </Routes>
  );
}
