import { SaveOrReadOnly } from '#admin/console/console-parts.tsx';
import { useStoredForm } from '#admin/console/use-stored-form.ts';
import { Form } from '#admin/settings/form-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { Branding } from '#contracts/company/admin.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

const COLOUR = /#[0-9a-fA-F]{6}/;

export function BrandLookCard({ branding, onSaved }: { branding: Branding; onSaved(): void }) {
  const { s } = useSettingsText();
  const api = productApi.admin(useWorkspace().organizationId);
  const { canManage } = branding;
  const stored = fieldsOf(branding);
  const fetchNewest = () => api.branding().then(fieldsOf);
  const { field, save, error, busy, isSaved } = useStoredForm(
    stored,
    fetchNewest,
    onSaved,
    'brand',
  );
  const send = ({ displayName, logoUrl, accent }: typeof stored) =>
    api.setBranding({
      displayName: displayName.trim() || null,
      logoUrl: logoUrl.trim() || null,
      accent: accent.trim() || null,
    });

  return (
    <Card title={s('adLookCard')}>
      <Form aria-label={s('pBranding')} onSend={() => save(send)}>
        <Field label={s('displayName')}>
          <TextInput maxLength={120} disabled={!canManage} {...field('displayName')} />
        </Field>
        <Field label={s('logoUrl')} hint={s('logoUrlHint')}>
          <TextInput
            type="url"
            dir="ltr"
            maxLength={2000}
            pattern="https://.+"
            title={s('logoUrlHint')}
            disabled={!canManage}
            {...field('logoUrl')}
          />
        </Field>
        <Field label={s('accent')} hint={s('accentHint')}>
          <span
            className="ad-accent"
            style={{ '--swatch': field('accent').value.match(COLOUR)?.[0] }}
          >
            <TextInput
              dir="ltr"
              placeholder="#2f6fed"
              pattern={COLOUR.source}
              title={s('accentHint')}
              spellCheck={false}
              disabled={!canManage}
              {...field('accent')}
            />
          </span>
        </Field>
        <ErrorLine error={error} />
        <SaveOrReadOnly {...{ canManage, busy, isSaved }} />
      </Form>
    </Card>
  );
}

function fieldsOf({ displayName, logoUrl, accent }: Branding) {
  return { displayName: displayName ?? '', logoUrl: logoUrl ?? '', accent: accent ?? '' };
}
