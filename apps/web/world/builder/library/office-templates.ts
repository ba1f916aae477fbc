/*
 * Builds the fixed list of office templates offered as cards, pairing a template id with an icon,
 * a description and a picture.
 */
import {
  Building2,
  Coffee,
  Flower2,
  Landmark,
  Leaf,
  type LucideIcon,
  Palette,
  Rocket,
  SquareDashed,
  Trees,
} from 'lucide-react';
import { TEMPLATE_DESCRIPTIONS } from '#rules/office/catalogue/template-words.ts';
import type { WorldTemplateId } from '#rules/office/catalogue/templates.ts';

export interface TemplateCard {
  id: WorldTemplateId;
  icon: LucideIcon;
  description: string;
  background: string;
}

/**
 * The id picks both the text and the picture: 'cafe' needs an entry in TEMPLATE_DESCRIPTIONS and
 * an image served at /worlds/templates/cafe-card.webp.
 */
function card(id: keyof typeof TEMPLATE_DESCRIPTIONS, icon: LucideIcon): TemplateCard {
  return {
    id,
    icon,
    description: TEMPLATE_DESCRIPTIONS[id][0],
    background: `url(/worlds/templates/${id}-card.webp) center/cover`,
  };
}

export const OFFICE_TEMPLATES = [
  card('vk-courtyard-studio', Flower2),
  card('vk-green-consulting', Leaf),
  card('vk-headquarters', Building2),
  card('startup', Rocket),
  card('corporate', Trees),
  card('creative', Palette),
  card('gulf-majlis', Landmark),
  card('cafe', Coffee),
  card('empty', SquareDashed),
] as const;
