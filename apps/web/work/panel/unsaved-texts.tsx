/*
 * Shows, for reading only, the description and comment kept under a task's id, and renders nothing
 * when neither holds more than white space.
 */
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { useWorkText } from '#work/texts/work-texts.ts';

/** Whoever was writing while a colleague archived the task can still read and copy it. */
export function UnsavedTexts({ taskId }: { taskId: string }) {
  const { w } = useWorkText();
  const [description] = useKeptState<{ text: string }>(`task/${taskId}/description`);
  const [comment] = useKeptState<string>(`task/${taskId}/comment`);
  // Trimming only decides whether a text counts, so a shown text keeps its own spaces while
  // missing and blank ones drop out.
  const texts = [description?.text, comment].filter((text) => text?.trim());
  if (texts.length === 0) return null;
  return (
    <PanelSection>
      <blockquote className="wk-task-description-now">
        <small className="app-note">{w('wkNotSaved')}</small>
        {texts.map((text) => (
          <p key={text} dir="auto">
            {text}
          </p>
        ))}
      </blockquote>
    </PanelSection>
  );
}
