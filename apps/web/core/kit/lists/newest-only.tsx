import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import './load-more.css';

const TEXTS = defineTexts({ newestOnly: ['Only the newest {n} are shown.', 'يظهر أحدث {n} فقط.'] });

interface NewestOnlyProps {
  count: number;
  /** As many as the service gives, without a further page. */
  most: number;
}

/** The foot of a list that may have ended before its end. */
export function NewestOnly({ count, most }: NewestOnlyProps) {
  const text = useTexts(TEXTS);
  if (count < most) return null;
  return (
    <div className="app-load-more">
      <p className="app-note">{text('newestOnly', { n: count })}</p>
    </div>
  );
}
