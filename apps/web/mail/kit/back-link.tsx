import { ArrowLeft } from 'lucide-react';
import { Link } from 'react-router';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';

/** To the list that the page's record stands in. */
export function MailBackLink({ to }: { to: string }) {
  const { t } = useMailText();
  const mailPath = useMailPath();
  return (
    <Link className="vk-btn vk-btn-secondary" to={mailPath(to)}>
      <ArrowLeft className="vk-mirror" />
      {t('back')}
    </Link>
  );
}
