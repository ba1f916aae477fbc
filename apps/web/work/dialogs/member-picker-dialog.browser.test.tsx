import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { productApi } from '#core/service/product-api.ts';
import { InWorkspace } from '#work/testing/in-workspace.tsx';
import { MemberPickerDialog } from './member-picker-dialog.tsx';

test('who may staff a project, but not create tasks, is offered the people not yet on it', async () => {
  const items = ['Sarah', 'Yusuf'].map((name) => ({ name, userId: name, memberId: `m-${name}` }));
  const request = vi
    .spyOn(productApi.http, 'request')
    .mockResolvedValue({ scope: 'everyone', items });
  onTestFinished(() => request.mockRestore());
  const onPick = vi.fn();
  await render(
    <InWorkspace permissions={['projects.update']}>
      <MemberPickerDialog title="Team" exclude={['Sarah']} onPick={onPick} onClose={() => {}} />
    </InWorkspace>,
  );
  await page.getByRole('combobox').selectOptions('Yusuf');
  expect(page.getByRole('option', { name: 'Sarah' }).all()).toEqual([]);
  await page.getByRole('button', { name: 'Add' }).click();
  expect(onPick).toHaveBeenCalledWith('m-Yusuf');
});
