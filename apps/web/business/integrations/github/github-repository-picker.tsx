/*
 * Asks which repository to link and gives the chosen id to the owner, which does the linking. It
 * loads the repositories, offers those that can still be linked, and keeps the confirm button
 * disabled until one is chosen.
 */
import { useState } from 'react';
import { useIntegrationsApi } from '#business/integrations/integration-hooks.ts';
import { useIntegrationText } from '#business/integrations/integration-texts.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';

interface RepositoryPickerProps {
  /**
   * Ids of repositories that are linked already and so are left out of the choices.
   */
  linked: readonly string[];
  busy: boolean;
  error: DisplayableError | null;
  onLink(repositoryId: string): void;
  onClose(): void;
}

/**
 * What remains in `dialog` is `busy`, `error` and `onClose`, passed on unchanged. A prop added to
 * the interface reaches `ConfirmDialog` too unless it is taken out here.
 */
export function GithubRepositoryPicker({ linked, onLink, ...dialog }: RepositoryPickerProps) {
  const { ti } = useIntegrationText();
  const { github } = useIntegrationsApi();
  const all = useResource(() => github.repositories(), [github]);
  // The empty string stands for no choice yet, which is what `disabled` tests.
  const [chosen, setChosen] = useState('');
  const label = ti('ghChooseRepository');
  // Empty until the data is there. The note that nothing can be linked sits inside the
  // `ResourceView`.
  const options = (all.data?.repositories ?? [])
    .filter(({ id, available }) => available && !linked.includes(id))
    .map(({ id, fullName }) => ({ value: id, label: fullName }));
  return (
    <ConfirmDialog
      {...dialog}
      title={ti('ghLinkRepository')}
      confirm={ti('linkFile')}
      disabled={!chosen}
      onConfirm={() => onLink(chosen)}
    >
      <ResourceView resource={all} keep>
        {() =>
          options.length > 0 ? (
            <Select
              label={label}
              placeholder={label}
              options={options}
              value={chosen}
              onChange={setChosen}
            />
          ) : (
            <p className="app-note">{ti('ghNoneToLink')}</p>
          )
        }
      </ResourceView>
    </ConfirmDialog>
  );
}
