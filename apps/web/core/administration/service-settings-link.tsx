/*
 * Decides who gets a way into a service's settings and draws the link. The pages open to a member
 * follow from the workspace's membership. The link and the settings frame both ask
 * `useServicePages`, so the link is absent in the same cases in which the frame would send the
 * member away.
 */
import { Settings } from 'lucide-react';
import { Link } from 'react-router';
import { useWorkspace } from '#core/session/workspace.tsx';
import { serviceSettingsPath } from './admin-paths.ts';
import { visibleServicePages } from './admin-rules.ts';
import type { AdminPage, ServiceKey } from './admin-sections.ts';

export const SETTINGS_LABEL = { en: 'Settings', ar: 'الإعدادات' };

/**
 * `satisfies` demands a title in both languages for each `ServiceKey`, so a new service without
 * one does not compile.
 */
export const SERVICE_SETTINGS_TITLES = {
  support: { en: 'Support settings', ar: 'إعدادات الدعم' },
  meetings: { en: 'Meetings settings', ar: 'إعدادات الاجتماعات' },
  email: { en: 'Email settings', ar: 'إعدادات البريد' },
  sign: { en: 'Sign settings', ar: 'إعدادات التوقيع' },
  ailune: { en: 'Ailune settings', ar: 'إعدادات Ailune' },
} satisfies Record<ServiceKey, typeof SETTINGS_LABEL>;

export function useServicePages(service: ServiceKey): readonly AdminPage[] {
  return visibleServicePages(useWorkspace().membership, service);
}

interface ServiceSettingsLinkProps {
  service: ServiceKey;
  label: string;
  className?: string;
  onNavigate?(): void;
}

/** Absent for a member who may see none of the service's settings. */
export function ServiceSettingsLink({
  service,
  label,
  className,
  onNavigate,
}: ServiceSettingsLinkProps) {
  const { organizationId } = useWorkspace();
  // The hook stands in the condition itself, so it runs on each render, as the order of hooks
  // requires.
  if (useServicePages(service).length === 0) return null;
  return (
    <Link
      to={serviceSettingsPath(organizationId, service)}
      className={className}
      onClick={onNavigate}
    >
      <Settings />
      <span>{label}</span>
    </Link>
  );
}
