import { NotBuiltYet } from '#core/routes/not-built-yet.tsx';

export function DesignEditorPage(_: { kind: 'campaign' | 'template' }) {
  return <NotBuiltYet />;
}
