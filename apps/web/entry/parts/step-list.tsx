import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import './step-list.css';

export function StepList({ labels, current }: { labels: readonly string[]; current: number }) {
  const { t } = useFirstStepsText();
  return (
    <ol className="app-first-steps" aria-label={t('next')}>
      {labels.map((label, index) => (
        <li
          key={label}
          aria-current={index === current ? 'step' : undefined}
          data-done={index < current}
        >
          {label}
        </li>
      ))}
    </ol>
  );
}
