import { type FormEvent, useId, useState } from 'react';
import {
  MAX_UPDATE_LENGTH,
  PROJECT_HEALTH_VALUES,
  type WorkProjectDetail,
} from '#contracts/work/work.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';
import { useWorkRunner } from '#core/async/use-work-runner.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { showUndoToast } from '#work/actions/work-toast.tsx';
import { useWorkApi } from '#work/model/work-hooks.ts';
import { HEALTH_LOOKS } from '#work/projects/project-marks.tsx';
import { useWorkText } from '#work/texts/work-texts.ts';

interface ProjectUpdateFormProps {
  p: WorkProjectDetail;
  onPosted(): void;
  autoFocus?: boolean;
}

export function ProjectUpdateForm({ p, onPosted, autoFocus }: ProjectUpdateFormProps) {
  const { w } = useWorkText();
  const api = useWorkApi();
  const group = useId();
  const { run, busy, error } = useWorkRunner(onPosted);
  const { keyFor, forget } = useRetryKeys();
  const [health, setHealth] = useState(p.last_update?.health ?? 'on_track');
  const [typed, setTyped] = useState('');
  const body = typed.trim();

  function post(event: FormEvent) {
    event.preventDefault();
    const send = () => api.postUpdate(p.id, { health, body }, { key: keyFor(health, body) });
    void run(send, () => {
      forget();
      setTyped('');
      showUndoToast(w('wkPost'));
    });
  }

  return (
    <form className="wk-stack wk-update-form" onSubmit={post}>
      <div className="wk-counts" role="radiogroup" aria-label={w('wkHealth')}>
        {PROJECT_HEALTH_VALUES.map((value) => (
          <label key={value} className="app-chip app-chip-btn" data-tone={HEALTH_LOOKS[value].tone}>
            <input
              type="radio"
              name={group}
              checked={value === health}
              onChange={() => setHealth(value)}
            />
            {w(HEALTH_LOOKS[value].label)}
          </label>
        ))}
      </div>
      <TextArea
        aria-label={w('wkWriteUpdate')}
        placeholder={w('wkUpdatePlaceholder')}
        maxLength={MAX_UPDATE_LENGTH}
        autoFocus={autoFocus}
        readOnly={busy}
        value={typed}
        onChange={setTyped}
      />
      <PrimaryButton type="submit" disabled={busy || !body}>
        {w('wkPost')}
      </PrimaryButton>
      <InlineError error={error} />
    </form>
  );
}
