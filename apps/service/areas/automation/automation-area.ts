/*
 * Plugs the automation recipes into the service: their job, their reaction to activity, what
 * happens when a member leaves, and the admin's calls to list and switch them. A recipe is on
 * exactly while a switch is stored under its key, and the switch names the account it acts for.
 * The list and the answer to a change are both built from that by recipeFor.
 */
import { AUTOMATION_CALLS, type AutomationRecipe } from '#contracts/company/automation-calls.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import type { Area } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { demand, may, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logAudit } from '#service/records/audit.ts';
import { sampleActor, samplePerson } from '#service/sample/people.ts';
import {
  logRun,
  passOnRecipes,
  RECIPES,
  type Recipe,
  recipeRun,
  recipesOf,
  runsOf,
  setOffRecipes,
  switchesOf,
} from './recipes.ts';

const RECENT_RUNS = { orderBy: 'created_at', descending: true, limit: 30 } as const;

export const automationArea: Area = {
  name: 'automation',
  jobs: [recipeRun],
  onActivity: setOffRecipes,
  memberLeft: passOnRecipes,
  heldBy: (company, member) => ({ recipes: recipesOf(company, member).length }),

  mount({ company }) {
    const serve = serving(company, AUTOMATION_CALLS);

    serve('GET company/automation/recipes', requires('automation.admin'), (c) => ({
      recipes: RECIPES.map((recipe) => recipeFor(c.var, recipe)),
      runs: runsOf(c.var).where({}, RECENT_RUNS),
    }));

    // Asking for the state a recipe already has changes nothing and logs nothing. It also keeps
    // the account the recipe acts for, so another admin takes it over only by switching it off and
    // on again.
    serve(
      'PUT company/automation/recipes/:key',
      requires('automation.admin'),
      (c, { key, input: { enabled } }) => {
        const recipe = RECIPES.find((one) => one.key === key);
        if (!recipe) throw notFound();
        // A colleague was quicker, or a first try whose answer was lost.
        if (enabled === !!switchesOf(c.var).find(key)) return recipeFor(c.var, recipe);
        if (enabled) {
          // The recipe will act with this caller's rights, so each one is demanded before the
          // switch is saved. Every run checks them again, since they may be lost later.
          for (const right of recipe.needs) demand(c.var, right);
          switchesOf(c.var).save({ id: key, accountId: c.var.account.id });
        } else {
          switchesOf(c.var).remove(key);
        }
        logAudit(c.var, enabled ? 'automation.enabled' : 'automation.disabled', `recipe:${key}`);
        return recipeFor(c.var, recipe);
      },
    );
  },

  addSample(company) {
    const then = (daysAgo: number) => sampleActor(company, 'admin', { daysAgo });
    switchesOf(company).save({ id: 'deal_handover', accountId: samplePerson('admin').accountId });
    logRun(then(60), 'deal_handover', { log: 'Hand over to delivery: Marina Bay lobby redesign' });
    logRun(then(41), 'welcome_customer', { error_code: 'PERMISSION_LOST' });
    logRun(then(30), 'deal_handover', { log: 'Hand over to delivery: Saffron Café second branch' });
  },
};

/**
 * The missing permissions are those of the caller who is looking, not of the account the recipe
 * acts for.
 */
function recipeFor(caller: MemberContext, { key, event, needs }: Recipe): AutomationRecipe {
  const accountId = switchesOf(caller).find(key)?.accountId;
  return {
    key,
    event,
    enabled: !!accountId,
    actsAs: accountId ? accountsIn(caller).get(accountId).name : null,
    missingPermissions: needs.filter((right) => !may(caller, right)),
  };
}
