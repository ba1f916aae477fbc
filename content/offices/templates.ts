/*
 * Turns a template id into the world document and the text that is stored for it. The id selects a
 * function that draws an office plan, the plan is converted to a document under that id and its
 * English text, and the document is then written out in a fixed layout. The tests compare that
 * layout with the served files, so a change to rounding or line breaks alters what every template
 * must match.
 */
import type { WorldTemplateId } from '#rules/office/catalogue/templates.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { BUILDER_TEXTS } from '#world/vocabulary/builder-texts.ts';
import type { OfficePlan } from './plan/office-plan.ts';
import { toDocument } from './plan/to-document.ts';
import { benchmark } from './templates/benchmark.ts';
import { cafe } from './templates/cafe.ts';
import { corporate } from './templates/corporate.ts';
import { courtyardStudio } from './templates/courtyard-studio.ts';
import { creative } from './templates/creative.ts';
import { empty } from './templates/empty.ts';
import { executive } from './templates/executive.ts';
import { greenConsulting } from './templates/green-consulting.ts';
import { gulfMajlis } from './templates/gulf-majlis.ts';
import { headquarters } from './templates/headquarters/headquarters.ts';
import { meetingHub } from './templates/meeting-hub.ts';
import { receptionLounge } from './templates/reception-lounge.ts';
import { startup } from './templates/startup.ts';

/**
 * The record type makes the compiler demand an entry for each template id. Entries are functions,
 * so importing this module draws nothing and each call draws a plan of its own.
 */
const PLANS: Record<WorldTemplateId, () => OfficePlan> = {
  empty,
  benchmark,
  'vk-courtyard-studio': courtyardStudio,
  'vk-green-consulting': greenConsulting,
  'vk-headquarters': headquarters,
  startup,
  corporate,
  creative,
  meeting: meetingHub,
  executive,
  'gulf-majlis': gulfMajlis,
  cafe,
  reception: receptionLounge,
};

export function drawUpTemplate(id: WorldTemplateId): WorldDocument {
  return toDocument(PLANS[id](), id, BUILDER_TEXTS.text('en', id));
}

/** To the millimetre, and one record a line, so that a changed plan shows as a small difference. */
export function templateText(world: WorldDocument): string {
  // Rounding removes floating-point residue: 0.1 + 0.2 gives 0.30000000000000004, which is written
  // as 0.3. Other values pass through unchanged.
  const rounded = (_key: string, value: unknown) =>
    typeof value === 'number' ? Math.round(value * 1000) / 1000 : value;
  // A line break goes before each object whose first key is `id`, so the order of keys decides
  // what gets a line. Quotes inside strings are escaped by `JSON.stringify`, so a text value
  // cannot match the pattern, and a break between tokens keeps the JSON valid.
  return `${JSON.stringify(world, rounded).replaceAll('{"id":', '\n{"id":')}\n`;
}
