/*
 * Lists the templates that a new office can start from, for reading only. The page loads them for
 * the current organization and shows either an empty state or one tile for each. The three style
 * sheets are imported for their effect alone, as the tiles use shared class names instead of a
 * card component.
 */
import { LayoutTemplate } from 'lucide-react';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { WorldTemplate } from '#contracts/office/worlds.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { localName } from '#rules/texts/local-name.ts';
import '#core/kit/page/provider-card.css';
import '#core/kit/page/card.css';
import '#admin/console/console.css';

export function EnvironmentsPage() {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  const offer = useResource(() => productApi.worlds(organizationId).templates(), [organizationId]);
  return (
    <AdminPageFrame path="workspace/environments" lead={s('environmentsLead')}>
      <ResourceView resource={offer} keep>
        {({ templates }) =>
          templates.length === 0 ? (
            <EmptyState title={s('emptyRows')} />
          ) : (
            // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, and nothing else takes the focus
            <ul className="ad-tiles" aria-label={s('pEnvironments')} tabIndex={0}>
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

/**
 * Takes floors and rooms out for the chips and leaves the rest, with its names, for localName. The
 * double negation matters because React prints a bare 0: floors = 2 gives the chip "Floors 2",
 * while 0 or a missing count gives none.
 */
function TemplateTile({ floors, rooms, ...template }: WorldTemplate) {
  const { s, language } = useSettingsText();
  // Arabic readers get the Arabic description if there is one, and otherwise the general one. An
  // empty descriptionAr counts as missing because of ||. If both are empty, the tile has no
  // paragraph.
  const description = (language === 'ar' && template.descriptionAr) || template.description;
  return (
    <li className="app-card ad-tile">
      <header>
        <span className="app-mark">
          <LayoutTemplate />
        </span>
        <h3>{localName(language, template)}</h3>
      </header>
      {description && <p className="app-note">{description}</p>}
      <footer>
        {!!floors && <Chip>{`${s('floors')} ${floors}`}</Chip>}
        {!!rooms && <Chip>{`${s('rooms')} ${rooms}`}</Chip>}
      </footer>
    </li>
  );
}
