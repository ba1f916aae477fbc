/** Each is served as a file of its own. */
export const WORLD_TEMPLATE_IDS = [
  'empty',
  'benchmark',
  'vk-courtyard-studio',
  'vk-green-consulting',
  'vk-headquarters',
  'startup',
  'corporate',
  'creative',
  'meeting',
  'executive',
  'gulf-majlis',
  'cafe',
  'reception',
] as const;

export type WorldTemplateId = (typeof WORLD_TEMPLATE_IDS)[number];

export const DEFAULT_TEMPLATE_ID: WorldTemplateId = 'vk-courtyard-studio';

/** Ids come from imported documents too, so only known ones reach the path. */
export function templateUrl(id: string): string {
  const known = WORLD_TEMPLATE_IDS.find((templateId) => templateId === id);
  return `/worlds/templates/${known ?? DEFAULT_TEMPLATE_ID}.json`;
}
