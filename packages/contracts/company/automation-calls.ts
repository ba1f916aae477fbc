import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';

export interface AutomationRecipe {
  key: string;
  enabled: boolean;
  event: string;
  /** In whose name it acts while it is on. */
  actsAs: string | null;
  /** What the caller lacks to switch it on. */
  missingPermissions: string[];
}

export interface AutomationRun {
  /** @ours */
  id?: string;
  recipe_key: string;
  status: string;
  error_code: string | null;
  log: string | null;
  created_at: string;
}

export const AUTOMATION_CALLS = {
  'GET company/automation/recipes': gives<{ recipes: AutomationRecipe[]; runs: AutomationRun[] }>(),
  'PUT company/automation/recipes/:key': takes(z.object({ enabled: z.boolean() })).gives<Unread>(),
};

export type AutomationCalls = typeof AUTOMATION_CALLS;
