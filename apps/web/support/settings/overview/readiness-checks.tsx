/*
 * Loads the support readiness and renders its checks as rows, each with a level icon and one
 * worded reason. The reason is built from the key, level, count and names of the check, and the
 * same text goes to the optional actions callback.
 */
import type { ReactNode } from 'react';
import type { ReadinessCheck } from '#contracts/support/readiness.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { LevelIcon } from '#support/settings/kit/level-icon.tsx';
import { useAiReasonText, useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { readinessTarget } from './readiness-rules.ts';

export function useSupportReadiness() {
  const api = useSupportApi();
  return useResource(() => api.readiness(), [api]);
}

function useReadinessReason() {
  const { sa } = useSupportAdminText();
  const aiReasonText = useAiReasonText();
  return (check: ReadinessCheck): string => {
    const { key, level, count = 0 } = check;
    // A key without a target has no rd_ text here either, so it gets a general sentence instead of
    // a missing one.
    if (!readinessTarget(key)) return sa('rd_unknown');
    if (key === 'unassigned_conversations' && !check.queueId) {
      return sa('rd_unassigned_without_queue', { n: count });
    }
    const widget = check.widgetName ?? sa('unnamed');
    const queue = check.queueName ?? sa('unnamed');
    // The same key comes with different levels; only as an error does it use the text for a
    // blocked widget.
    const isBlocked = key === 'widget_no_domains' && level === 'error';
    // False for other keys, and the filter below drops it.
    const reason = key === 'ai_offline' && aiReasonText(check.detail);
    // A check with both a queue name and a widget name ends with the sentence about the widget
    // that uses the queue; with only one of them that part is left out.
    return [
      sa(isBlocked ? 'rd_widget_no_domains_blocked' : `rd_${key}`, { widget, queue, n: count }),
      reason && sa('rdReason', { reason }),
      check.queueName && check.widgetName && sa('rdUsedByWidget', { widget }),
    ]
      .filter(Boolean)
      .join(' ');
  };
}

interface CheckListProps {
  checks: readonly ReadinessCheck[];
  actions?(check: ReadinessCheck, reason: string): ReactNode;
}

export function ReadinessCheckList({ checks, actions }: CheckListProps) {
  const reasonOf = useReadinessReason();
  if (checks.length === 0) return null;
  return (
    <ul className="sups-rows">
      {checks.map((check) => (
        <li key={`${check.key} ${check.queueId} ${check.widgetId}`} data-level={check.level}>
          <LevelIcon level={check.level} />
          <span className="sups-row-text">{reasonOf(check)}</span>
          {actions?.(check, reasonOf(check))}
        </li>
      ))}
    </ul>
  );
}
