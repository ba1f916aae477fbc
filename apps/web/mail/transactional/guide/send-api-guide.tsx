/*
 * Shows how to call the send API: its address, the headers, notes on the body and a curl command
 * to copy. The address comes with the usage data. The endpoint and the command are both derived
 * from it while rendering, so they change together once the data is there.
 */
import { MAIL_API_KEY_PREFIX } from '#contracts/mail/sending/transactional.ts';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { MailCopyButton } from '#mail/kit/mail-copy-button.tsx';
import { useTransactionalApi } from '#mail/transactional/transactional-api.ts';
import { useTransactionalText } from '#mail/transactional/transactional-texts.ts';
import '#mail/transactional/transactional.css';

/** Stands in the texts until the service has told its address. */
const UNKNOWN_ORIGIN = 'https://API_ORIGIN';

/**
 * These lines are for reading, with the ellipsis and the angle brackets marking what the caller
 * fills in. Each also serves as its own React key below, so no two may be the same.
 */
const HEADERS = [
  `Authorization: Bearer ${MAIL_API_KEY_PREFIX}…`,
  'Content-Type: application/json',
  'Idempotency-Key: <unique per message>',
];

export function SendApiGuide() {
  const { t } = useTransactionalText();
  const api = useTransactionalApi();
  const { data } = useResource(() => api.usage(), [api]);
  const endpoint = `${data?.apiOrigin ?? UNKNOWN_ORIGIN}/mail/v1/send`;
  const example = curlExample(endpoint);
  const facts = [
    {
      label: t('endpoint'),
      value: (
        <div className="mail-code-block">
          <code dir="ltr">POST {endpoint}</code>
          <MailCopyButton value={endpoint} label={t('endpoint')} />
        </div>
      ),
    },
    {
      label: t('headers'),
      value: HEADERS.map((header) => (
        <div key={header}>
          <code dir="ltr">{header}</code>
        </div>
      )),
    },
    { label: t('body'), value: t('apiBody') },
    { label: t('idempotency'), value: t('apiIdempotency') },
  ];
  return (
    <Card title={t('apiTitle')}>
      <div className="mail-guide">
        <KeyValueList items={facts} />
        <div className="mail-code-block" data-tall>
          {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard has to scroll it */}
          <pre dir="ltr" tabIndex={0}>
            {example}
          </pre>
          <MailCopyButton value={example} label={t('curlExample')} />
        </div>
        <p className="app-note">{t('apiAnswer')}</p>
        <p className="app-note">{t('apiContacts')}</p>
        <p className="app-note">{t('apiConversions')}</p>
      </div>
    </Card>
  );
}

/** A call that can be pasted into a terminal once key and template are filled in. */
function curlExample(endpoint: string): string {
  // A doubled backslash in the source gives one in the text, which tells the shell that the
  // command goes on in the next line. The line that opens the body needs none, because its single
  // quote is still open. Inside these quotes the double quotes of the JSON pass unchanged, but a
  // single quote added to the body would end it early.
  return [
    `curl -X POST ${endpoint} \\`,
    `  -H "Authorization: Bearer ${MAIL_API_KEY_PREFIX}YOUR_API_KEY" \\`,
    '  -H "Content-Type: application/json" \\',
    '  -H "Idempotency-Key: order-1001-confirmation" \\',
    "  -d '{",
    '    "to": { "email": "customer@mail.example", "name": "Customer" },',
    '    "templateId": "TEMPLATE_ID",',
    '    "variables": { "order_number": "1001" }',
    "  }'",
  ].join('\n');
}
