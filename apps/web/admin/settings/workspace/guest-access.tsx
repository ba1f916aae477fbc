/*
 * Switches guest access for a company on or off and, while it is on, manages the guest links of
 * one world at a time. The policy is loaded first and decides whether the lower part is shown; the
 * worlds come from the parent as a resource. Below that, the picked world decides which links are
 * loaded, and issuing or revoking a link reloads that list. The switch and the links use separate
 * action runners, so an error in one does not appear beside the other.
 */
import { useSettingsText } from '#admin/settings-texts.ts';
import type { WorldRow } from '#contracts/office/worlds.ts';
import type { GuestLink } from '#contracts/visitors/guests.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { type ResourceState, useResource } from '#core/resources/use-resource.ts';
import { useStays } from '#core/resources/use-stays.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { GuestLinkForm } from '#people/guest-link-form.tsx';
import { formatMediumDate, formatWorkDateTime } from '#rules/texts/formats.ts';

export function GuestAccessSettings({ worlds }: { worlds: ResourceState<readonly WorldRow[]> }) {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  const policy = useResource(() => productApi.guests(organizationId).policy(), [organizationId]);
  // A saved change reloads the policy, and the chip and the button follow from the loaded
  // `enabled`; nothing is switched ahead of the answer.
  const { change, busy, error, dialog } = useGuestsAllowed(policy.reload);
  // Comparing with `true` turns data that has not arrived yet into a plain false, so the links
  // stay hidden until the policy is known.
  const isAllowed = useStays(policy.data?.enabled === true);
  return (
    <Card title={s('guestAccess')} lead={s('guestAccessLead')}>
      <ResourceView resource={policy} keep>
        {({ enabled, canManage }) => (
          <div className="st-stack">
            <Toolbar
              end={
                canManage && (
                  <SecondaryButton size="sm" disabled={busy} onClick={() => change(!enabled)}>
                    {enabled ? s('disallowGuests') : s('allowGuests')}
                  </SecondaryButton>
                )
              }
            >
              <Chip tone={enabled ? 'success' : 'warning'}>
                {s(enabled ? 'guestOn' : 'guestOff')}
              </Chip>
            </Toolbar>
            <InlineError error={error} />
            {dialog}
            {isAllowed && (
              <ResourceView resource={worlds} keep>
                {(rows) => <LinksByWorld worlds={rows} />}
              </ResourceView>
            )}
          </div>
        )}
      </ResourceView>
    </Card>
  );
}

/** Asks before it ends the visits of everybody who is inside. */
export function useGuestsAllowed(onChanged: () => void) {
  // The caller has to render the returned `dialog`, otherwise `change(false)` asks a question that
  // nobody sees and nothing is saved.
  const { s } = useSettingsText();
  const guests = productApi.guests(useWorkspace().organizationId);
  const { run, busy, error } = useAction({ reload: onChanged });
  const { ask, dialog } = useConfirm();

  function change(isAllowed: boolean) {
    const save = () => void run(() => guests.setPolicy(isAllowed));
    // Allowing harms no running visit and is saved at once. `change(false)` goes on to the
    // question, and the same `save` runs only when it is confirmed.
    if (isAllowed) return save();
    const question = { title: s('stopGuestsTitle'), lead: s('stopGuestsNote') };
    ask({ ...question, confirm: s('disallowGuests'), danger: true }, save);
  }
  return { change, busy, error, dialog };
}

export function LinksByWorld({ worlds }: { worlds: readonly WorldRow[] }) {
  const { s } = useSettingsText();
  // The pick is kept under one key for the whole application, not one for each company, so it may
  // name a world of another company.
  const [pickedId, pick] = useKeptState<string>('guest-link/office');
  // A kept id that is not in the list falls back to the first world: with worlds `a` and `b` and a
  // kept `c`, `a` is shown. The kept id is left as it is until the member picks again.
  const world = worlds.find(({ id }) => id === pickedId) ?? worlds[0];
  // Reached only with an empty list, since any other list has a first world.
  if (!world) return <p className="app-note">{s('worldUnavailable')}</p>;
  return (
    <>
      <Field label={s('switchWorld')}>
        <Select
          options={worlds.map(({ id, name }) => ({ value: id, label: name }))}
          value={world.id}
          onChange={pick}
        />
      </Field>
      <GuestLinkList key={world.id} worldId={world.id} />
    </>
  );
}

/**
 * The parent gives it the world's id as key, so another world means a fresh mount: an error or a
 * half-filled form of the former world does not carry over.
 */
function GuestLinkList({ worldId }: { worldId: string }) {
  const { s } = useSettingsText();
  const { organizationId, membership } = useWorkspace();
  const guests = productApi.guests(organizationId);
  const links = useResource(() => guests.list(worldId), [organizationId, worldId]);
  // Covers revoking only. `GuestLinkForm` issues links by itself and reports back through
  // `onIssued`, which calls the same reload.
  const { run, busy, error } = useAction({ reload: links.reload });
  return (
    <div className="st-parts">
      {/* Who manages guests may see and revoke the links without inviting anybody. */}
      {membership.permissions.includes('world.invite') && (
        <GuestLinkForm worldId={worldId} onIssued={links.reload} />
      )}
      <div className="st-stack">
        <InlineError error={error} />
        <ResourceView resource={links} keep>
          {(rows) =>
            rows.length === 0 ? (
              <p className="app-note">{s('noGuestLinks')}</p>
            ) : (
              <ul ref={keepFocusInList} className="st-parts">
                {rows.map((link) => (
                  <GuestLinkRow
                    key={link.id}
                    link={link}
                    busy={busy}
                    onRevoke={() => run(() => guests.revoke(link.id))}
                  />
                ))}
              </ul>
            )
          }
        </ResourceView>
      </div>
    </div>
  );
}

function GuestLinkRow({
  link,
  busy,
  onRevoke,
}: {
  link: GuestLink;
  busy: boolean;
  onRevoke(): void;
}) {
  const { s, language } = useSettingsText();
  // `||` instead of `??`, so an empty name is skipped like a missing one: with `displayName` ''
  // the guest's email is shown, and without either the text for an unnamed link.
  const name = link.displayName || link.guestEmail || s('guestLinkUnnamed');
  // Indexed by `link.status` below, so each status a link can have needs an entry. It is built
  // inside the component because `s` depends on the language.
  const statuses = {
    active: s('statusActiveLink'),
    exhausted: s('statusUsedUp'),
    revoked: s('statusRevoked'),
    expired: s('statusExpired'),
  };
  // Status, expiry and last use, in the order they are shown. A link that was never used has no
  // `lastUsedAt` and gets a text instead of a date, so there are three facts in either case.
  const facts = [
    statuses[link.status],
    `${s('expires')} ${formatWorkDateTime(link.expiresAt, language)}`,
    link.lastUsedAt
      ? `${s('lastUsed')} ${formatMediumDate(link.lastUsedAt, language)}`
      : s('neverUsed'),
  ];
  return (
    <li className="st-row">
      <div>
        <strong>
          <bdi>{name}</bdi>
        </strong>
        <small className="app-note">{facts.join(' · ')}</small>
      </div>
      {link.status === 'active' && (
        <SecondaryButton size="sm" aria-description={name} disabled={busy} onClick={onRevoke}>
          {s('revoke')}
        </SecondaryButton>
      )}
    </li>
  );
}
