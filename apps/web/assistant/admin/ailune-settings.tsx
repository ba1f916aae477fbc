/*
 * Maps the paths below the ailune service settings to their pages and hands the routes, with a set
 * of icons, to the shared settings shell.
 */
import { BookOpen, Bot, CalendarCheck, LayoutDashboard, ShieldCheck, Sparkles } from 'lucide-react';
import { Route } from 'react-router';
import { ServiceSettingsShell } from '#core/administration/service-settings-shell.tsx';
import { AiEmployeeRoute } from './employee/employee-page.tsx';
import { HirePage } from './hire/hire-page.tsx';
import { AiApprovalsPage } from './pages/approvals-page.tsx';
import { AssistantSettingsPage } from './pages/assistant-settings-page.tsx';
import { CheckinSettingsPage } from './pages/checkin-settings-page.tsx';
import { AiKnowledgePage } from './pages/knowledge-page.tsx';
import { AiOverviewPage } from './pages/overview-page.tsx';
import { AiEmployeesAdminPage } from './pages/roster-page.tsx';
import './ai-admin.css';

/**
 * The keys equal the top-level route paths below, so a renamed path needs its key renamed too. The
 * hiring page and the single employee page are nested under employees and have no icon of their
 * own.
 */
const ICONS = {
  overview: <LayoutDashboard />,
  ailune: <Sparkles />,
  checkins: <CalendarCheck />,
  employees: <Bot />,
  knowledge: <BookOpen />,
  approvals: <ShieldCheck />,
};

/**
 * React Router ranks a fixed segment above a parameter, so employees/new opens the hiring page and
 * is not read as an employee whose id is "new".
 */
export function AiluneSettings() {
  return (
    <ServiceSettingsShell service="ailune" icons={ICONS}>
      <Route path="overview" element={<AiOverviewPage />} />
      <Route path="ailune" element={<AssistantSettingsPage />} />
      <Route path="checkins" element={<CheckinSettingsPage />} />
      <Route path="employees" element={<AiEmployeesAdminPage />} />
      <Route path="employees/new" element={<HirePage />} />
      <Route path="employees/:employeeId" element={<AiEmployeeRoute />} />
      <Route path="knowledge" element={<AiKnowledgePage />} />
      <Route path="approvals" element={<AiApprovalsPage />} />
    </ServiceSettingsShell>
  );
}
