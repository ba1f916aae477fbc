import { NotBuiltYet } from '#core/routes/not-built-yet.tsx';

export function AutomationRoutes() {
  return <NotBuiltYet />;
}
