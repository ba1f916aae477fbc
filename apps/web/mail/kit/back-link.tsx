/*
 * Draws a back link styled as a button. mailPath completes the target, so callers pass a path
 * within the mail area; an onClick that prevents the default stops the navigation.
 */
import { ArrowLeft } from 'lucide-react';
import type { MouseEventHandler } from 'react';
import { Link } from 'react-router';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';

/** To the list that the page's record stands in. */
export function MailBackLink({ to, onClick }: { to: string; onClick?: MouseEventHandler }) {
  const { t } = useMailText();
  const mailPath = useMailPath();
  return (
    <Link className="vk-btn vk-btn-secondary" to={mailPath(to)} onClick={onClick}>
      <ArrowLeft className="vk-mirror" />
      {t('back')}
    </Link>
  );
}
