/*
 * Lists the envelopes that are due for deletion and lets an administrator hold one back or let it
 * go again. A release runs straight from the button of its row, while a hold first opens a dialog
 * that asks for the reason. The rows are props and nothing here edits them, so both ways hand the
 * parent's reload to their action.
 */
import { Clock, Lock, LockOpen } from 'lucide-react';
import { useState } from 'react';
import type { UpcomingDeletion } from '#contracts/sign/administration.ts';
import { ReasonDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useAdministrationApi } from '#sign/administration/administration-api.ts';
import { useSignEnterpriseAction } from '#sign/kit/use-sign-enterprise-action.ts';
import { formatEnterpriseDate, useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

export function UpcomingDeletions(props: { upcoming: UpcomingDeletion[]; reload(): void }) {
  const { upcoming, reload } = props;
  const { t } = useSignEnterpriseText();
  const api = useAdministrationApi();
  // Serves the release buttons alone; the dialog has an action of its own, so a hold that fails
  // shows its error there and not above the list. The busy flag is one for all rows: during a
  // release each held row has its button disabled, while the others can still open the dialog.
  const { run, busy, error } = useSignEnterpriseAction({ reload });
  // The row the dialog is about, or null while it is closed. It is a copy of the reference, so a
  // reload of the list leaves the open dialog on the same envelope.
  const [toHold, setToHold] = useState<UpcomingDeletion | null>(null);
  return (
    <section>
      <h3>
        <Clock />
        {t('r_upcoming')}
      </h3>
      <InlineError error={error} />
      {upcoming.length === 0 && <p className="app-note">{t('r_noUpcoming')}</p>}
      <ul className="app-list">
        {upcoming.map((due) => (
          <li key={due.envelopeId}>
            <ListEntry title={due.title} note={<DueNote {...due} />} />
            <SecondaryButton
              size="sm"
              icon={due.held ? <LockOpen /> : <Lock />}
              disabled={due.held && busy}
              onClick={() =>
                due.held ? run(() => api.releaseHold(due.envelopeId)) : setToHold(due)
              }
            >
              {t(due.held ? 'r_release' : 'r_holdAction')}
            </SecondaryButton>
          </li>
        ))}
      </ul>
      {toHold && <LegalHoldDialog {...toHold} onHeld={reload} onClose={() => setToHold(null)} />}
    </section>
  );
}

/**
 * The reference is isolated left to right, so that it reads the same in a right-to-left language.
 * A held entry without a reason still gets its line, with an empty reason.
 */
function DueNote({ reference, dueAt, held, holdReason }: UpcomingDeletion) {
  const { t, language } = useSignEnterpriseText();
  return (
    <>
      <bdi dir="ltr">{reference}</bdi> ·{' '}
      {t('r_due', { date: formatEnterpriseDate(dueAt, language, false) })}
      {held && (
        <>
          <br />
          <Lock />
          {t('r_held', { reason: holdReason ?? '' })}
        </>
      )}
    </>
  );
}

interface LegalHoldDialogProps extends Pick<UpcomingDeletion, 'envelopeId' | 'title'> {
  onHeld(): void;
  onClose(): void;
}

function LegalHoldDialog({ envelopeId, title, onHeld, onClose }: LegalHoldDialogProps) {
  const { t } = useSignEnterpriseText();
  const api = useAdministrationApi();
  // The parent's reload runs as afterSuccess, and closing is left to onDone below rather than done
  // beside run, so the dialog is still there to show busy and error.
  const { run, busy, error } = useSignEnterpriseAction({ afterSuccess: onHeld });
  return (
    <ReasonDialog
      title={t('r_holdAction')}
      lead={<bdi>{title}</bdi>}
      label={t('r_holdReason')}
      confirm={t('r_hold')}
      cancel={t('back')}
      closeLabel={t('back')}
      onConfirm={(reason) => run(() => api.placeHold(envelopeId, { reason }), { onDone: onClose })}
      {...{ busy, error, onClose }}
    />
  );
}
