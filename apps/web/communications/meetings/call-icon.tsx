import { Phone, PhoneMissed } from 'lucide-react';
import type { Meeting } from '#contracts/communications/meetings.ts';

export function CallIcon({ callStatus }: Pick<Meeting, 'callStatus'>) {
  return callStatus === 'missed' ? <PhoneMissed /> : <Phone />;
}
