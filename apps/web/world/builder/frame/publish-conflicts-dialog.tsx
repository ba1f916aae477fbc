/*
 * Asks before a publication that would remove places still in use. The conflicts wait in
 * builderToolStore: a filled list opens the dialog, and cancelling sets it back to null.
 * Confirming calls `onConfirm` and does not close anything here, so the dialog stays, its button
 * disabled while the store is busy, until the list is cleared elsewhere.
 */
import { useId } from 'react';
import { ModalLayer } from '#core/kit/layers/modal-layer.tsx';
import { Badge } from '#core/kit/overlay/badge.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayHeader } from '#core/kit/overlay/sheet.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import './publish-conflicts-dialog.css';

/**
 * Each pair is English, then Arabic. The keys from `area` to `entrance` are the kinds of conflict
 * themselves, looked up with `t(kind)`, so a new kind needs an entry here.
 */
const TEXTS = defineTexts({
  title: [
    'This version removes places the Vevozavirez Idavav uses',
    'يزيل هذا الإصدار أماكن يستخدمها المكتب العام',
  ],
  area: ['Voice area', 'منطقة صوت'],
  desk: ['Staff desk', 'مكتب موظف'],
  ai_desk: ['AI desk', 'مكتب موظف ذكاء اصطناعي'],
  event: ['Event area', 'منطقة فعالية'],
  entrance: ['Visitors’ area', 'منطقة الزوار'],
  outcome: [
    'Publishing anyway frees those desks and marks those areas as missing in Visitors.',
    'إن نشرت رغم ذلك فستُخلى هذه المكاتب، وتظهر هذه المناطق مفقودةً في قسم الزوار.',
  ],
  cancel: ['Cancel', 'إلغاء'],
  confirm: ['Publish anyway', 'النشر رغم ذلك'],
});

/**
 * Serves the cancel button as well as every other way ModalLayer reports closing.
 */
const cancel = () => builderToolStore.setState({ officeConflicts: null });

export function PublishConflictsDialog({ onConfirm }: { onConfirm(): void }) {
  const t = useTexts(TEXTS);
  // Ties the dialog to its heading, so that it is announced by its title.
  const titleId = useId();
  const conflicts = builderToolStore(({ officeConflicts }) => officeConflicts);
  const isBusy = builderToolStore(({ busy }) => busy);
  // Null and an empty list both mean there is nothing to ask. This return has to stay below the
  // hooks, which React needs to run in the same order on each render.
  if (!conflicts?.length) return null;

  return (
    <ModalLayer
      role="alertdialog"
      aria-labelledby={titleId}
      backdropClassName="vk-dialog-backdrop"
      className="vk-glass vk-dialog"
      onClose={cancel}
    >
      <OverlayHeader id={titleId} title={t('title')} />
      <div className="vk-sheet-body">
        <ul className="builder-conflicts">
          {conflicts.map(({ kind, id, label }) => (
            <li key={`${kind}:${id}`}>
              <Badge>{t(kind)}</Badge> <bdi>{label}</bdi>
            </li>
          ))}
        </ul>
        <p className="vk-lead">{t('outcome')}</p>
      </div>
      <footer className="vk-sheet-footer">
        <SecondaryButton onClick={cancel}>{t('cancel')}</SecondaryButton>
        <Button variant="danger" disabled={isBusy} onClick={() => onConfirm()}>
          {t('confirm')}
        </Button>
      </footer>
    </ModalLayer>
  );
}
