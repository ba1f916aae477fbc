/*
 * Renders a closed wizard row: a short text for its header and, for the design row, a live preview
 * below it. Both take the same props as the row itself and read mostly from the unsaved draft, so
 * edits show before they are stored. The sender is the exception and comes from the stored
 * campaign. The wizard row also uses an empty summary as a sign that nothing was chosen, so null
 * has a meaning beyond showing no text.
 */
import type { ReactNode } from 'react';
import { useWorkspace } from '#core/session/workspace.tsx';
import { AudienceNames } from '#mail/campaigns/checks/audience-names.tsx';
import { isScheduledFor } from '#mail/campaigns/wizard/timing-rules.ts';
import { useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { MailTemplatePreview } from '#mail/kit/preview/mail-template-preview.tsx';
import { formatInZone } from '#mail/kit/zone-time.ts';
import { designsOf } from '#rules/mail/campaign-draft-rules.ts';
import type { WizardRowProps } from './wizard-row.tsx';

/** What a closed row says of itself, or null while there is nothing to say. */
export function useRowSummary({
  row,
  campaign,
  state: { draft },
  timing: { instant },
  eligible,
}: WizardRowProps): ReactNode {
  const { t, language } = useWizardText();
  const number = (count: number) => formatMailNumber(count, language);
  switch (row) {
    case 'recipients': {
      const { audience } = draft;
      const { includeLists, includeSegments } = audience;
      // Both kinds of audience count together: 0 lists and 2 segments still make a summary, and
      // only 0 and 0 leave the row without one.
      if (includeLists.length + includeSegments.length === 0) return null;
      const lists = number(includeLists.length);
      const segments = number(includeSegments.length);
      const chosen = t('audienceSummary', { lists, segments });
      // An audience not yet counted gives an empty string, which leaves the recipients part out. A
      // count of 0 is told as a number, because the test is against undefined and not for
      // truthiness.
      const count = eligible === undefined ? '' : number(eligible);
      return (
        <>
          {chosen}
          {count && ` · ${t('recipientsCount', { count })}`}
          <AudienceNames audience={audience} names={campaign.audienceNames} />
        </>
      );
    }
    // A campaign stored without a sender yields no summary, even if the draft already holds an id.
    // Name and address stand in bdi elements so that right-to-left text cannot reorder what is
    // around them.
    case 'sender':
      // The stored one: the draft knows the id only.
      return (
        campaign.sender && (
          <>
            <strong>
              <bdi>{campaign.sender.name}</bdi>
            </strong>{' '}
            · <bdi dir="ltr">{campaign.sender.email}</bdi>
          </>
        )
      );
    case 'subject':
      return (
        draft.subject && (
          <>
            <strong>
              <bdi>{draft.subject}</bdi>
            </strong>
            {draft.preheader && (
              <small>
                {' '}
                · <bdi>{draft.preheader}</bdi>
              </small>
            )}
          </>
        )
      );
    // The design has no words of its own here, since RowPreview shows it. The caller must
    // therefore look at the template id to know whether a design was chosen.
    case 'design':
      return null;
    case 'settings': {
      const { sendTiming, timezone, kind, tracking } = draft;
      // The time is written in the zone of the draft and names that zone, not the one of the
      // reader's device.
      const scheduled = instant
        ? `${formatInZone(instant, timezone, language)} (${timezone})`
        : t('chooseValidTime');
      // Without tracking choices in the draft this stays null, and the ?? below then shows the
      // company default instead of a yes or no.
      const opens = tracking && `${t('trackOpens')}: ${t(tracking.opens ? 'yes' : 'no')}`;
      return (
        <>
          {sendTiming === 'scheduled' ? scheduled : t(`timing_${sendTiming}`)}
          {instant && !isScheduledFor(campaign, instant) && ` · ${t('notScheduled')}`}
          <small>
            {' '}
            · {t(`kind_${kind}`)} · {opens ?? t('companyDefault')}
          </small>
        </>
      );
    }
  }
}

/** The design is shown rather than told, and both where a test compares two. */
export function RowPreview({ row, campaign, state: { draft }, onDesignShown }: WizardRowProps) {
  const { t } = useWizardText();
  const { organizationId } = useWorkspace();
  // The hooks above run for every row, as React needs the same hooks on each render; the rows
  // without a design leave only after them.
  if (row !== 'design') return null;
  const { subject, preheader } = draft;
  const [first, other] = designsOf(draft);
  // The key ties each preview to its template, so choosing another one mounts a fresh preview. The
  // callback passes the template id along with the version, which lets the receiver tell two
  // previews apart.
  const preview = (templateId: string, title: string) => (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
    <div className="mail-campaign-design" tabIndex={0}>
      <MailTemplatePreview
        key={templateId}
        {...{ organizationId, templateId, subject, preheader, title }}
        campaignId={campaign.id}
        onShown={(version) => onDesignShown(templateId, version)}
      />
    </div>
  );
  return (
    <>
      {first && preview(first, t('designPreview'))}
      {other && (
        <>
          <h3>{t('designOfB')}</h3>
          {preview(other, t('designOfB'))}
        </>
      )}
    </>
  );
}
