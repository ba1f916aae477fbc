/*
 * A dialog for editing a customer's profile. `valuesOf` turns the record into plain text fields,
 * the form holds them while the user types, and `bodyOf` turns them back into a request body that
 * is saved with the version. These two must stay a matching pair: a field added to one needs its
 * counterpart in the other's handling. A successful save is passed on through `onSaved`.
 */
import { useCustomerApi } from '#business/customers/customer-hooks.ts';
import { parseTags } from '#business/customers/customer-rules.ts';
import { customersErrorMessage, useCustomersText } from '#business/customers/customer-texts.ts';
import type { Customer } from '#contracts/customers/customers.ts';
import { MemberSelect } from '#core/kit/forms/member-pickers.tsx';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Field } from '#core/kit/page/fields.tsx';
import { textFieldsOf } from './text-fields.ts';

/**
 * Taken from `valuesOf`, so a field added there is at once required in the form and known to
 * `bodyOf`.
 */
type ProfileValues = ReturnType<typeof valuesOf>;

interface EditCustomerDialogProps {
  customer: Customer;
  onClose(): void;
  onSaved(): void;
}

export function EditCustomerDialog({ customer, onClose, onSaved }: EditCustomerDialogProps) {
  const { c } = useCustomersText();
  const api = useCustomerApi();
  // The version travels with the values, so a save made from an older record can be answered as a
  // conflict, for which the dialog has its own text.
  const form = useVersionedForm({
    values: valuesOf(customer),
    version: customer.version,
    keptAs: `customer/${customer.id}`,
    save: (values, version) => api.updateCustomer(customer.id, { ...bodyOf(values), version }),
    reload: onSaved,
    describe: customersErrorMessage,
  });
  // The owner is left out because it is picked from the members, not typed, and so is changed
  // through `form.change` directly.
  const field = textFieldsOf<Exclude<keyof ProfileValues, 'ownerUserId'>>(form);
  // A name of only spaces keeps saving disabled. The country pattern must match the whole value:
  // "DE" fits and "DEU" does not, while an empty field passes, because browsers skip the pattern
  // check when there is no text.
  return (
    <RecordDialog
      size="md"
      title={c('editCustomer')}
      form={form}
      conflict={c('err_VERSION_CONFLICT')}
      disabled={!form.values.name.trim()}
      onClose={onClose}
    >
      <div className="cu-pairs">
        <Field label={c('name')}>
          <TextInput required data-autofocus {...field('name')} />
        </Field>
        <Field label={c('legalName')}>
          <TextInput {...field('legalName')} />
        </Field>
        <Field label={c('email')}>
          <TextInput type="email" dir="ltr" {...field('email')} />
        </Field>
        <Field label={c('phone')}>
          <TextInput type="tel" dir="ltr" {...field('phone')} />
        </Field>
        <Field label={c('website')}>
          <TextInput dir="ltr" {...field('website')} />
        </Field>
        <Field label={c('taxNumber')}>
          <TextInput dir="ltr" {...field('taxNumber')} />
        </Field>
        <Field label={c('address')}>
          <TextInput dir="auto" {...field('address')} />
        </Field>
        <Field label={c('city')}>
          <TextInput {...field('city')} />
        </Field>
        <Field label={c('country')} hint={c('countryHint')}>
          <TextInput dir="ltr" pattern="[A-Za-z]{2}" {...field('country')} />
        </Field>
        <MemberSelect
          label={c('owner')}
          placeholder={c('noOwner')}
          value={form.values.ownerUserId}
          onChange={(ownerUserId) => form.change({ ownerUserId })}
        />
      </div>
      <Field label={c('tags')} hint={c('tagsHint')}>
        <TextInput {...field('tags')} />
      </Field>
      <Field label={c('notes')}>
        <TextArea {...field('notes')} />
      </Field>
    </RecordDialog>
  );
}

/**
 * Missing values become empty strings so that every input has text to show. Tags are joined into
 * one line, so ["vip", "north"] is edited as "vip, north".
 */
function valuesOf(customer: Customer) {
  return {
    name: customer.name,
    legalName: customer.legal_name ?? '',
    email: customer.email ?? '',
    phone: customer.phone ?? '',
    website: customer.website ?? '',
    taxNumber: customer.tax_number ?? '',
    address: customer.address ?? '',
    city: customer.city ?? '',
    country: customer.country ?? '',
    ownerUserId: customer.owner_user_id ?? '',
    tags: customer.tags?.join(', ') ?? '',
    notes: customer.notes ?? '',
  };
}

/**
 * The spread has to come first, so that the cleaned values below replace the typed ones. Fields
 * not named here, such as the city and the notes, go exactly as typed. An unset owner is sent as
 * null, whereas other cleared text fields are sent as empty strings. The tag line is split again
 * by `parseTags`.
 */
function bodyOf(values: ProfileValues) {
  return {
    ...values,
    name: values.name.trim(),
    email: values.email.trim(),
    phone: values.phone.trim(),
    website: values.website.trim(),
    country: values.country.trim(),
    ownerUserId: values.ownerUserId || null,
    tags: parseTags(values.tags),
  };
}
