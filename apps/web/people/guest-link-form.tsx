/*
 * Collects the terms of a guest link in a draft, sends them for one world and shows the link that
 * comes back. `useLinkDraft` owns the draft; the field components read it and report edits through
 * `change`. On each render `linkRequest` turns the draft into a request or 'invalid', and the
 * submit button follows that result and the capabilities the inviter lacks. After an answer,
 * `showIssued` puts up the link and `finish` prepares the draft for the next guest.
 */
import { Link2, SlidersHorizontal } from 'lucide-react';
import { useState } from 'react';
import type { IssuedGuestLink } from '#contracts/visitors/guests.ts';
import { useAction } from '#core/async/use-action.ts';
import { CopyLinkBox } from '#core/kit/copying/copy-link-box.tsx';
import { differences } from '#core/kit/forms/edits.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useGuestText } from '#entry/visitors/guest-texts.ts';
import { guestPermissionLabel } from '#rules/visitors/guest-permissions.ts';
import { capabilitiesInviterCannotGrant } from '#rules/visitors/guest-policy-rules.ts';
import { AdvancedFields } from './guests/advanced-fields.tsx';
import { ContactFields, PresetChoice } from './guests/basic-fields.tsx';
import { type LinkDraft, linkRequest, type SavedArea } from './guests/link-form-rules.ts';
import { FOR_NOBODY_YET, firstDraft, type LinkDefaults } from './guests/new-link-defaults.ts';
import { VisitorFields } from './guests/visitor-fields.tsx';
import { DELIVERY_STATUS_LABELS, normalizeDeliveryStatus } from './invitations/delivery-rules.ts';
import './guests/guest-link-form.css';

interface GuestLinkFormProps {
  worldId: string;
  onIssued?(issued: IssuedGuestLink): void;
  /** Also asks for the purpose, length and areas of the visit. */
  visitor?: boolean;
  zones?: readonly SavedArea[];
  /** Read once: what is typed stays. */
  defaults?: LinkDefaults | undefined;
}

export function GuestLinkForm({
  worldId,
  onIssued,
  visitor,
  zones = [],
  defaults,
}: GuestLinkFormProps) {
  const { g, language } = useGuestText();
  const { organizationId, membership } = useWorkspace();
  const { draft, change, finish } = useLinkDraft(worldId, defaults);
  const [issued, setIssued] = useState<IssuedGuestLink | null>(null);
  const { run, busy, error } = useAction();

  // The 'meeting_only' preset asks no visitor questions, even when the caller wants them.
  const asksVisitor = visitor && draft.preset !== 'meeting_only';
  // Null means that areas are not asked for. An empty list is different: the visitor fields still
  // appear, with no area to pick.
  const areas = asksVisitor
    ? zones.filter((area) => area.worldId === worldId && area.enabled)
    : null;
  const request = linkRequest(draft, areas);
  // What the draft would grant beyond the viewer's own permissions. One entry is enough to disable
  // the submit button, and the callout names them all.
  const withheld = capabilitiesInviterCannotGrant(draft.parts, membership.permissions);

  function submit() {
    if (request === 'invalid') return;
    // Takes the former link away first, so that a failed attempt does not show its error beside an
    // older link.
    setIssued(null);
    void run(() => productApi.guests(organizationId).issue(worldId, request), {
      onDone: showIssued,
    });
  }

  function showIssued(answer: IssuedGuestLink) {
    setIssued(answer);
    finish();
    onIssued?.(answer);
  }

  return (
    <Form
      busy={busy}
      className="app-form pp-guest-form"
      aria-label={g('inviteChoiceGuest')}
      onSend={submit}
    >
      <PresetChoice draft={draft} change={change} defaults={defaults} />
      {areas && <VisitorFields draft={draft} change={change} areas={areas} />}
      <ContactFields draft={draft} change={change} />
      <Button
        variant="tertiary"
        size="sm"
        icon={<SlidersHorizontal />}
        onClick={() => change({ isAdvanced: !draft.isAdvanced })}
      >
        {g(draft.isAdvanced ? 'simple' : 'advanced')}
      </Button>
      {draft.isAdvanced && <AdvancedFields draft={draft} change={change} worldId={worldId} />}
      {withheld.length > 0 && (
        <Callout tone="warning">
          {withheld.map((one) => guestPermissionLabel(one, language)).join(' · ')} —{' '}
          {g('cannotGrant')}
        </Callout>
      )}
      <PrimaryButton
        type="submit"
        icon={<Link2 />}
        disabled={busy || withheld.length > 0 || request === 'invalid'}
      >
        {g(busy ? 'creating' : 'guestLinkAction')}
      </PrimaryButton>
      <p className="app-note">{g('guestEmailHint')}</p>
      <InlineError error={error} />
      {issued && <IssuedGuestLinkBox issued={issued} />}
    </Form>
  );
}

/** Places belong to one world: with another they are chosen anew. */
function useLinkDraft(worldId: string, defaults?: LinkDefaults) {
  // State rather than a constant, because `finish` replaces it with the draft just sent. Later
  // changes to `defaults` do not reach it.
  const [first, setFirst] = useState(() => firstDraft(defaults));
  const [kept, keep] = useKeptState<{ worldId: string; changes: Partial<LinkDraft> }>('guest-link');
  // Edits kept for another world lose their floor, room and zones but keep the rest. The clearing
  // comes after the spread so that it wins.
  const changesIn = (was: typeof kept) => ({
    ...was?.changes,
    ...(was && was.worldId !== worldId && { floorId: '', roomId: '', zoneIds: [] }),
  });
  const draft = { ...first, ...changesIn(kept) };
  // Folding the advanced part open or shut is no edit, so it is evened out before the comparison
  // and raises no question on closing.
  const untouched = { ...first, isAdvanced: draft.isAdvanced };
  useQuestionBeforeClosing(Object.keys(differences(draft, untouched)).length > 0, 'guest-link');
  // Builds on the kept value at that moment, so changes in a row add up. The clearing for another
  // world becomes lasting here, as the edits are stored under the current `worldId`.
  const change = (more: Partial<LinkDraft>) =>
    keep((was) => ({ worldId, changes: { ...changesIn(was), ...more } }));

  /** The next link is like this one, for somebody else; after a look elsewhere it is a new one. */
  function finish() {
    // `first` has to take over the draft when the edits are dropped, or the form would fall back
    // to its old beginning. The two then agree, so closing raises no question.
    setFirst({ ...draft, ...FOR_NOBODY_YET });
    keep(undefined);
  }
  return { draft, change, finish };
}

function IssuedGuestLinkBox({ issued }: { issued: IssuedGuestLink }) {
  const { t } = useText();
  const status = normalizeDeliveryStatus(issued.delivery.status);
  // Manual delivery gets a sentence of its own; the other statuses appear as a label after the
  // words for the email status.
  const delivery =
    status === 'manual'
      ? t('deliveryManualNote')
      : `${t('emailStatus')}: ${t(DELIVERY_STATUS_LABELS[status])}`;
  return <CopyLinkBox link={issued.link} note={`${t('guestLinkCreated')} ${delivery}`} />;
}
