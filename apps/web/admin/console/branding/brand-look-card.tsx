/*
 * Edits the company's display name, logo address and accent colour in one form. Missing values are
 * turned into empty strings for the inputs and back into null on saving, so an emptied field
 * clears the setting. The version travels with the values: the form hook hands it to the save,
 * which sends it along as the one the member has seen. Without the right to manage, the same
 * fields are shown disabled.
 */
import { SaveOrReadOnly } from '#admin/console/console-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { Branding } from '#contracts/company/admin.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

/**
 * Has no anchors, as it serves two purposes: match() finds a colour within the text for the
 * swatch, and its source becomes the input's pattern, which HTML applies to the whole value. For
 * "#2f6fedaa" the swatch shows "#2f6fed" while the pattern does not fit; for "#2f6f" there is no
 * swatch colour at all.
 */
const COLOUR = /#[0-9a-fA-F]{6}/;

export function BrandLookCard({ branding, reload }: { branding: Branding; reload(): void }) {
  const { s } = useSettingsText();
  const api = productApi.admin(useWorkspace().organizationId);
  // The right comes with the loaded branding, and it governs both the inputs and what
  // SaveOrReadOnly shows.
  const { canManage } = branding;
  // Inputs need strings, so null becomes ''. A field added to these values also needs its line in
  // the save below, or its edits are not sent.
  const form = useVersionedForm({
    values: {
      displayName: branding.displayName ?? '',
      logoUrl: branding.logoUrl ?? '',
      accent: branding.accent ?? '',
    },
    version: branding.version,
    loaded: branding,
    keptAs: 'brand',
    save({ displayName, logoUrl, accent }, version) {
      // Trimming comes before the test for emptiness, so a name of spaces alone is stored as null
      // and not as blanks.
      const look = {
        displayName: displayName.trim() || null,
        logoUrl: logoUrl.trim() || null,
        accent: accent.trim() || null,
      };
      // All three fields are sent each time, including those left unchanged, so the version
      // matters: it tells the service which state these values were based on.
      return api.setBranding(look, { seen: { version } });
    },
    reload,
  });

  return (
    <Card title={s('adLookCard')}>
      <Form className="st-stack" aria-label={s('pBranding')} onSend={form.save}>
        <Field label={s('displayName')}>
          <TextInput maxLength={120} disabled={!canManage} {...form.field('displayName')} />
        </Field>
        <Field label={s('logoUrl')} hint={s('logoUrlHint')}>
          <TextInput
            type="url"
            dir="ltr"
            maxLength={2000}
            pattern="https://.+"
            title={s('logoUrlHint')}
            disabled={!canManage}
            {...form.field('logoUrl')}
          />
        </Field>
        <Field label={s('accent')} hint={s('accentHint')}>
          <span className="ad-accent" style={{ '--swatch': form.values.accent.match(COLOUR)?.[0] }}>
            <TextInput
              dir="ltr"
              placeholder="#2f6fed"
              pattern={COLOUR.source}
              title={s('accentHint')}
              spellCheck={false}
              disabled={!canManage}
              {...form.field('accent')}
            />
          </span>
        </Field>
        <FormProblem form={form} />
        <SaveOrReadOnly canManage={canManage} busy={form.busy} isSaved={form.isSaved} />
      </Form>
    </Card>
  );
}
