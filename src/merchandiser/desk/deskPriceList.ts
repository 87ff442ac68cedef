import type { ListaPrecios } from '@/core/records/maestroItem';
import { findNamedPriceList } from '@/core/rules/priceLists';
import { firstFilledText } from '@/core/text/trimmedText';
import type { OrderPriceList } from '@/seller/order/orderPriceList';

const OTHER_REGIONS = ['TOLIMA', 'HUILA'];

/** The id is that of the client's list; the name is one of the three regions for which plans hold prices. */
export function deskPriceList(lists: readonly ListaPrecios[], clientList = ''): OrderPriceList {
  const usual = lists.find(({ activa }) => activa) ?? lists[0];
  const own = findNamedPriceList(lists, clientList);
  const name = firstFilledText(own?.nombre, clientList, usual?.nombre).toUpperCase();
  return { id: (own ?? usual)?.id ?? '', name: OTHER_REGIONS.includes(name) ? name : 'IBAGUE' };
}
