/*
 * Draws the missed-call icon for the status "missed" and a plain phone in any other case.
 */
import { Phone, PhoneMissed } from 'lucide-react';
import type { Meeting } from '#contracts/communications/meetings.ts';
import { callStatusFor } from './meeting-rules.ts';

export function CallIcon(call: Pick<Meeting, 'callStatus' | 'self'>) {
  return callStatusFor(call) === 'missed' ? <PhoneMissed /> : <Phone />;
}
