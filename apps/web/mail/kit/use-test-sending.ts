import { type FormEvent, useState } from 'react';
import type { TestDelivery } from '#contracts/mail/campaigns/campaigns.ts';
import { type RunnerOptions, useAction } from '#core/async/use-action.ts';
import { useStepKeys } from '#core/async/use-step-keys.ts';
import { readTestAddresses } from './test-send-rules.ts';

interface TestSending {
  /** Sends what is stored to these addresses. */
  send(to: string[], retry: { key: string }): Promise<{ deliveries: TestDelivery[] }>;
  /** What else the test depends on: with another choice it is another test. */
  choice?: string;
  describe?: RunnerOptions['describe'];
}

/** Reads the addresses that somebody typed, and sends them a test mail. */
export function useTestSending({ send, choice, describe }: TestSending) {
  const [text, setText] = useState('');
  const [problem, setProblem] = useState<'invalid' | 'tooMany' | null>(null);
  const [deliveries, setDeliveries] = useState<readonly TestDelivery[]>([]);
  // Only while this stands: the same addresses, after an edit elsewhere, are another test.
  const { once } = useStepKeys();
  const { run, clear, busy, error, failure } = useAction({ describe });

  function submit(event: FormEvent) {
    event.preventDefault();
    const read = readTestAddresses(text);
    setProblem('problem' in read ? read.problem : null);
    if ('problem' in read) return clear();
    const { addresses } = read;
    void run(() => once([addresses, choice], (key) => send(addresses, { key })), {
      onDone: (answer) => setDeliveries(answer.deliveries),
    });
  }

  return { text, setText, problem, deliveries, submit, busy, error, failure };
}
