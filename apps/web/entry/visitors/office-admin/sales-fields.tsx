/*
 * Renders the sales part of the office form: a booking type and a short list of links. It keeps no
 * state of its own; every edit, addition or removal builds a new links array and passes it to
 * change. A link is known by its position alone, both as React key and when it is edited or
 * removed.
 */
import { Plus } from 'lucide-react';
import type { OfficeAdminData } from '#contracts/visitors/office-admin.ts';
import type { OfficeLink } from '#contracts/visitors/public-office.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import type { Editing } from '#entry/visitors/kit/form-parts.tsx';
import { useOfficeAdminText } from '#entry/visitors/office-admin-texts.ts';
import type { OfficeForm } from './office-form-rules.ts';

/**
 * Reaching this number hides the add button; links that are already there can still be edited and
 * removed.
 */
const MOST_LINKS = 3;

/**
 * An added link starts with both parts empty. If it is left that way, officeFormToBody drops it on
 * saving, so an unused row does no harm. Without any booking type the select stays, but its hint
 * says that there are none yet.
 */
export function SalesFields({
  values,
  change,
  bookingTypes,
}: Editing<OfficeForm> & Pick<OfficeAdminData['options'], 'bookingTypes'>) {
  const { t } = useOfficeAdminText();
  const { links } = values;
  // Replaces one link and keeps the others as the same objects. With three links and index 1, a
  // new label gives a new second link that keeps its URL, while the first and third are reused;
  // the array in the form's values is not changed in place.
  const changeLink = (index: number, more: Partial<OfficeLink>) =>
    change({ links: links.map((link, at) => (at === index ? { ...link, ...more } : link)) });
  return (
    <fieldset className="vs-group vs-stack">
      <legend>{t('sales')}</legend>
      <p className="app-note">{t('salesHint')}</p>
      <RecordSelect
        label={t('booking')}
        hint={t(bookingTypes.length > 0 ? 'bookingHint' : 'bookingNoneYet')}
        placeholder={t('bookingNone')}
        options={bookingTypes}
        value={values.bookingTypeId}
        onChange={(bookingTypeId) => change({ bookingTypeId })}
      />
      {links.map((link, index) => (
        <div key={index} className="vs-office-link">
          <Field label={t('linkLabel')}>
            <TextInput
              maxLength={40}
              value={link.label}
              onChange={(label) => changeLink(index, { label })}
            />
          </Field>
          <Field label={t('linkUrl')}>
            <TextInput
              type="url"
              pattern="https://.+"
              dir="ltr"
              maxLength={500}
              placeholder="https://"
              value={link.url}
              onChange={(url) => changeLink(index, { url })}
            />
          </Field>
          <SecondaryButton onClick={() => change({ links: links.filter((_, at) => at !== index) })}>
            {t('linkRemove')}
          </SecondaryButton>
        </div>
      ))}
      {links.length < MOST_LINKS && (
        <SecondaryButton
          size="sm"
          icon={<Plus />}
          onClick={() => change({ links: [...links, { label: '', url: '' }] })}
        >
          {t('linkAdd')}
        </SecondaryButton>
      )}
    </fieldset>
  );
}
