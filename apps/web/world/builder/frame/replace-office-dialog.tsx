/*
 * Asks for a last confirmation before a layout takes the place of the company's office. It holds
 * no open or closed state: it is there as long as its parent renders it.
 */
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayDialog } from '#core/kit/overlay/dialog.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';

/**
 * `{office}` and `{layout}` are filled in by `t`, so both languages must keep these names exactly
 * as they are passed below.
 */
const TEXTS = defineTexts({
  title: ['Replace “{office}” for everybody?', 'استبدال «{office}» للجميع؟'],
  outcome: [
    'Your layout “{layout}” becomes the company’s office. Everybody sees it at once, in place of the present one.',
    'سيصبح تصميمك «{layout}» مكتب الشركة، وسيراه الجميع فورًا بدل المكتب الحالي.',
  ],
  cancel: ['Cancel', 'إلغاء'],
  confirm: ['Replace the office', 'استبدال المكتب'],
});

interface ReplaceOfficeDialogProps {
  office: string;
  /**
   * Confirming calls this alone and not `onClose`, so the handler also has to see to it that the
   * dialog goes away.
   */
  onConfirm(): void;
  onClose(): void;
}

/** Whoever pressed "New office" may expect a second one beside the company's. */
export function ReplaceOfficeDialog({ office, onConfirm, onClose }: ReplaceOfficeDialogProps) {
  const t = useTexts(TEXTS);
  // Read from the store, so the sentence names the draft as it is called at this moment.
  const layout = builderToolStore(({ draftName }) => draftName);
  return (
    <OverlayDialog
      size="sm"
      title={t('title', { office })}
      onClose={onClose}
      footer={
        <>
          <SecondaryButton onClick={onClose}>{t('cancel')}</SecondaryButton>
          <Button variant="danger" onClick={onConfirm}>
            {t('confirm')}
          </Button>
        </>
      }
    >
      <p className="vk-lead">{t('outcome', { layout })}</p>
    </OverlayDialog>
  );
}
