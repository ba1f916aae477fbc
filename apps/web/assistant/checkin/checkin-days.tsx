/*
 * Holds two building blocks for check-in pages: a bar that moves from week to week, and a card for
 * one day with its state and summary.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react';
import type { ReactNode } from 'react';
import { useCheckinText } from '#assistant/checkin-texts.ts';
import type { CheckinDay } from '#contracts/assistant/checkins.ts';
import { addDays } from '#contracts/calendar-days.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { checkinDayLook } from './checkin-rules.ts';
import { useCheckinDates } from './use-checkin-dates.ts';

interface CheckinWeekBarProps {
  from: string;
  to: string;
  onMove(day: string): void;
}

/**
 * Both buttons count from the last day shown, so onMove gets the last day of the week to go to,
 * not its first. With a week ending on the 14th it gets the 7th or the 21st.
 */
export function CheckinWeekBar({ from, to, onMove }: CheckinWeekBarProps) {
  const { c } = useCheckinText();
  const { plain } = useCheckinDates();
  return (
    <div className="ci-week-bar">
      <IconButton
        label={c('previous')}
        icon={<ChevronLeft className="vk-mirror" />}
        onClick={() => onMove(addDays(to, -7))}
      />
      <strong aria-live="polite">{c('weekOf', { from: plain(from), to: plain(to) })}</strong>
      <IconButton
        label={c('following')}
        icon={<ChevronRight className="vk-mirror" />}
        onClick={() => onMove(addDays(to, 7))}
      />
    </div>
  );
}

/**
 * Tone and label come from one call, so the chip's colour and word agree. A day without a summary
 * shows just its children.
 */
export function CheckinDayCard({
  title,
  day,
  children,
}: {
  title: ReactNode;
  day: CheckinDay;
  children?: ReactNode;
}) {
  const { c } = useCheckinText();
  const { tone, label } = checkinDayLook(day);
  return (
    <Card title={title} action={<Chip tone={tone}>{c(label)}</Chip>}>
      {day.summary && <p className="ci-words">{day.summary}</p>}
      {children}
    </Card>
  );
}
