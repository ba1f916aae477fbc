/*
 * Lets a signed-in person choose which of their companies to open. Earlier checks send away
 * whoever is anonymous or has no membership, so the list has at least one entry.
 */
import { Navigate, useNavigate } from 'react-router';
import { EntryFailure } from '#core/entry/entry-failure.tsx';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { useEntryText } from '#core/entry/entry-texts.ts';
import { SignOutButton } from '#core/entry/sign-out-button.tsx';
import { companyHomePath } from '#core/session/paths.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { useSessionOnArrival } from '#core/session/use-session.ts';
import './company-chooser-page.css';

export function CompanyChooserPage() {
  const { failure } = useSessionOnArrival();
  const { status, me, remember } = useSessionStore();
  const { t } = useEntryText();
  const navigate = useNavigate();

  if (status === 'anonymous') return <Navigate to="/sign-in" replace />;
  // A failure matters only while there is no account: if the store already holds one, the list
  // stays usable.
  if (!me) return failure ? <EntryFailure failure={failure} /> : <EntryLoading />;
  if (me.memberships.length === 0) return <Navigate to="/sign-up" replace />;

  async function enter(organizationId: string) {
    // The choice is remembered before the page changes; if that rejects, the navigation does not
    // happen.
    await remember(organizationId);
    // Without `replace`, Back returns to this list.
    navigate(companyHomePath(organizationId));
  }

  return (
    <EntryLayout title={t('chooseCompany')} lead={t('chooseCompanyLead')}>
      <ul className="app-entry-list">
        {me.memberships.map(({ organizationId, name }) => (
          <li key={organizationId}>
            <button
              type="button"
              className="app-entry-choice"
              onClick={() => enter(organizationId)}
            >
              <bdi>{name}</bdi>
              <span aria-hidden="true">›</span>
            </button>
          </li>
        ))}
      </ul>
      <SignOutButton />
    </EntryLayout>
  );
}
