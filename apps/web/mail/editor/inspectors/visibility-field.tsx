/*
 * Shows the choice to hide an item and the button to delete it. For a protected item a note with
 * the reason replaces the checkbox, and the button stays visible but disabled, with the same
 * reason as its tip. The component keeps no state: both actions go to the caller, which also words
 * the delete label.
 */
import { Lock, Trash2 } from 'lucide-react';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { useEditorText } from '#mail/editor/editor-texts.ts';

interface VisibilityFieldProps {
  hidden: boolean | undefined;
  isProtected: boolean;
  /**
   * Gives `true` or `undefined`, never `false`, so a visible item carries no flag at all.
   */
  onChange(hidden: true | undefined): void;
  deleteLabel: string;
  onDelete(): void;
}

/** The end of each panel: hiding the item, or taking it away. */
export function VisibilityField({ hidden, isProtected, onChange, ...props }: VisibilityFieldProps) {
  const { t } = useEditorText();
  return (
    <fieldset className="mail-field-group">
      <legend>{t('stVisibility')}</legend>
      {isProtected ? (
        <p className="mail-protected-note">
          <Lock />
          <span>
            <b>{t('stProtected')}</b> — {t('stProtectedWhy')}
          </span>
        </p>
      ) : (
        <CheckField
          label={t('bHiddenBlock')}
          checked={hidden === true}
          onChange={(hides) => onChange(hides || undefined)}
        />
      )}
      <Button
        variant="danger"
        size="sm"
        icon={<Trash2 />}
        disabled={isProtected}
        data-tip={isProtected ? t('stProtectedWhy') : undefined}
        onClick={props.onDelete}
      >
        {props.deleteLabel}
      </Button>
    </fieldset>
  );
}
