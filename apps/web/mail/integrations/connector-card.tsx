/*
 * Draws one connector as a list item with its mark, short text, status and buttons. State and tone
 * come from connectorState, while the caller decides through the optional callbacks which action
 * exists.
 */
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ProviderCard } from '#core/kit/page/provider-card.tsx';
import { ConnectorMark } from './connector-mark.tsx';
import { type ConnectorEntry, connectorState, isStore } from './connector-rules.ts';
import { useIntegrationText } from './integration-texts.ts';

interface ConnectorCardProps {
  view: ConnectorEntry;
  admin: boolean;
  busy: boolean;
  onConnect?: () => void;
  /** Takes the place of connecting. */
  onManage?: () => void;
  onDetails(): void;
}

export function ConnectorCard(props: ConnectorCardProps) {
  const { t } = useIntegrationText();
  const { view, admin, busy, onConnect, onManage, onDetails } = props;
  const { provider } = view;
  const { state, tone } = connectorState(view);
  // Taken from the derived state, which puts blocking ahead of the integration's own status.
  const isBlocked = state === 'blocked_external';
  const name = t(`intProvider_${provider}`);
  // The tip sits on a wrapping span because a disabled button may not receive the pointer events a
  // tip needs. The label adds the connector's name, since the visible word is the same on other
  // cards.
  const connect = onConnect && (
    <span data-tip={isBlocked ? t('intSetupByOwner') : undefined}>
      <SecondaryButton
        size="sm"
        aria-label={`${t('intConnect')}: ${name}`}
        disabled={busy || isBlocked}
        onClick={onConnect}
      >
        {t('intConnect')}
      </SecondaryButton>
    </span>
  );
  // Without onManage this is undefined, and `??` below falls through to the connect button.
  // Members who are not admins get neither, just the button for learning more.
  const manage = onManage && (
    <SecondaryButton size="sm" aria-label={`${t('intManage')}: ${name}`} onClick={onManage}>
      {t('intManage')}
    </SecondaryButton>
  );
  return (
    <li data-provider={provider} data-state={state}>
      <ProviderCard
        mark={<ConnectorMark provider={provider} label={name} />}
        name={name}
        line={t(`intShort_${provider}`)}
        status={
          isStore(provider) && (
            <Chip dot tone={tone}>
              {t(`intStatus_${state}`)}
            </Chip>
          )
        }
        actions={
          <>
            <Button
              size="sm"
              variant="tertiary"
              aria-label={`${t('intLearnMore')}: ${name}`}
              onClick={onDetails}
            >
              {t('intLearnMore')}
            </Button>
            {admin && (manage ?? connect)}
          </>
        }
      />
    </li>
  );
}
