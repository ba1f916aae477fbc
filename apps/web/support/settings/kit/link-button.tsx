import type { ReactNode } from 'react';
import { Link } from 'react-router';
import { useWorkspace } from '#core/session/workspace.tsx';
import { supportAreaPath } from '#support/support-links.ts';

export function LinkButton({ to, children }: { to: string; children: ReactNode }) {
  return (
    <Link className="vk-btn vk-btn-secondary vk-btn-sm" to={to}>
      {children}
    </Link>
  );
}

export function SettingsLink({ page, children }: { page: string; children: ReactNode }) {
  const { organizationId } = useWorkspace();
  return (
    <LinkButton to={supportAreaPath(organizationId, `settings/${page}`)}>{children}</LinkButton>
  );
}
