/*
 * Lets a member post an update on a project, made of a health and a text. What is entered lives in
 * a kept draft under a key of the project, not in the form, so other components can read it
 * through `useUpdateDraft`. Posting clears the draft and then tells the caller through `onPosted`.
 */
import {
  PROJECT_HEALTH_VALUES,
  type ProjectHealth,
  type WorkProjectDetail,
} from '#contracts/work/work.ts';
import { MAX_UPDATE_LENGTH } from '#contracts/work/work-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Radios } from '#core/kit/forms/radios.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { showUndoToast } from '#work/actions/work-toast.tsx';
import { useWorkApi } from '#work/model/work-hooks.ts';
import { HEALTH_LOOKS } from '#work/projects/project-marks.tsx';
import { useProjectText } from '#work/texts/project-texts.ts';

interface ProjectUpdateFormProps {
  p: WorkProjectDetail;
  onPosted(): void;
  autoFocus?: boolean;
}

/** What happened stands in the project's other tabs: the text outlasts a look there. */
export function useUpdateDraft(p: WorkProjectDetail) {
  return useKeptState<{ health: ProjectHealth; typed: string }>(keyOf(p));
}

/**
 * The draft and the question before closing use the same key, so both must get it from here.
 */
const keyOf = ({ id }: WorkProjectDetail) => `project/${id}/update`;

export function ProjectUpdateForm({ p, onPosted, autoFocus }: ProjectUpdateFormProps) {
  const { w } = useProjectText();
  const api = useWorkApi();
  const { run, busy, error } = useAction();
  const [draft, setDraft] = useUpdateDraft(p);
  // Without a draft the health starts at that of the last update, or at `on_track` when there is
  // none.
  const { health = p.last_update?.health ?? 'on_track', typed = '' } = draft ?? {};
  // Text of spaces alone counts as empty: it cannot be sent and raises no question. The draft
  // keeps the untrimmed text, or a space could not be typed at its end.
  const body = typed.trim();
  useQuestionBeforeClosing(body !== '', keyOf(p));

  // A failed request throws before the draft is cleared, so the text stays for another try.
  function post() {
    void run(
      async () => {
        await api.postUpdate(p.id, { health, body });
        // Also when the page was left meanwhile, or it would be posted again.
        setDraft(undefined);
        showUndoToast(w('wkPost'));
      },
      { onDone: onPosted },
    );
  }

  // Each field writes the whole draft and carries the other's value along, which would otherwise
  // be lost.
  return (
    <Form busy={busy} className="wk-stack wk-update-form" onSend={post}>
      <Radios
        className="wk-counts"
        label={w('wkHealth')}
        options={PROJECT_HEALTH_VALUES.map((value) => ({
          value,
          label: <Chip tone={HEALTH_LOOKS[value].tone}>{w(HEALTH_LOOKS[value].label)}</Chip>,
        }))}
        value={health}
        onChange={(value) => setDraft({ health: value, typed })}
      />
      <TextArea
        aria-label={w('wkWriteUpdate')}
        placeholder={w('wkUpdatePlaceholder')}
        maxLength={MAX_UPDATE_LENGTH}
        autoFocus={autoFocus}
        value={typed}
        onChange={(text) => setDraft({ health, typed: text })}
      />
      <PrimaryButton type="submit" disabled={busy || !body}>
        {w('wkPost')}
      </PrimaryButton>
      <InlineError error={error} />
    </Form>
  );
}
