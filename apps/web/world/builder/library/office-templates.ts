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
import type { WorldTemplateId } from '#world/model/catalogue/templates.ts';

export interface TemplateCard {
  id: WorldTemplateId;
  icon: LucideIcon;
  description: string;
  background: string;
}

function card(id: WorldTemplateId, icon: LucideIcon, description: string): TemplateCard {
  return {
    id,
    icon,
    description,
    background: `url(/worlds/templates/${id}-card.webp) center/cover`,
  };
}

export const OFFICE_TEMPLATES = [
  card('vk-courtyard-studio', Flower2, 'Six desks around a quiet courtyard'),
  card('vk-green-consulting', Leaf, 'Meeting rooms and a winter garden'),
  card('vk-headquarters', Building2, 'Three floors, up to the roof terrace'),
  card('startup', Rocket, 'Team desks and a sprint room'),
  card('corporate', Trees, 'An open office with pergola and lawn'),
  card('creative', Palette, 'An atelier, a gallery and an ideas den'),
  card('gulf-majlis', Landmark, 'A grand majlis beside a palm court'),
  card('cafe', Coffee, 'A coffee bar with tables to work at'),
  card('empty', SquareDashed, 'A bare floor for a plan of your own'),
] as const;
