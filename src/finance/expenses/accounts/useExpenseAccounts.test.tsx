import { renderHook, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test } from 'vitest';
import { AwaitedListsContext, NOTHING_AWAITED } from '@/controls/app/awaitedLists';
import { useExpenseAccounts } from '@/finance/expenses/accounts/useExpenseAccounts';

test('No chart stands in for the company’s own while its NIT is on its way', async () => {
  let settings = true;
  const wrapper = ({ children }: { children: ReactNode }) => (
    <AwaitedListsContext value={{ ...NOTHING_AWAITED, settings }}>{children}</AwaitedListsContext>
  );
  const { result, rerender } = renderHook(() => useExpenseAccounts('900.000.000-0'), { wrapper });
  await Promise.resolve();
  rerender();
  expect(result.current).toEqual({ accounts: [], isLoaded: false });

  // A company without a NIT of its own records its expenses on the base chart.
  settings = false;
  rerender();
  await waitFor(() => expect(result.current.isLoaded).toBe(true));
  expect(result.current.accounts).not.toEqual([]);
});
