/*
 * Draws the set-up steps from home-rules as a numbered list with a progress count. SetupBar works
 * out the steps once and marks the current one; SetupStepLink turns each into a link or, while it
 * is locked, into plain text.
 */
import { Check } from 'lucide-react';
import { Link } from 'react-router';
import type { MailOverview } from '#contracts/mail/campaigns/overview.ts';
import { Card } from '#core/kit/page/card.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { mailSetupSteps, type SetupStep } from './home-rules.ts';
import { HOME_TEXTS } from './home-texts.ts';

/** Until a first campaign has gone out. */
export function SetupBar({ overview }: { overview: MailOverview }) {
  const { t } = useMailText(HOME_TEXTS);
  const steps = mailSetupSteps(overview);
  // The first unfinished step, even if later ones are done. With only a draft written, the sender
  // step is current and the progress reads 1 of 5.
  const current = steps.find(({ state }) => state !== 'done');
  const done = steps.filter(({ state }) => state === 'done').length;
  return (
    <nav aria-label={t('setupTitle')}>
      <Card
        title={t('setupTitle')}
        action={
          <span className="app-note">{t('setupProgress', { done, total: steps.length })}</span>
        }
      >
        <ol className="mail-setup">
          {steps.map((step, index) => (
            <li
              key={step.key}
              data-state={step.state}
              title={t(`setupStep${step.key}Hint`)}
              aria-current={step === current ? 'step' : undefined}
            >
              <SetupStepLink step={step} position={index + 1} />
            </li>
          ))}
        </ol>
      </Card>
    </nav>
  );
}

function SetupStepLink({ step, position }: { step: SetupStep; position: number }) {
  const { t } = useMailText(HOME_TEXTS);
  const mailPath = useMailPath();
  // The number or tick is hidden from screen readers, which get the position from the ordered
  // list.
  const words = (
    <>
      <i aria-hidden="true">{step.state === 'done' ? <Check /> : position}</i>
      {t(`setupStep${step.key}`)}
    </>
  );
  // A locked step has a target too, but gets no link until an earlier step opens it.
  if (step.state === 'locked') return <span>{words}</span>;
  return <Link to={mailPath(step.target)}>{words}</Link>;
}
