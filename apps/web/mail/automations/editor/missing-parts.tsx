/*
 * Points the editor to the pages where lists and templates are made, as long as either kind is
 * still missing. It renders nothing once there is at least one of each.
 */
import { Fragment } from 'react';
import { Link } from 'react-router';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { useAutomationText } from '#mail/automations/automation-texts.ts';
import { useMailPath } from '#mail/mail-links.ts';
import type { FlowOptions } from './flow-options.ts';

/** A new company has nothing that a flow could name, and its choices would be empty. */
export function MissingParts({ lists, templates }: FlowOptions) {
  const { t } = useAutomationText();
  const mailPath = useMailPath();
  // Signup forms are not looked at, though a trigger can name one; a flow can do without them.
  const missing = [
    { to: 'lists', label: t('navLists'), isMissing: lists.length === 0 },
    { to: 'templates', label: t('navTemplates'), isMissing: templates.length === 0 },
  ].filter(({ isMissing }) => isMissing);
  if (missing.length === 0) return null;
  return (
    <Callout tone="info">
      {t('flowNeeds')}
      {missing.map(({ to, label }) => (
        <Fragment key={to}>
          {' '}
          <Link className="vk-btn vk-btn-secondary vk-btn-sm" to={mailPath(to)}>
            {label}
          </Link>
        </Fragment>
      ))}
    </Callout>
  );
}
