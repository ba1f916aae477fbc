import { CircleAlert, CircleCheck, Info, TriangleAlert } from 'lucide-react';

const ICONS = { success: CircleCheck, info: Info, warning: TriangleAlert, error: CircleAlert };

export function LevelIcon({ level }: { level: keyof typeof ICONS }) {
  const Icon = ICONS[level] ?? Info;
  return <Icon className="sups-level" data-level={level} />;
}
