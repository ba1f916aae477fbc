/*
 * Lists the ready-made automations, each with a button to turn it on or off, and the recent runs
 * below. Both lists come from one resource, and a change reloads it, so the screen shows the
 * service's answer and not a local guess. Names, notes, statuses and errors are looked up under
 * keys composed from what the service sends; where the texts have no such key, a value from the
 * service is shown instead.
 */
import { Zap } from 'lucide-react';
import type {
  AutomationCalls,
  AutomationRecipe,
  AutomationRun,
} from '#contracts/company/automation-calls.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useTextsAndLanguage } from '#core/texts/use-texts.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { AUTOMATION_TEXTS } from './automation-texts.ts';
import './automations.css';

/**
 * A status that is not listed, such as 'pending', takes the 'info' tone where the run is drawn.
 */
const RUN_TONES: Record<string, Tone> = { completed: 'success', failed: 'danger' };

export function AutomationRecipesSection() {
  const { a } = useAutomationText();
  const { organizationId } = useWorkspace();
  // `call` gives back a function for a route. The GET's is handed over as the loader itself, while
  // the PUT's is called with the recipe's key and the body.
  const call = productApi.calls<AutomationCalls>(organizationId);
  const loaded = useResource(call('GET company/automation/recipes'), [organizationId]);
  const { run, busyKey, error } = useAction({ reload: loaded.reload });
  // Sends the opposite of the state last loaded: a recipe that was loaded as on goes out with
  // `enabled: false`. Its key is also the action's key, which is how the list finds the one row
  // that is busy.
  const flip = ({ key, enabled }: AutomationRecipe) =>
    run(() => call('PUT company/automation/recipes/:key')(key, { enabled: !enabled }), { key });
  return (
    <ResourceView resource={loaded} keep>
      {({ recipes, runs }) => (
        <>
          <Card flush className="st-automations" title={a('title')} lead={a('lead')}>
            <InlineError error={error} />
            <ul className="app-list">
              {recipes.map((recipe) => (
                <RecipeRow
                  key={recipe.key}
                  recipe={recipe}
                  busy={busyKey === recipe.key}
                  onFlip={() => flip(recipe)}
                />
              ))}
            </ul>
          </Card>
          <Runs runs={runs} />
        </>
      )}
    </ResourceView>
  );
}

function RecipeRow({
  recipe,
  busy,
  onFlip,
}: {
  recipe: AutomationRecipe;
  busy: boolean;
  onFlip(): void;
}) {
  const { a, known } = useAutomationText();
  const { key, enabled, actsAs } = recipe;
  // 'welcome_customer' finds r_welcome_customer here and r_welcome_customer_d for the note. A
  // recipe without texts shows its bare key, and its event as the note.
  const name = known(`r_${key}`) ?? key;
  // Missing permissions bar only the turning on. A recipe that is already on can still be turned
  // off by somebody who lacks them.
  const isOutOfReach = !enabled && recipe.missingPermissions.length > 0;
  return (
    <li className="st-entry">
      <Zap />
      <div className="st-recipe">
        <strong>{name}</strong>
        <small className="app-note">{known(`r_${key}_d`) ?? recipe.event}</small>
        {enabled && actsAs && <small className="app-note">{a('actsAs', { name: actsAs })}</small>}
        {isOutOfReach && <small className="app-note">{a('needs')}</small>}
      </div>
      <Chip dot tone={enabled ? 'success' : 'muted'}>
        {a(enabled ? 'on' : 'off')}
      </Chip>
      <Button
        size="sm"
        variant={enabled ? 'secondary' : 'primary'}
        aria-description={name}
        disabled={busy || isOutOfReach}
        onClick={onFlip}
      >
        {a(enabled ? 'turnOff' : 'turnOn')}
      </Button>
    </li>
  );
}

function Runs({ runs }: { runs: AutomationRun[] }) {
  const { a, known, language } = useAutomationText();
  const columns: TableColumn<AutomationRun>[] = [
    {
      key: 'recipe',
      label: <span className="vk-visually-hidden">{a('title')}</span>,
      // `??` falls back only when the key is absent from the texts, so a run of a recipe without a
      // text still has a name in the table.
      render: ({ recipe_key }) => <strong>{known(`r_${recipe_key}`) ?? recipe_key}</strong>,
    },
    {
      key: 'result',
      label: a('result'),
      // An error code takes the place of the log: 'PERMISSION_LOST' shows the text of
      // err_PERMISSION_LOST, an unlisted code shows itself, and a run without a code shows its
      // log. The text is isolated because a log or code may run in the other direction than the
      // page.
      render: ({ status, error_code, log }) => (
        <>
          <Chip dot tone={RUN_TONES[status] ?? 'info'}>
            {known(`run_${status}`) ?? status}
          </Chip>{' '}
          <small className="app-note">
            <bdi>{error_code ? (known(`err_${error_code}`) ?? error_code) : log}</bdi>
          </small>
        </>
      ),
    },
    {
      key: 'when',
      label: a('when'),
      className: 'app-td-muted',
      render: ({ created_at }) => formatMediumDate(created_at, language),
    },
  ];
  return (
    <Card flush className="st-automations" title={a('runs')}>
      <DataTable
        label={a('runs')}
        columns={columns}
        rows={runs}
        empty={<p className="app-note">{a('noRuns')}</p>}
      />
    </Card>
  );
}

/** `known` is for keys made of what the service names, which the table may lack. */
function useAutomationText() {
  const { t: a, language } = useTextsAndLanguage(AUTOMATION_TEXTS);
  // Asks the table before the lookup, so an absent key gives undefined and the callers can choose
  // their own fallback with `??`.
  return { a, language, known: (key: string) => (AUTOMATION_TEXTS.has(key) ? a(key) : undefined) };
}
