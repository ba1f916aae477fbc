/*
 * Draws a row that links to a record of the current organization; the path is joined to the
 * company's home with a slash, so callers pass it without one.
 */
import type { ReactNode } from 'react';
import { Link } from 'react-router';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

interface RecordLinkProps {
  /** Below the company's home. */
  path: string;
  title: string;
  children: ReactNode;
}

export function RecordLink({ path, title, children }: RecordLinkProps) {
  const { organizationId } = useWorkspace();
  return (
    <Link className="sup-record" to={`${companyHomePath(organizationId)}/${path}`}>
      <bdi>{title}</bdi>
      <small className="app-note">{children}</small>
    </Link>
  );
}
