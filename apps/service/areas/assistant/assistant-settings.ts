/*
 * Holds a company's assistant settings and check-in rules, supplies defaults where none were
 * saved, and builds the gates on them. Reading the defaults does not store them. The on/off check
 * joins the company's modules with its own switch, whereas the two middlewares ask for a
 * permission and the module and do not look at the switch.
 */
import { createMiddleware } from 'hono/factory';
import type { AssistantSettings } from '#contracts/assistant/assistant.ts';
import type { CheckinRules } from '#contracts/assistant/checkins.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { demand, requiresModule, type ServiceEnv } from '#service/frame/route.ts';
import { companyCollection } from '#service/store/collection.ts';

/**
 * One fixed id makes both collections hold a single record per company.
 */
const id = 'company';

export const storedSettingsOf = companyCollection<AssistantSettings & { id: string }>(
  'assistant-settings',
);
export const storedCheckinRulesOf = companyCollection<CheckinRules & { id: string }>(
  'checkin-rules',
);

/** A new company has the assistant, but she takes no step of her own. */
export function assistantSettingsOf(company: CompanyContext) {
  return (
    storedSettingsOf(company).find(id) ?? {
      id,
      version: 0,
      ailuneEnabled: true,
      voiceEnabled: true,
      proactiveEnabled: false,
      knowledgeSources: {},
      retentionDays: 365,
    }
  );
}

/** After saving them, call `planCheckins`. */
export function checkinRulesOf(company: CompanyContext): CheckinRules & { id: string } {
  return (
    storedCheckinRulesOf(company).find(id) ?? {
      id,
      version: 0,
      enabled: false,
      timing: 'workday_start',
      fixedTime: '09:30',
      lastCall: '14:00',
      scope: 'everyone',
      people: [],
      departments: [],
      notifyManager: true,
      walkInOffice: true,
    }
  );
}

export function isAssistantOn(company: CompanyContext): boolean {
  const { modules } = companiesIn(company).get(company.organizationId);
  // Both must hold: a company with the module but ailuneEnabled false gets false, and so does one
  // with the switch on but no module.
  return modules.includes('module.ai') && assistantSettingsOf(company).ailuneEnabled;
}

export function demandAssistantOn(company: CompanyContext): void {
  if (isAssistantOn(company)) return;
  throw conflict('AI_DISABLED_BY_COMPANY', 'Ailune is turned off for your company.');
}

export const administersAi = createMiddleware<ServiceEnv>((c, next) => {
  // The permission is demanded first, so somebody without it is refused before the module is
  // looked at.
  demand(c.var, 'ai.admin');
  return requiresModule('module.ai')(c, next);
});

export const usesAssistant = createMiddleware<ServiceEnv>((c, next) => {
  demand(c.var, 'ai.read');
  return requiresModule('module.ai')(c, next);
});
