import { NotBuiltYet } from '#core/routes/not-built-yet.tsx';

export function ContactListsRoutes() {
  return <NotBuiltYet />;
}
