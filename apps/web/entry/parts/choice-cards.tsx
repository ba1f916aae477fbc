import type { ReactNode } from 'react';
import './choice-cards.css';

export function ChoiceCards({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div className="app-choices" role="radiogroup" aria-label={title}>
      {children}
    </div>
  );
}

interface ChoiceCardProps {
  group: string;
  isChosen: boolean;
  onChoose(): void;
  children: ReactNode;
}

/** A radio button that is a picture with words below it. */
export function ChoiceCard({ group, isChosen, onChoose, children }: ChoiceCardProps) {
  return (
    <label className="app-choice">
      <input type="radio" name={group} checked={isChosen} onChange={onChoose} />
      {children}
    </label>
  );
}
