/*
 * Tests `MailPreviewFrame` in a real browser, since its height comes from actual layout. One frame
 * is rendered, its content is grown from outside, and then its HTML is replaced. The heights are
 * polled because they are set only after the mail has loaded or an observer has fired.
 */
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { MailPreviewFrame } from './mail-preview-frame.tsx';

/** A picture of 40 × 30 pixels. */
const PICTURE = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30"/>',
)}`;

test('the frame is as high as the mail, follows it, and runs none of its scripts', async () => {
  const mail = (height: number) => `<body style="margin: 0 0 10px">
    <script>document.body.textContent = 'ran'</script>
    <div id="text" style="height: ${height}px"></div>
    <img src='${PICTURE}' style="display: block">
  </body>`;
  const screen = await render(<MailPreviewFrame html={mail(500)} title="Spring" />);
  const frame = screen.getByTitle('Spring').element() as HTMLIFrameElement;
  // The text's 500, the picture's 30 and the body's bottom margin of 10 make 540, and the frame
  // adds 2.
  await expect.poll(() => frame.style.height).toBe('542px');
  // The page is narrow, yet the mail is drawn as in a wide window.
  expect(frame.contentWindow?.innerWidth).toBeGreaterThan(640);

  const text = frame.contentDocument?.getElementById('text');
  if (!text) throw new Error('a script has replaced the mail');
  text.style.height = '700px';
  await expect.poll(() => frame.style.height).toBe('742px');

  // A shorter mail must shrink the frame as well: 400 + 30 + 10 + 2 = 442.
  await screen.rerender(<MailPreviewFrame html={mail(400)} title="Spring" />);
  await expect.poll(() => frame.style.height).toBe('442px');
});
