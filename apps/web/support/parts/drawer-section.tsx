/*
 * Renders a titled block of a drawer: a heading followed by whatever content the caller passes.
 */
import type { ReactNode } from 'react';
import './parts.css';

export function DrawerSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="sup-drawer-section">
      <h3>{title}</h3>
      {children}
    </section>
  );
}
