/*
 * Lets a member choose a message template of the conversation's channel, fill in its parameters
 * and send it. Choosing starts a fresh FilledTemplate, typing changes its values, and sending
 * trims them and posts them under the clientId made at the choice. That state is kept under a key
 * with the conversation's id, and is dropped once the template has been delivered.
 */
import type { ChannelTemplate } from '#contracts/support/channel-calls.ts';
import type { ConversationDetail } from '#contracts/support/conversations.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useSupportAction } from '#support/live/support-actions.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { SupportError } from '#support/parts/support-states.tsx';
import { newClientMessageId, useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';

interface FilledTemplate {
  /** Kept with the values: sent again after a lost answer, the customer gets one message. */
  clientId: string;
  /**
   * Undefined when the chosen key matches no loaded template; the send button is then disabled.
   */
  chosen?: ChannelTemplate;
  /**
   * One entry per parameter, in the template's order, untrimmed as typed.
   */
  values: string[];
}

/**
 * Serves as both the value and the label of an option. The language is part of it because the same
 * name may come in several, such as 'welcome · de' and 'welcome · en'.
 */
const keyOf = ({ name, language }: ChannelTemplate) => `${name} · ${language}`;

export function WhatsAppTemplatePanel({
  detail,
  onSent,
}: {
  detail: ConversationDetail;
  onSent(): void;
}) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const { id, channelId } = detail.conversation;
  const { state, data, error } = useSupportResource(
    () => api.channels.templates(channelId),
    [api, channelId],
  );
  const action = useSupportAction();
  const keptAs = `conversation/${id}/template`;
  const [filled, setFilled] = useKeptState<FilledTemplate>(keptAs);
  const { chosen, values = [] } = filled ?? {};
  // Empty while loading and after a failure too, so the note that there are no templates looks at
  // data instead.
  const templates = data ?? [];
  const parameters = values.map((value) => value.trim());
  // Only typed text raises the question; a chosen template with blank parameters can be left
  // without one.
  useQuestionBeforeClosing(parameters.some(Boolean), keptAs);

  // Another choice takes a new clientId, so it is not taken for a repeat of the message before.
  // Earlier values are discarded: a template with 2 parameters starts with ['', ''], one without
  // any with [] and can be sent at once.
  function choose(key: string): void {
    const template = templates.find((one) => keyOf(one) === key);
    setFilled({
      clientId: newClientMessageId(),
      chosen: template,
      values: Array(template?.parameters ?? 0).fill(''),
    });
  }

  // Blank parameters are stopped by the disabled submit button, not here.
  function send(): void {
    if (!filled || !chosen) return;
    const template = { name: chosen.name, language: chosen.language, parameters };
    const message = { clientId: filled.clientId, template };
    // Cleared only on success. After a failure the values and their clientId remain, and sending
    // again repeats the same message.
    const deliver = () => api.template(id, message).then(() => setFilled(undefined));
    void action.run(deliver, { onDone: onSent });
  }

  return (
    <Form busy={action.busy} className="sup-panel" onSend={send}>
      <strong>{s('ibTemplateTitle')}</strong>
      {state === 'loading' && <p className="app-note">{s('ibLoading')}</p>}
      {data?.length === 0 && <p className="app-note">{s('ibTemplatesNone')}</p>}
      {templates.length > 0 && (
        <Field label={s('ibTemplateChoose')}>
          <Select
            placeholder=""
            value={chosen ? keyOf(chosen) : ''}
            options={templates.map(keyOf).map((value) => ({ value, label: value }))}
            onChange={choose}
          />
        </Field>
      )}
      {chosen && <p dir="auto">{chosen.body}</p>}
      <div className="sup-adder">
        {values.map((value, index) => (
          <Field key={index} label={s('ibTemplateParam', { n: index + 1 })}>
            <TextInput
              maxLength={1024}
              value={value}
              onChange={(text) =>
                setFilled((now) => now && { ...now, values: now.values.with(index, text) })
              }
            />
          </Field>
        ))}
        <SecondaryButton type="submit" disabled={!chosen || parameters.includes('') || action.busy}>
          {s(action.busy ? 'ibSending' : 'ibTemplateSend')}
        </SecondaryButton>
      </div>
      <SupportError error={error ?? action.error} />
    </Form>
  );
}
