/*
 * Lists the project updates drafted for the person, each to be edited and then posted or
 * dismissed. ProjectUpdateDrafts loads the list and gives each card its reload. A card holds edits
 * to the health and the text over the loaded draft, and sends them only when posting. Both ways of
 * finishing run through one helper, which drops the edits after the call has succeeded.
 */
import { useCheckinText } from '#assistant/checkin-texts.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { ProjectUpdateDraft } from '#contracts/assistant/checkins.ts';
import { PROJECT_HEALTH_VALUES } from '#contracts/work/work.ts';
import { MAX_UPDATE_LENGTH } from '#contracts/work/work-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { useEdits } from '#core/kit/forms/use-edits.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { useCheckinDates } from './use-checkin-dates.ts';

export function ProjectUpdateDrafts() {
  const { c } = useCheckinText();
  const { plain } = useCheckinDates();
  const api = useAssistantApi();
  const { data: drafts, reload } = useResource(api.checkinDrafts, [api]);
  // Covers loading, a failed load and an empty list alike: the heading appears only when there is
  // a draft beneath it.
  if (!drafts?.length) return null;
  return (
    <>
      <div>
        <h2>{c('draftsTitle')}</h2>
        <p className="app-lead">{c('draftsLead')}</p>
      </div>
      {drafts.map((draft) => (
        <ProjectUpdateDraftCard
          key={draft.id}
          draft={draft}
          week={plain(draft.weekEnd)}
          onDone={reload}
        />
      ))}
    </>
  );
}

interface DraftCardProps {
  draft: ProjectUpdateDraft;
  /**
   * Already formatted text for the end of the week, used as part of the title.
   */
  week: string;
  onDone(): void;
}

function ProjectUpdateDraftCard({ draft, week, onDone }: DraftCardProps) {
  const { c } = useCheckinText();
  const api = useAssistantApi();
  const { id, project } = draft;
  const { run, busy, error } = useAction({ reload: onDone });
  // Edits are tied to the draft's id and cover only these two fields. The values are the ones to
  // show and to post, not those in draft.
  const update = useEdits(id, fieldsOf(draft, 'health', 'body'));
  const { health, body } = update.values;
  // Dropping comes after the call, so a refused or failed one leaves the edited text in the card
  // to try again. Dropping first would lose it.
  const end = (call: () => Promise<unknown>) => run(() => call().then(update.drop));
  // Sends the trimmed text. The post button checks the same trimmed text, so a body of spaces
  // cannot be posted, while dismissing needs no text.
  const post = () => api.postCheckinDraft(id, { health, body: body.trim() });
  const dismiss = () => api.dismissCheckinDraft(id);
  const options = PROJECT_HEALTH_VALUES.map((value) => ({ value, label: c(value) }));
  return (
    <Card
      className="ci-draft"
      title={`${isolateText(project)} · ${week}`}
      action={
        <Select
          size="sm"
          disabled={busy}
          label={c('healthLabel')}
          options={options}
          value={health}
          onChange={(chosen) => update.change({ health: chosen })}
        />
      }
    >
      <TextArea
        rows={6}
        aria-label={project}
        maxLength={MAX_UPDATE_LENGTH}
        readOnly={busy}
        value={body}
        onChange={(typed) => update.change({ body: typed })}
      />
      <InlineError error={error} />
      <Toolbar>
        <SecondaryButton disabled={busy || !body.trim()} onClick={() => end(post)}>
          {c('post')}
        </SecondaryButton>
        <Button variant="ghost" disabled={busy} onClick={() => end(dismiss)}>
          {c('dismiss')}
        </Button>
      </Toolbar>
    </Card>
  );
}
