/*
 * Shows the administration's landing page: figures and cards on the company's state for a member
 * with company.admin.read, and the hub for everyone who gets here. Two requests feed it. The
 * overview decides when the figures and cards appear, while the set-up checks only add steps to
 * one card once they answer. The loaded overview is then split by its parts, so that each card
 * gets just its own slice.
 */
import { DoorOpen, MailPlus, Radio, Users } from 'lucide-react';
import type { ReactNode } from 'react';
import { Link } from 'react-router';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { AdminOverview } from '#contracts/company/admin.ts';
import { AdminHub } from '#core/administration/admin-hub.tsx';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { adminBasePath } from '#core/administration/admin-paths.ts';
import { canSeeAdminPage, findAdminPage } from '#core/administration/admin-rules.ts';
import { StatCard } from '#core/kit/page/card.tsx';
import { LoadingLine, ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { AttentionCard, OfficesCard, SetupCard, TodayCard } from './overview-cards.tsx';
import { setupItems } from './setup-rules.ts';
import { useSetupChecks } from './use-setup-checks.ts';
import './overview.css';

export function AdminOverviewPage() {
  const { s } = useSettingsText();
  const { permissions } = useWorkspace().membership;
  return (
    // No registered path: who only manages people has no overview, but still needs the hub.
    <AdminPageFrame path="overview" title={s('secOverview')}>
      {permissions.includes('company.admin.read') && <Overview />}
      <AdminHub />
    </AdminPageFrame>
  );
}

/**
 * Kept apart from the page so that its hooks, and with them both requests, run only for a member
 * who may read the overview.
 */
function Overview() {
  const { s } = useSettingsText();
  const { organizationId, membership } = useWorkspace();
  const overview = useResource(() => productApi.admin(organizationId).overview(), [organizationId]);
  // The view below does not wait for this. Until it answers, setupItems gets an empty object, so
  // the card starts with the two steps that the overview itself decides, team and office, and can
  // grow to five.
  const checks = useSetupChecks(organizationId, membership.permissions.includes('people.admin'));
  const base = adminBasePath(organizationId);
  return (
    <ResourceView
      resource={overview}
      keep
      loading={
        <div className="ad-overview-loading">
          <LoadingLine />
        </div>
      }
    >
      {(loaded) => (
        <>
          <Figures {...loaded} base={base} />
          {loaded.now.presenceSource === 'unavailable' && (
            <p className="app-note">{s('presenceUnavailable')}</p>
          )}
          <div className="app-halves ad-overview">
            <SetupCard items={setupItems(loaded, checks.data ?? {})} base={base} />
            <AttentionCard points={loaded.attention} base={base} />
            <TodayCard {...loaded.today} />
            <OfficesCard {...loaded.workspace} />
          </div>
        </>
      )}
    </ResourceView>
  );
}

/**
 * A tone marks a figure that calls for action, so it is left out at zero. The online count falls
 * back to a dash only when it is null or undefined; a real 0 is shown as 0.
 */
function Figures({ team, now, base }: AdminOverview & { base: string }) {
  const { s } = useSettingsText();
  return (
    <section className="app-stats ad-figures" aria-label={s('nowTitle')}>
      <PageLink path="people/members" base={base}>
        <StatCard icon={<Users />} label={s('adActiveMembers')} value={team.members} />
      </PageLink>
      <PageLink path="people/invitations" base={base}>
        <StatCard
          icon={<MailPlus />}
          label={s('adPendingInvites')}
          value={team.invited}
          tone={team.invited > 0 ? 'info' : undefined}
        />
      </PageLink>
      <PageLink path="people/guests" base={base}>
        <StatCard
          icon={<DoorOpen />}
          label={s('guestsWaiting')}
          value={now.guestsWaiting}
          tone={now.guestsWaiting > 0 ? 'warning' : undefined}
        />
      </PageLink>
      <StatCard
        icon={<Radio />}
        label={s('adOnlineNow')}
        value={now.online ?? '—'}
        tone="purple"
        foot={[{ label: s('adInMeetings'), value: now.inMeetings, tone: 'purple' }]}
      />
    </section>
  );
}

/** Only the children for a member who may not open the page. */
function PageLink({ path, base, children }: { path: string; base: string; children: ReactNode }) {
  const { permissions } = useWorkspace().membership;
  // The path is both the key of the page rule and the end of the address, so it has to fit both:
  // "people/guests" is looked up as such and then opens base/people/guests. A path without a known
  // page counts as closed.
  const page = findAdminPage(path);
  const isOpen = page && canSeeAdminPage(permissions, page);
  return isOpen ? <Link to={`${base}/${path}`}>{children}</Link> : children;
}
