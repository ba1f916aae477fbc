import { MAIL_API_KEY_PREFIX } from '#contracts/mail/sending/transactional.ts';

/** A call that can be pasted into a terminal once key and template are filled in. */
export function curlExample(endpoint: string): string {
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
