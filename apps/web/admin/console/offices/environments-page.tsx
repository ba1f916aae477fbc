import { LayoutTemplate } from 'lucide-react';
import { useConsoleText } from '#admin/console/console-texts.ts';
import type { WorldTemplate } from '#contracts/office/worlds.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import '#core/kit/page/provider-card.css';
import '#core/kit/page/card.css';
import '#admin/console/console.css';

export function EnvironmentsPage() {
  const { ta } = useConsoleText();
  const { organizationId } = useWorkspace();
  const offer = useResource(() => productApi.worlds(organizationId).templates(), [organizationId]);
  return (
    <AdminPageFrame
      path="workspace/environments"
      title={ta('pEnvironments')}
      lead={ta('environmentsLead')}
    >
      <ResourceView resource={offer} keep>
        {({ templates }) =>
          templates.length === 0 ? (
            <EmptyState title={ta('emptyRows')} />
          ) : (
            <ul className="ad-tiles" aria-label={ta('pEnvironments')}>
              {templates.map((template) => (
                <TemplateTile key={template.id} {...template} />
              ))}
            </ul>
          )
        }
      </ResourceView>
    </AdminPageFrame>
  );
}

function TemplateTile({ floors, rooms, ...template }: WorldTemplate) {
  const { ta, language } = useConsoleText();
  const isArabic = language === 'ar';
  const description = (isArabic && template.descriptionAr) || template.description;
  return (
    <li className="app-card ad-tile">
      <header>
        <span className="app-mark">
          <LayoutTemplate />
        </span>
        <h3>{(isArabic && template.nameAr) || template.name}</h3>
      </header>
      {description && <p className="app-note">{description}</p>}
      <footer>
        {!!floors && <Chip>{`${ta('floors')} ${floors}`}</Chip>}
        {!!rooms && <Chip>{`${ta('rooms')} ${rooms}`}</Chip>}
      </footer>
    </li>
  );
}
