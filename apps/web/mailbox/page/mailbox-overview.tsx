import { NotBuiltYet } from '#core/routes/not-built-yet.tsx';

export function MailboxOverview() {
  return <NotBuiltYet />;
}
