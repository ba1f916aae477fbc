import type { ReactNode } from 'react';

/** The first line of whatever stands beside the canvas. */
export function PanelTitle({ children, end }: { children: ReactNode; end?: ReactNode }) {
  return (
    <div className="mail-editor-panel-title">
      <h2>{children}</h2>
      {end}
    </div>
  );
}
