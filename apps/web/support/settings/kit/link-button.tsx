import type { ReactNode } from 'react';
import { Link } from 'react-router';
import { useWorkspace } from '#core/session/workspace.tsx';
import { supportAreaPath } from '#support/support-links.ts';

interface LinkProps {
  /** What it belongs to, where the words alone could be another row's. */
  about?: string;
  children: ReactNode;
}

export function LinkButton({ to, about, children }: LinkProps & { to: string }) {
  return (
    <Link className="vk-btn vk-btn-secondary vk-btn-sm" aria-description={about} to={to}>
      {children}
    </Link>
  );
}

export function SettingsLink({ page, ...link }: LinkProps & { page: string }) {
  const { organizationId } = useWorkspace();
  return <LinkButton to={supportAreaPath(organizationId, `settings/${page}`)} {...link} />;
}
