/*
 * The settings page of the visitor office, with tabs for the office form, staff, AI receptionists
 * and moderation. The page loads the office data once and hands it to all tabs along with the same
 * reload, so a change made in one of them reaches the others. The office form stays mounted behind
 * the other tabs, while those are mounted only when chosen. A successful save raises a counter,
 * which shows the saved message above the tabs' content.
 */
import { Bot, Building2, ShieldCheck, Users } from 'lucide-react';
import { useState } from 'react';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { PageTabs } from '#core/kit/page/tabs.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { FlashMessage } from '#entry/visitors/kit/visitors-parts.tsx';
import { useOfficeAdminText } from '#entry/visitors/office-admin-texts.ts';
import { AiReceptionistTable } from './ai-table.tsx';
import { DoorNotice } from './door-notice.tsx';
import { OfficeModerationPanel } from './moderation-panel.tsx';
import { PublicOfficeForm } from './office-form.tsx';
import { StaffDeskTable } from './staff-table.tsx';
import './office.css';

/**
 * Each entry holds the tab's value, its text key and its icon. The type of the tab state is
 * derived from the first column, so a value added here also needs its branch in the page below.
 */
const TABS = [
  ['office', 'tabOffice', Building2],
  ['staff', 'tabStaff', Users],
  ['ai', 'tabAi', Bot],
  ['moderation', 'tabModeration', ShieldCheck],
] as const;

export function VisitorOfficeSettingsPage() {
  const { t } = useOfficeAdminText();
  const visitors = useVisitorsApi();
  const office = useResource(() => visitors.office(), [visitors]);
  const [tab, setTab] = useState<(typeof TABS)[number][0]>('office');
  // Counts saves instead of just noting one, because the number is the key of the message: going
  // from 1 to 2 makes React mount a new element and call its ref again. At 0 no message is shown.
  const [saves, setSaves] = useState(0);
  const title = t('pVisitorOffice');
  const tabs = TABS.map(([value, label, Icon]) => ({
    value,
    label: (
      <>
        <Icon /> {t(label)}
      </>
    ),
  }));
  return (
    <AdminPageFrame path="visitors/office" title={title}>
      <p className="app-note">{t('lead')}</p>
      <PageTabs label={title} items={tabs} value={tab} onChange={setTab} />
      {saves > 0 && (
        // Each save brings it into sight anew: the button is a long form further down.
        <div key={saves} ref={bringIntoSight}>
          <FlashMessage message={t('saved')} />
        </div>
      )}
      <ResourceView resource={office} keep>
        {(data) => (
          <>
            {tab === 'office' && <DoorNotice data={data} onStaff={() => setTab('staff')} />}
            {/* Hidden, not removed: a look at another tab loses nothing typed. */}
            <div hidden={tab !== 'office'}>
              <PublicOfficeForm
                data={data}
                reload={office.reload}
                onSaved={() => setSaves(saves + 1)}
              />
            </div>
            {tab === 'staff' && <StaffDeskTable data={data} reload={office.reload} />}
            {tab === 'ai' && <AiReceptionistTable data={data} reload={office.reload} />}
            {tab === 'moderation' && (
              <OfficeModerationPanel settings={data.settings} onChanged={office.reload} />
            )}
          </>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

/**
 * Kept outside the component so that the ref stays the same function between renders. An inline
 * one would be called again on each render and scroll the page while someone is typing.
 */
function bringIntoSight(element: HTMLElement | null): void {
  // React may call a ref with null when the element goes away, and then there is nothing to
  // scroll.
  element?.scrollIntoView({ block: 'center' });
}
