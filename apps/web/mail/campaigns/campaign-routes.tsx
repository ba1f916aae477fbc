/*
 * Leads the campaign addresses to their pages. React Router ranks the fixed "new" above ":id", so
 * it is not taken for an id.
 */
import { Route, Routes } from 'react-router';
import { CampaignPage } from './campaign-page.tsx';
import { CampaignListPage } from './list/campaign-list-page.tsx';
import { NewCampaignPage } from './list/new-campaign-page.tsx';

export function CampaignRoutes() {
  return (
    <Routes>
      <Route index element={<CampaignListPage />} />
      <Route path="new" element={<NewCampaignPage />} />
      <Route path=":id" element={<CampaignPage />} />
    </Routes>
  );
}
