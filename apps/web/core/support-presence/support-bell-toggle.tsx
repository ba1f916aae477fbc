/*
 * Shows the support bell's switch as a button and flips it on a click. Icon, label and active look
 * follow the one value read from the switch, so they change together, and the component keeps no
 * state of its own.
 */
import { Bell, BellOff } from 'lucide-react';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { setSupportBell, useSupportBell } from './support-bell.ts';

const TEXTS = defineTexts({
  ibBellOn: [
    'Support bell on — rings when a customer needs you. Click to mute.',
    'جرس الدعم مفعّل — يرنّ عندما يحتاجك عميل. انقر لكتمه.',
  ],
  ibBellOff: [
    'Support bell muted — click to hear new customer messages.',
    'جرس الدعم مكتوم — انقر لسماع رسائل العملاء الجديدة.',
  ],
});

export function SupportBellToggle() {
  const t = useTexts(TEXTS);
  const isOn = useSupportBell();
  return (
    <IconButton
      className="sup-bell-toggle"
      size="sm"
      active={isOn}
      icon={isOn ? <Bell /> : <BellOff />}
      label={t(isOn ? 'ibBellOn' : 'ibBellOff')}
      onClick={() => setSupportBell(!isOn)}
    />
  );
}
