/*
 * Shows the profile facts, notes and contacts of one customer and opens the edit dialog. It loads
 * its own view of the customer, apart from the record the surrounding panel holds, and reloads it
 * on news. Changes to the profile, and contacts made primary or removed, also go up through
 * `onChanged`; a contact saved in its dialog only reloads this section.
 */
import { Pencil } from 'lucide-react';
import { useState } from 'react';
import { useCustomerApi } from '#business/customers/customer-hooks.ts';
import { useCustomersText } from '#business/customers/customer-texts.ts';
import { Dotted } from '#business/customers/parts.tsx';
import type { CustomerCrmView } from '#contracts/customers/customers.ts';
import { Card, CardLink, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useNews } from '#core/live/use-news.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { countryName } from '#rules/texts/formats.ts';
import { ContactsCard } from './contacts-card.tsx';
import { EditCustomerDialog } from './edit-customer-dialog.tsx';
import './profile.css';

interface CustomerProfileSectionProps {
  id: string;
  canEdit: boolean;
  onChanged(): void;
}

export function CustomerProfileSection({ id, canEdit, onChanged }: CustomerProfileSectionProps) {
  const { c } = useCustomersText();
  const api = useCustomerApi();
  const { data: view, reload } = useResource(() => api.customer(id), [api, id]);
  useNews(reload);
  const [isEditing, setEditing] = useState(false);
  // Nothing is drawn until the view is there. All hooks stand above this line, because React needs
  // the same hooks in the same order on each render.
  if (!view) return null;

  // Reloads the section's own view first, then lets the parent refresh what it loaded separately,
  // such as the name in its heading.
  function showChange() {
    reload();
    onChanged();
  }

  const { customer } = view;
  const edit = (
    <CardLink onClick={() => setEditing(true)}>
      <Pencil /> {c('editCustomer')}
    </CardLink>
  );
  // The dialog is mounted only while editing, so each opening sets up its form from the customer
  // as loaded at that moment.
  return (
    <>
      <Card title={c('profile')} action={canEdit && edit}>
        <ProfileFacts customer={customer} />
        {customer.notes && (
          <p className="cu-notes" dir="auto">
            {customer.notes}
          </p>
        )}
      </Card>
      <ContactsCard view={view} canEdit={canEdit} onSaved={reload} onChanged={showChange} />
      {isEditing && (
        <EditCustomerDialog
          customer={customer}
          onClose={() => setEditing(false)}
          onSaved={showChange}
        />
      )}
    </>
  );
}

function ProfileFacts({ customer }: Pick<CustomerCrmView, 'customer'>) {
  const { c, language } = useCustomersText();
  const { email, city, country } = customer;
  const tags = customer.tags ?? [];
  // Hands an empty or missing value back unchanged, so that it stays falsy and the list can put
  // its "not set" text there.
  const text = (value?: string | null, dir?: 'ltr') => value && <bdi dir={dir}>{value}</bdi>;
  // A country without a known name falls back to its stored code. With neither city nor country
  // the result is falsy and counts as not set.
  const place = (city || country) && (
    <Dotted parts={[city, countryName(country, language) ?? country]} />
  );
  // The tag is its own key, so this counts on tags being distinct. No tags gives `false`, which
  // leads to "not set" instead of an empty row.
  const chips = tags.length > 0 && (
    <span className="cu-line cu-tags">
      {tags.map((tag) => (
        <Chip key={tag}>{tag}</Chip>
      ))}
    </span>
  );
  // The order here is the order on screen. `as const` keeps each key literal, so `c` can check it
  // as a text key.
  const facts = [
    ['legalName', text(customer.legal_name)],
    [
      'email',
      email && (
        <a key="email" className="cu-link" dir="ltr" href={`mailto:${email}`}>
          {email}
        </a>
      ),
    ],
    ['phone', text(customer.phone, 'ltr')],
    ['website', text(customer.website, 'ltr')],
    ['city', place],
    ['taxNumber', text(customer.tax_number, 'ltr')],
    ['owner', text(customer.owner_name)],
    ['tags', chips],
  ] as const;
  // Shared by all rows; `||` picks it for null, for an empty string and for `false`.
  const notSet = <span className="app-lead">{c('notSet')}</span>;
  return (
    <KeyValueList
      items={facts.map(([key, value]) => ({ label: c(key), value: value || notSet }))}
    />
  );
}
