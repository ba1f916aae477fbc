/*
 * Renders the home page's welcome section: one card leading to the template pages and one tracking
 * three setup steps. The mail settings decide whether the section shows at all, and the same
 * settings tell the design card whether it was visited. The sending card instead counts its steps
 * from the overview passed in. Visits and dismissal go through one shared action, which is handed
 * the settings' reload so that a stored note can come back to the screen.
 */
import { Check, PenLine, Send, Sparkles } from 'lucide-react';
import { Link } from 'react-router';
import type { MailOverview } from '#contracts/mail/campaigns/overview.ts';
import type { OnboardingStep } from '#contracts/mail/campaigns/overview-calls.ts';
import type { MailOnboarding } from '#contracts/mail/settings/settings.ts';
import { useAction } from '#core/async/use-action.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { mailHomeApi } from './home-api.ts';
import { welcomeOpen } from './home-rules.ts';
import { HOME_TEXTS } from './home-texts.ts';

/** Where to go after the first campaign. A failure to note what was seen harms nobody. */
export function Welcome({ overview }: { overview: MailOverview }) {
  const { t } = useMailText(HOME_TEXTS);
  const { organizationId } = useWorkspace();
  // The organization id is the dependency, so another workspace means another load of its own
  // settings.
  const settings = useResource(() => mailHomeApi(organizationId).settings(), [organizationId]);
  const { run, busy } = useAction({ reload: settings.reload });
  // `void` drops the promise, so a click handler does not wait for the note and a link navigates
  // at once. Callers pass just the flag that changed, such as { designSeen: true }.
  const note = (step: OnboardingStep) =>
    void run(() => mailHomeApi(organizationId).noteOnboarding(step));
  // Without loaded settings nothing is drawn, so somebody who dismissed the section does not see
  // it flash up first. The check stands below the hooks because React needs the same hooks to run
  // in each render.
  if (!settings.data || !welcomeOpen(settings.data)) return null;
  return (
    <section className="mail-welcome">
      <div>
        <h2>{t('welcomeTitle')}</h2>
        <p className="app-lead">{t('welcomeLead')}</p>
      </div>
      <SecondaryButton size="sm" disabled={busy} onClick={() => note({ dismissed: true })}>
        {t('welcomeDismiss')}
      </SecondaryButton>
      <DesignCard
        onboarding={settings.data.onboarding}
        onVisit={() => note({ designSeen: true })}
      />
      <SendingCard overview={overview} onVisit={() => note({ sendingSeen: true })} />
    </section>
  );
}

interface DesignCardProps {
  onboarding: MailOnboarding;
  onVisit(): void;
}

/**
 * The visited mark depends on designSeen alone, and following one of the three links is enough to
 * note it. It says that a link was used, not that a template was made.
 */
function DesignCard({ onboarding, onVisit }: DesignCardProps) {
  const { t } = useMailText(HOME_TEXTS);
  const mailPath = useMailPath();
  const visited = (
    <Chip tone="success">
      <Check /> {t('welcomeVisited')}
    </Chip>
  );
  return (
    <Card
      title={
        <span className="mail-welcome-title">
          <PenLine /> {t('welcomeDesign')}
        </span>
      }
      lead={t('welcomeDesignLead')}
      action={onboarding.designSeen && visited}
    >
      <div className="mail-welcome-links">
        <Link
          className="vk-btn vk-btn-secondary"
          to={mailPath('templates?tab=gallery')}
          onClick={onVisit}
        >
          {t('welcomeFromTemplate')}
        </Link>
        <Link className="vk-btn" to={mailPath('templates?create=blank')} onClick={onVisit}>
          {t('welcomeBlank')}
        </Link>
        <Link className="vk-btn" to={mailPath('templates?create=blank&ai=1')} onClick={onVisit}>
          <Sparkles /> {t('welcomeAilune')}
        </Link>
      </div>
    </Card>
  );
}

/**
 * Following a step's link does not tick it off. onVisit just notes sendingSeen, which this card
 * does not read; a step is done once the overview's counts say so.
 */
function SendingCard({ overview, onVisit }: { overview: MailOverview; onVisit(): void }) {
  const { t } = useMailText(HOME_TEXTS);
  const mailPath = useMailPath();
  const { domains, senders, contacts } = overview;
  // The order here gives the step numbers. `as const` keeps the keys literal, so the text key
  // built from them stays checkable. With one verified domain, no verified sender and 40 contacts,
  // the chip reads 2/3 and the middle step keeps its number 2 while the others show a tick.
  const items = [
    { key: 'domain', isDone: domains.verified > 0, to: 'senders/domains/new' },
    { key: 'sender', isDone: senders.verified > 0, to: 'senders' },
    { key: 'audience', isDone: contacts.total > 0, to: 'contacts' },
  ] as const;
  // Compared with items.length below, so a step added to the list moves both the fraction and the
  // point where the chip turns to success.
  const done = items.filter(({ isDone }) => isDone).length;
  return (
    <Card
      title={
        <span className="mail-welcome-title">
          <Send /> {t('welcomeSending')}
        </span>
      }
      lead={t('welcomeSendingLead')}
      action={
        <Chip tone={done === items.length ? 'success' : 'muted'}>
          <bdi dir="ltr">{`${done}/${items.length}`}</bdi>
        </Chip>
      }
    >
      <ol className="mail-setup" data-upright>
        {items.map(({ key, isDone, to }, index) => (
          <li key={key} data-state={isDone ? 'done' : 'todo'}>
            <Link to={mailPath(to)} onClick={onVisit}>
              <i aria-hidden="true">{isDone ? <Check /> : index + 1}</i>
              {t(`welcomeStep_${key}`)}
            </Link>
          </li>
        ))}
      </ol>
      <p className="app-note">{t('welcomeNoForce')}</p>
    </Card>
  );
}
