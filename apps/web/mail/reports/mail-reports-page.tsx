/*
 * Puts the report page together: the health tiles, then the sent campaigns, then the conversions.
 * Only the overview is loaded here. The two cards load their own data, so they don't wait for the
 * overview.
 */
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useMailText } from '#mail/mail-texts.ts';
import { ConversionsCard } from './conversions-card.tsx';
import { HealthTiles } from './health-tiles.tsx';
import { reportsApi } from './reports-api.ts';
import { SentCampaignsCard } from './sent-campaigns-card.tsx';

export function MailReportsPage() {
  const { t } = useMailText();
  const { organizationId } = useWorkspace();
  // The overview is asked for again when the organization changes.
  const overview = useResource(() => reportsApi(organizationId).overview(), [organizationId]);
  return (
    <MailPage title={t('navReports')}>
      <ResourceView resource={overview} keep>
        {(loaded) => <HealthTiles overview={loaded} />}
      </ResourceView>
      <SentCampaignsCard />
      <ConversionsCard />
    </MailPage>
  );
}
