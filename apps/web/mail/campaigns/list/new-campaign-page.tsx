/*
 * Asks for a name, creates a campaign with it and moves on to the page of that campaign. The typed
 * name is held by useKeptText under its own key, and useCreating clears it once the server has
 * answered with the new campaign. A failed request never gets that far, so the name is still there
 * for another try.
 */
import { useNavigate } from 'react-router';
import { CAMPAIGN_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useCampaignText } from '#mail/campaigns/campaign-texts.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import { MailBackLink } from '#mail/kit/back-link.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useMailPath } from '#mail/mail-links.ts';

export function NewCampaignPage() {
  const { t } = useCampaignText();
  const [name, setName] = useKeptText('campaign/new');
  const { create, busy, error } = useCreating(() => setName(undefined));
  function submit() {
    // The name is sent without outer spaces. The button uses the same trim, because "required"
    // alone would accept a name made of spaces.
    create(name.trim());
  }
  return (
    <MailPage title={t('newCampaign')} actions={<MailBackLink to="campaigns" />}>
      <Card lead={t('newCampaignLead')} title={t('campaignName')}>
        <Form busy={busy} className="app-form" onSend={submit}>
          <Field label={t('campaignName')}>
            <TextInput
              required
              autoFocus
              maxLength={CAMPAIGN_LENGTHS.name}
              value={name}
              onChange={setName}
            />
          </Field>
          <InlineError error={error} />
          <div className="mail-buttons">
            <PrimaryButton type="submit" disabled={busy || !name.trim()}>
              {t(busy ? 'saving' : 'create')}
            </PrimaryButton>
          </div>
        </Form>
      </Card>
    </MailPage>
  );
}

/**
 * Splits the work after a success in two: clearing the kept name belongs to the request itself,
 * while moving to the new page is left to onDone.
 */
function useCreating(onCreated: () => void) {
  const api = useCampaignsApi();
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const { run, busy, error } = useAction();
  async function make(name: string) {
    // Must be awaited before the name is cleared, since a rejection here has to skip the clearing.
    const made = await api.create({ name });
    // Also when the page was left meanwhile, or its name would make another.
    onCreated();
    return made;
  }
  const create = (name: string) =>
    void run(() => make(name), {
      // Going back then skips the form.
      onDone: ({ id }) =>
        navigate(mailPath(`campaigns/${encodeURIComponent(id)}`), { replace: true }),
    });
  return { create, busy, error };
}
