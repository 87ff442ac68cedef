/*
 * Checks how list entries are merged into clients and in what order clients and products come out.
 */
import { expect, test } from 'vitest';
import type { RotationSalesListEntry } from '@/core/storage/rotationSalesList';
import { groupSalesList } from './salesListGroups';

/**
 * The SKU is built from the score, so the expected order can name entries.
 */
const entry = (
  clientId: string,
  status: RotationSalesListEntry['status'],
  score: number,
  estimatedRevenue30d: number,
): RotationSalesListEntry => ({
  clientId,
  clientName: clientId,
  status,
  neighborhood: '',
  city: '',
  channel: '',
  score,
  sku: `P-${score}`,
  productName: '',
  presentation: '',
  estimatedUnits30d: 2,
  estimatedRevenue30d,
  purchasedUnits: 0,
  targetSellWindowDays: 30,
  suggestedUnitPrice: 0,
  sourceQuantity: 12,
});

test("a client's badge and place come from the first entry, the score from the best", () => {
  const groups = groupSalesList([
    entry('Ana', 'PROSPECTO', 40, 5000),
    entry('Beto', 'CLIENTE_ACTUAL', 60, 1000),
    entry('Ana', 'CLIENTE_ACTUAL', 90, 9000),
  ]);
  // Beto leads with 1,000 against Ana's 14,000 because her first entry makes her a prospect.
  expect(groups).toMatchObject([
    { clientId: 'Beto' },
    {
      status: 'PROSPECTO',
      score: 90,
      units: 4,
      revenue: 14_000,
      entries: [{ sku: 'P-90' }, { sku: 'P-40' }],
    },
  ]);
});
