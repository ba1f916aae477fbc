/*
 * Lets an AI administrator read and change the assistant's settings and its check-in rules. Both
 * changes take the same path: read the values in force, revise them with the version the caller
 * sent, save, plan anew what depends on them, then log the former values with the changes. The
 * administersAi check stands before every route here.
 */
import { AI_ADMIN_CALLS } from '#contracts/assistant/ai-admin-calls.ts';
import type { CheckinSettings } from '#contracts/assistant/checkins.ts';
import { isScopeValid, isTimingValid } from '#rules/assistant/checkin-settings-rules.ts';
import { activeDepartments } from '#service/areas/hr/departments.ts';
import { staffOf } from '#service/areas/hr/staff.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { invalid } from '#service/frame/refusals.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { logSettings } from '#service/records/audit.ts';
import {
  administersAi,
  assistantSettingsOf,
  checkinRulesOf,
  storedCheckinRulesOf,
  storedSettingsOf,
} from './assistant-settings.ts';
import { planCheckins } from './checkin-asking.ts';
import { planTeamNewsAnew } from './checkins/team-news.ts';
import { applyRetention, threadsOlderThan } from './retention.ts';
import { endVoiceCalls } from './voice-calls.ts';

export function serveSettings({ company }: AreaHost): void {
  const serve = serving(company, AI_ADMIN_CALLS);

  serve('GET ailune/settings', administersAi, (c) => assistantSettingsOf(c.var));
  // Counts only and removes nothing. With days at 30, the age handed on is 30 * DAY_MS.
  serve('GET ailune/settings/older', administersAi, (c, { input: { days } }) => ({
    count: threadsOlderThan(c.var, Number(days) * DAY_MS).length,
  }));
  serve('PUT ailune/settings', administersAi, (c, { input: { version, ...changes } }) => {
    const { organizationId, events, store } = c.var;
    // Must be read before the save, because the audit entry needs the values that the save
    // replaces.
    const before = assistantSettingsOf(c.var);
    const saved = storedSettingsOf(c.var).save(revise(before, version, changes));
    planCheckins(c.var);
    applyRetention(c.var);
    logSettings(c.var, 'ai.settings.updated', `organization:${organizationId}`, before, changes);
    events.emit('aiAgentsChanged', { organizationId });
    // Turning off either switch also hangs up this organization's running calls. It waits for the
    // commit, so a change that is rolled back cuts nobody off.
    if (!saved.ailuneEnabled || !saved.voiceEnabled) {
      store.afterCommit(() =>
        endVoiceCalls(c.var, (call) => call.organizationId === organizationId),
      );
    }
    return saved;
  });

  serve('GET ailune/checkins/settings', administersAi, (c) => checkinSettingsOf(c.var));
  serve('PUT ailune/checkins/settings', administersAi, (c, { input: { version, ...rules } }) => {
    // Both checks come before the first read or write, so refused rules change no plan and leave
    // no audit entry.
    if (!isTimingValid(rules)) throw invalid('The reminder must come after the question.');
    if (!isScopeValid(rules)) throw invalid('Choose at least one person or department.');
    const before = checkinRulesOf(c.var);
    storedCheckinRulesOf(c.var).save(revise(before, version, rules));
    planCheckins(c.var);
    planTeamNewsAnew(c.var);
    const page = `organization:${c.var.organizationId}` as const;
    logSettings(c.var, 'ai.checkins.updated', page, before, rules);
    return checkinSettingsOf(c.var);
  });
}

/**
 * Joins the rules with the departments and people to choose from, narrowed to id and name so that
 * no other staff field goes out.
 */
function checkinSettingsOf(company: CompanyContext): CheckinSettings {
  const departments = [...activeDepartments(company).values()];
  return {
    ...checkinRulesOf(company),
    departmentOptions: departments.map(({ id, name }) => ({ id, name })),
    members: staffOf(company).map(({ userId, name }) => ({ userId, name })),
  };
}
