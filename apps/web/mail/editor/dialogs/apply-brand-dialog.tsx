/*
 * Shows what the brand would change in the open document and applies it once confirmed. The brand
 * is loaded when the dialog opens, and `brandDiff` compares it with the document from the store to
 * give the rows of the table. `applyBrand` receives the same loaded brand, so what is applied is
 * what the table was made from.
 */
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { type BrandChange, brandDiff } from '#rules/mail/design/brand-rules.ts';
import { useDialogText } from './dialog-texts.ts';
import { useDialogsApi } from './dialogs-api.ts';
import './dialogs.css';

interface ApplyBrandDialogProps {
  readOnly: boolean;
  onClose(): void;
}

export function ApplyBrandDialog({ readOnly, onClose }: ApplyBrandDialogProps) {
  const { t } = useDialogText();
  const api = useDialogsApi();
  // Depends on `api`, so another api object loads the brand anew.
  const brand = useResource(() => api.brand(), [api]);
  const document = mailBuilderStore((state) => state.document);
  // Worked out at each drawing, so it follows the document if that changes while the dialog is
  // open. Without a document or a loaded brand it is empty, which also keeps the apply button
  // disabled.
  const changes = document && brand.data ? brandDiff(document, brand.data) : [];

  function apply() {
    // The store does the change as one action; the dialog closes right after it.
    if (brand.data) mailBuilderStore.getState().applyBrand(brand.data);
    onClose();
  }

  return (
    <Dialog
      title={t('stApplyBrandTitle')}
      lead={t('stApplyBrandLead')}
      closeLabel={t('close')}
      onClose={onClose}
      footer={
        <>
          <SecondaryButton onClick={onClose}>{t('cancel')}</SecondaryButton>
          <PrimaryButton disabled={readOnly || changes.length === 0} onClick={apply}>
            {t('stApply')}
          </PrimaryButton>
        </>
      }
    >
      <ResourceView resource={brand}>
        {() =>
          changes.length > 0 ? (
            <ChangeTable changes={changes} />
          ) : (
            <p className="app-note">{t('stBrandNoChanges')}</p>
          )
        }
      </ResourceView>
    </Dialog>
  );
}

/**
 * The field's key serves as React key and as part of the text key: `logo` is labelled by
 * `stBrand_logo`. So a field may appear only once in the list, and a new one needs a text.
 */
function ChangeTable({ changes }: { changes: readonly BrandChange[] }) {
  const { t } = useDialogText();
  return (
    <table className="mail-brand-changes">
      <thead>
        <tr>
          <th>{t('stBrandField')}</th>
          <th>{t('stBrandFrom')}</th>
          <th>{t('stBrandTo')}</th>
        </tr>
      </thead>
      <tbody>
        {changes.map(({ key, from, to }) => (
          <tr key={key}>
            <th scope="row">{t(`stBrand_${key}`)}</th>
            <td>
              <BrandValue of={key} value={from} />
            </td>
            <td>
              <BrandValue of={key} value={to} />
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}

function BrandValue({ of: key, value }: { of: BrandChange['key']; value: string }) {
  const { t } = useDialogText();
  // Comes before the logo, since a missing logo would otherwise be drawn as an image without a
  // source.
  if (!value) return '—';
  if (key === 'logo') return <img src={value} alt={t('stBrand_logo')} />;
  // A value such as `#cc0000` gets a swatch before its text, others the text alone. The fixed
  // direction keeps the `#` in front on a right-to-left page.
  return (
    <span dir="ltr">
      {value.startsWith('#') && <i style={{ background: value }} />}
      {value}
    </span>
  );
}
