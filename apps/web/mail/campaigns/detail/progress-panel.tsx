/*
 * Shows how far a campaign's sending has come, as a bar and a count for each state. The numbers
 * come from a hook that polls while the campaign is live and otherwise gives the campaign's own
 * progress. When the sending is over, the bar goes and the counts remain only if there is a
 * failure or another irregular outcome to report.
 */
import {
  type Campaign,
  type CampaignProgress,
  isLiveStatus,
} from '#contracts/mail/campaigns/campaigns.ts';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { mailStatusKey } from '#mail/mail-texts.ts';
import { useDetailText } from './detail-texts.ts';
import { useSendingProgress } from './use-sending-progress.ts';

/**
 * The order here is the order on screen.
 */
const CHIPS: readonly [keyof CampaignProgress, Tone][] = [
  ['queued', 'muted'],
  ['processing', 'info'],
  ['sent', 'success'],
  ['failed', 'danger'],
  ['suppressed', 'warning'],
  ['skipped', 'muted'],
  ['unknown', 'warning'],
];

interface ProgressPanelProps {
  campaign: Campaign;
  onMoved(): void;
}

/** Follows the sending. Afterwards it stays only where something went wrong. */
export function ProgressPanel({ campaign, onMoved }: ProgressPanelProps) {
  const { t, language } = useDetailText();
  const progress = useSendingProgress(campaign, onMoved);
  const isLive = isLiveStatus(campaign.status);
  if (!progress) return null;
  const { total, sent, failed, suppressed, skipped, unknown = 0 } = progress;
  // A finished campaign with 500 sent and zeros elsewhere shows nothing; a single skipped
  // recipient is enough to keep the panel.
  if (!isLive && failed + suppressed + skipped + unknown === 0) return null;

  const number = (count: number) => formatMailNumber(count, language);
  // Queued, processing and unknown are not counted as processed. With 90 sent, 6 failed, 3
  // suppressed and 1 skipped out of 200, this is 100 and the bar stands at 0.5. The bar is capped
  // at 1 and gets null for a total of 0, which avoids dividing by zero.
  const processed = sent + failed + suppressed + skipped;
  const chips = CHIPS.filter(([key]) => key !== 'unknown' || unknown > 0);
  return (
    <Card
      title={t('sendingPanel')}
      action={
        isLive && (
          <Chip tone="info" dot>
            {t('sendingLive')}
          </Chip>
        )
      }
    >
      {isLive && (
        <>
          <ProgressBar
            size="lg"
            tone="success"
            label={t('sendingPanel')}
            value={total > 0 ? Math.min(1, processed / total) : null}
          />
          <p className="app-note">
            {t('sendingProgress', { done: number(processed), total: number(total) })}
          </p>
        </>
      )}
      <KeyValueList
        items={chips.map(([key, tone]) => ({
          label: t(mailStatusKey(key)),
          value: (
            <Chip tone={tone} dot>
              {number(progress[key] ?? 0)}
            </Chip>
          ),
        }))}
      />
    </Card>
  );
}
