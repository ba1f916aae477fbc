/*
 * Shows the two DNS records that a company has to enter for its domain, a TXT record and a CNAME
 * record, each with a button that copies its value. One piece of state serves both buttons: it
 * holds the copied text itself, and each button compares that with its own value.
 */
import { Check, Copy } from 'lucide-react';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { CompanyDomain } from '#contracts/company/addresses.ts';
import { useFleeting } from '#core/async/use-fleeting.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import '#admin/settings/settings.css';
import './domain-dns-records.css';

const COPIED_MS = 2000;

export function DomainDnsRecords({ domain }: { domain: CompanyDomain }) {
  const { s } = useSettingsText();
  const [copied, setCopied] = useFleeting<string>(COPIED_MS);
  // When copying fails the state becomes null, so neither button claims success and an earlier
  // "copied" mark goes away too.
  const copy = async (value: string) => setCopied((await copyToClipboard(value)) ? value : null);
  // The const assertion keeps titles and labels as literal types, so that they can serve as text
  // keys for s(). The CNAME record's name is the domain's hostname itself, while the TXT record
  // has a name of its own.
  const records = [
    {
      title: 'txtRecord',
      name: domain.txtRecordName,
      valueLabel: 'recordValue',
      value: domain.txtRecordValue,
    },
    {
      title: 'cnameRecord',
      name: domain.hostname,
      valueLabel: 'recordTarget',
      value: domain.cnameTarget,
    },
  ] as const;
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for controls
    <div className="st-stack st-dns" role="group" aria-label={s('dnsInstructions')}>
      <small className="app-note">{s('dnsInstructions')}</small>
      {records.map(({ title, name, valueLabel, value }) => (
        <div key={title}>
          <div className="st-row">
            <strong>{s(title)}</strong>
            <Button
              size="sm"
              icon={copied === value ? <Check /> : <Copy />}
              onClick={() => copy(value)}
            >
              {copied === value ? s('copied') : s('copyRecord')}
            </Button>
          </div>
          <dl>
            <dt className="app-note">{s('recordName')}</dt>
            <dd>
              <code className="st-code" dir="ltr">
                {name}
              </code>
            </dd>
            <dt className="app-note">{s(valueLabel)}</dt>
            <dd>
              <code className="st-code" dir="ltr">
                {value}
              </code>
            </dd>
          </dl>
        </div>
      ))}
    </div>
  );
}
