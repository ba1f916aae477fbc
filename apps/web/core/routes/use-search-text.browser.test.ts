/*
 * Plays a search box against an address that answers late, with `rerender` as the address.
 */
import { expect, test } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { useSearchText } from './use-search-text.ts';

test('a search is written once, keeps what is typed meanwhile, and follows the address', async () => {
  const written: string[] = [];
  const { result, rerender, act } = await renderHook(
    (query = '') => useSearchText(query, (wanted) => written.push(wanted)),
    { initialProps: '' },
  );
  await act(() => result.current.setText('oak'));
  // Trimmed, this is still `oak`, so the wait goes on and one write follows.
  await act(() => result.current.setText('oak '));
  await expect.poll(() => written).toEqual(['oak']);

  await act(() => result.current.setText('oak t'));
  await rerender('oak');
  expect(result.current.text).toBe('oak t');
  await act(() => result.current.submit());
  expect(written).toEqual(['oak', 'oak t']);

  // `oak t` is the box's own text coming back; `brass` is not, so it replaces the text.
  await rerender('oak t');
  await rerender('brass');
  expect(result.current.text).toBe('brass');
});
