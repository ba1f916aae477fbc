import type { ReactNode } from 'react';

export function NavGroup({ label, children }: { label?: string; children: ReactNode }) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for forms
    <div className="app-nav-group" role="group" aria-label={label}>
      {children}
    </div>
  );
}
