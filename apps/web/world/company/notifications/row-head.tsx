import type { ReactNode } from 'react';
import { OverlayAvatar } from '#core/kit/overlay/avatar.tsx';
import '#world/company/dialog-rows.css';

/** Who is at a door, and what is said of them. */
export function RowHead({ name, children }: { name: string; children: ReactNode }) {
  return (
    <>
      <OverlayAvatar name={name} />
      <p>
        <b>
          <bdi>{name}</bdi>
        </b>{' '}
        {children}
      </p>
    </>
  );
}
