import { Plus } from 'lucide-react';
import type { ReactNode } from 'react';
import { Link } from 'react-router';
import { useMailPath } from '#mail/mail-links.ts';

/** To the page that makes a record, such as "forms/new". */
export function NewRecordLink({ to, children }: { to: string; children: ReactNode }) {
  const mailPath = useMailPath();
  return (
    <Link className="vk-btn vk-btn-primary" to={mailPath(to)}>
      <Plus />
      {children}
    </Link>
  );
}
