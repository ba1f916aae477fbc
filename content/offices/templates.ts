import type { WorldTemplateId } from '#world/model/catalogue/templates.ts';
import type { WorldDocument } from '#world/model/world-document.ts';
import { BUILDER_TEXTS } from '#world/vocabulary/builder-texts.ts';
import type { OfficePlan } from './plan/office-plan.ts';
import { toDocument } from './plan/to-document.ts';
import { headquarters } from './templates/headquarters/headquarters.ts';

const PLANS = {
  'vk-headquarters': headquarters,
} satisfies Partial<Record<WorldTemplateId, () => OfficePlan>>;

export type PlannedId = keyof typeof PLANS;
export const PLANNED = Object.keys(PLANS) as PlannedId[];

export function drawUpTemplate(id: PlannedId): WorldDocument {
  return toDocument(PLANS[id](), id, BUILDER_TEXTS.text('en', id));
}

/** To the millimetre, and one record a line, so that a changed plan shows as a small difference. */
export function templateText(world: WorldDocument): string {
  const rounded = (_key: string, value: unknown) =>
    typeof value === 'number' ? Math.round(value * 1000) / 1000 : value;
  return `${JSON.stringify(world, rounded).replaceAll('{"id":', '\n{"id":')}\n`;
}
