/*
 * Runs the recorder and the player in a real browser, with the browser's own fake microphone and
 * MediaRecorder. heldMicrophone replaces getUserMedia with a promise that the test settles, so
 * that a test can act while permission is still pending. The tests follow a clip from recording to
 * playback, a cancel before the grant, a refusal, and seeking in a right-to-left layout.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { VoicePlayer } from './voice-player.tsx';
import { VoiceRecorder } from './voice-recorder.tsx';
import '#core/kit/styles/base.css';

const texts = {
  record: 'Voice',
  stop: 'Stop',
  send: 'Use',
  cancel: 'Cancel',
  recording: 'Recording',
  preview: 'Listen',
  denied: 'Denied',
  play: 'Play',
  pause: 'Pause',
  speed: 'Speed',
  transcript: 'Transcript',
};
const button = (name: string) => page.getByRole('button', { name });

/** The browser's fake microphone, granted when the test says so. */
async function heldMicrophone() {
  // Must be asked for before the spy is installed, which would otherwise answer this call as well.
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
  // The empty functions are replaced at once, since a Promise runs its executor synchronously.
  const answer = { grant() {}, refuse() {} };
  const promise = new Promise<MediaStream>((resolve, reject) => {
    answer.grant = () => resolve(stream);
    answer.refuse = () => reject(new DOMException('', 'NotAllowedError'));
  });
  const asking = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockReturnValue(promise);
  onTestFinished(() => asking.mockRestore());
  // A stream stops being active when all its tracks have ended, which shows that the recorder let
  // go of it.
  return { ...answer, isOn: () => stream.active };
}

test('a recording frees the microphone, and plays alone', async () => {
  const microphone = await heldMicrophone();
  const onSend = vi.fn();
  await render(<VoiceRecorder texts={texts} onSend={onSend} onCancel={vi.fn()} />);
  microphone.grant();
  // Waits for the first full second, which also makes the duration checked below longer than 500
  // ms.
  await expect.element(page.getByRole('timer')).not.toHaveTextContent('00:00');
  // Presses the stop button, which gets the focus once recording begins.
  await userEvent.keyboard('{Enter}');
  await expect.element(button('Use')).toHaveFocus();
  expect(microphone.isOn()).toBe(false);
  // Two presses on the focused send button, of which one may count.
  await userEvent.keyboard('{Enter}{Enter}');
  expect(onSend).toHaveBeenCalledOnce();
  const [blob, meta] = onSend.mock.calls[0] ?? [];
  expect(meta.mimeType).toBe('audio/webm');
  expect(meta.waveform).toHaveLength(48);
  expect(meta.durationMs).toBeGreaterThan(500);

  const player = <VoicePlayer {...meta} address={URL.createObjectURL(blob)} texts={texts} />;
  const first = await render(player);
  const second = await render(player);
  // Without looping, the short first clip could end by itself and show Play again, and the last
  // check would pass even if both had played together.
  for (const audio of document.querySelectorAll('audio')) audio.loop = true;
  await first.locator.getByRole('button', { name: 'Play' }).click();
  await second.locator.getByRole('button', { name: 'Play' }).click();
  await expect.element(second.locator.getByRole('button', { name: 'Pause' })).toBeVisible();
  await expect.element(first.locator.getByRole('button', { name: 'Play' })).toBeVisible();
});

test('a microphone that is granted after cancelling is freed at once', async () => {
  const microphone = await heldMicrophone();
  const onCancel = vi.fn();
  await render(<VoiceRecorder texts={texts} onSend={vi.fn()} onCancel={onCancel} />);
  // The stop button is still disabled here, so the fieldset itself has the focus and hears the
  // key.
  await userEvent.keyboard('{Escape}');
  expect(onCancel).toHaveBeenCalledOnce();
  microphone.grant();
  // Polled, because the release follows in a later microtask than the grant.
  await expect.poll(microphone.isOn).toBe(false);
});

test('a refusal is said', async () => {
  const microphone = await heldMicrophone();
  await render(<VoiceRecorder texts={texts} onSend={vi.fn()} onCancel={vi.fn()} />);
  microphone.refuse();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Denied');
  await expect.element(button('Cancel')).toHaveFocus();
});

test('from right to left, the waveform begins at the right', async () => {
  await render(
    <div dir="rtl">
      <VoicePlayer
        address="data:,"
        durationMs={60_000}
        waveform={null}
        mine
        transcript={null}
        texts={texts}
      />
    </div>,
  );
  const wave = page.getByRole('slider');
  // Three pixels from the right edge is close to 0:00 when the waveform begins there. Counted from
  // the left it would be close to 1:00, and the key press could not lead to 0:05.
  await wave.click({ position: { x: wave.element().clientWidth - 3, y: 8 } });
  await userEvent.keyboard('{ArrowRight}');
  await expect.element(wave).toHaveAttribute('aria-valuetext', '0:05 / 1:00');
});
