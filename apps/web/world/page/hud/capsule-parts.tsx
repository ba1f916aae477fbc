import { type ComponentProps, type ReactNode, useState } from 'react';
import { usePreferences } from '#core/preferences/preferences.ts';
import { useDismiss } from '#world/page/overlays/use-dismiss.ts';

interface CapsuleControlProps extends ComponentProps<'button'> {
  label: string;
  icon: ReactNode;
  /** Only for a control that switches something. */
  isOn?: boolean;
}

export function CapsuleControl({ label, icon, isOn, ...button }: CapsuleControlProps) {
  const hasLabel = usePreferences(({ hud }) => hud.controlLabels);
  return (
    <button
      type="button"
      className="velkari-control"
      aria-pressed={isOn}
      data-tip={hasLabel ? undefined : label}
      {...button}
    >
      {icon}
      <span className={hasLabel ? undefined : 'vk-visually-hidden'}>
        {label}
        {isOn && <span aria-hidden="true"> •</span>}
      </span>
    </button>
  );
}

interface CapsuleSlotProps {
  /** What the control has opened, if anything. */
  popup(slot: HTMLElement): ReactNode;
  children: ReactNode;
}

/** A control together with its popup, which follows it in the order of the Tab key. */
export function CapsuleSlot({ popup, children }: CapsuleSlotProps) {
  const [slot, setSlot] = useState<HTMLElement | null>(null);
  return (
    <div ref={setSlot} className="velkari-slot">
      {children}
      {slot && popup(slot)}
    </div>
  );
}

export interface PopupProps {
  slot: HTMLElement;
  onClose(): void;
}

export function Popover({ slot, onClose, children }: PopupProps & { children: ReactNode }) {
  useDismiss({ current: slot }, onClose);
  return <div className="velkari-popover">{children}</div>;
}
