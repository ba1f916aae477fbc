/*
 * Turns the outcome of a sign-in into a complete HTML document that says the same in English and
 * in Arabic. The styles are inline and the texts are constants, so nothing has to be escaped.
 */
import type { Label } from '#desktop/main/platform.ts';

const SUCCESS: Label = [
  'You are signed in. You can close this tab and go back to Velkari.',
  'تم تسجيل الدخول. يمكنك إغلاق هذه الصفحة والعودة إلى Velkari.',
];
const FAILURE: Label = [
  'Sign-in did not finish. Go back to Velkari and try again.',
  'لم يكتمل تسجيل الدخول. ارجع إلى Velkari وحاول مرة أخرى.',
];

/** What stays in the browser's tab. It holds nothing from the request and loads nothing. */
export function signInResultPage({ ok }: { ok: boolean }): string {
  // The order within each pair counts: the second text goes into the paragraph marked as Arabic
  // and right-to-left, so swapped entries would be shown with the wrong language and direction.
  const [english, arabic] = ok ? SUCCESS : FAILURE;
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Velkari</title>
<style>
  :root { color-scheme: light dark; font: 16px/1.6 system-ui, sans-serif; }
  body {
    display: grid; place-items: center; min-height: 100vh; margin: 0;
    background: light-dark(#f6f7f9, #0f1115); color: light-dark(#14161c, #eceef2);
  }
  main {
    max-width: 30rem; margin: 16px; padding: 32px; text-align: center;
    border: 1px solid light-dark(#e2e5ea, #2a2e37); border-radius: 16px;
    background: light-dark(#fff, #181b21);
  }
  h1 { margin: 0; font-size: 1.4rem; }
  p { margin: 12px 0 0; }
</style>
</head>
<body>
<main>
  <h1>Velkari</h1>
  <p>${english}</p>
  <p lang="ar" dir="rtl">${arabic}</p>
</main>
</body>
</html>`;
}
