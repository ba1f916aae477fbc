/*
 * Turns the icon key of a navigation entry into a rendered lucide icon, or into null when the
 * table has no such key.
 */
import {
  AtSign,
  ChartColumn,
  ClipboardList,
  Funnel,
  LayoutTemplate,
  List,
  type LucideIcon,
  Mail,
  Plug,
  ReceiptText,
  Send,
  Settings,
  Users,
  Workflow,
} from 'lucide-react';
import type { ReactNode } from 'react';

/**
 * A Map, so that a key such as "constructor" finds nothing instead of an inherited object member.
 */
const MAIL_ICONS = new Map(
  Object.entries<LucideIcon>({
    overview: Mail,
    campaigns: Send,
    contacts: Users,
    lists: List,
    analytics: ChartColumn,
    senders: AtSign,
    integrations: Plug,
    settings: Settings,
    templates: LayoutTemplate,
    segments: Funnel,
    automations: Workflow,
    forms: ClipboardList,
    transactional: ReceiptText,
  }),
);

export function mailNavIcon(key: string): ReactNode {
  const Icon = MAIL_ICONS.get(key);
  return Icon ? <Icon /> : null;
}
