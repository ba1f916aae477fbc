import { NotBuiltYet } from '#core/routes/not-built-yet.tsx';

export function MailOverviewPage(_: { compact?: boolean }) {
  return <NotBuiltYet />;
}
