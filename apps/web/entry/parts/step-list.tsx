import './step-list.css';

export function StepList({ labels, current }: { labels: readonly string[]; current: number }) {
  return (
    <ol className="app-first-steps">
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
