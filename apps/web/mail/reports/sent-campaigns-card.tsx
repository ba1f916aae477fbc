import { Link } from 'react-router';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { REPORT_TEXTS } from './report-texts.ts';
import { reportsApi } from './reports-api.ts';
import { SentCampaignRow } from './sent-campaign-row.tsx';
import '#core/kit/page/data-table.css';

const SHOWN = 10;

export function SentCampaignsCard() {
  const { t } = useMailText(REPORT_TEXTS);
  const mailPath = useMailPath();
  const { organizationId } = useWorkspace();
  const campaigns = useResource(
    () => reportsApi(organizationId).campaigns({ status: 'sent', limit: String(SHOWN) }),
    [organizationId],
  );
  const columns = ['name', 'sentAtLabel', 'delivered', 'rateOpen', 'rateClick', 'conversionsLabel'];
  return (
    <Card
      flush
      title={t('sentCampaigns')}
      action={
        <Link className="vk-btn vk-btn-sm" to={mailPath('campaigns')}>
          {t('navCampaigns')}
        </Link>
      }
    >
      <ResourceView resource={campaigns} keep>
        {({ items }) =>
          items.length === 0 ? (
            <EmptyState title={t('noCampaignsYet')} />
          ) : (
            // The keyboard scrolls it by the links in its rows.
            <div className="app-table-wrap">
              <table className="app-table" aria-label={t('sentCampaigns')}>
                <thead>
                  <tr>
                    {(columns as Parameters<typeof t>[0][]).map((column, index) => (
                      <th key={column} scope="col" className={index > 1 ? 'app-td-num' : undefined}>
                        {t(column)}
                      </th>
                    ))}
                  </tr>
                </thead>
                <tbody>
                  {items.map((campaign) => (
                    <SentCampaignRow key={campaign.id} campaign={campaign} />
                  ))}
                </tbody>
              </table>
            </div>
          )
        }
      </ResourceView>
    </Card>
  );
}
