/*
 * Leads the segment addresses to the list or the editor; "new" carries no id, which gives a blank
 * editor.
 */
import { Route, Routes } from 'react-router';
import { SegmentRoute } from './editor/segment-route.tsx';
import { SegmentsPage } from './segments-page.tsx';

export function SegmentsRoutes() {
  return (
    <Routes>
      <Route index element={<SegmentsPage />} />
      <Route path="new" element={<SegmentRoute />} />
      <Route path=":id" element={<SegmentRoute />} />
    </Routes>
  );
}
