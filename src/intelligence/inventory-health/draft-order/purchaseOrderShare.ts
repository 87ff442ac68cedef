import { buildSettings } from '@/core/cloud/buildSettings';
import type { ConfirmedPurchaseOrder } from '@/intelligence/inventory-health/draft-order/draftPurchaseOrder';
import { formatPesos } from '@/intelligence/inventory-health/shared/inventoryFormats';

/** Message for the supplier; what stands between asterisks shows bold. */
function buildPurchaseOrderShareText({ id, date, items, total }: ConfirmedPurchaseOrder): string {
  const lines = items.map(
    ({ nombre, presentacion, cantidadAPedir }) =>
      `- ${nombre}${presentacion ? ` (${presentacion})` : ''} x${cantidadAPedir}`,
  );
  return [
    `*Pedido ${id}*`,
    `Fecha: ${date}`,
    '',
    ...lines,
    '',
    `*Total: ${formatPesos(total)}*`,
  ].join('\n');
}

/** To be called in the press itself, or the browser blocks the new tab. */
export function shareConfirmedOrder(order: ConfirmedPurchaseOrder): void {
  const { shareLinkUrl } = buildSettings;
  const text = encodeURIComponent(buildPurchaseOrderShareText(order));
  const joint = shareLinkUrl.includes('?') ? '&' : '?';
  window.open(`${shareLinkUrl}${joint}text=${text}`, '_blank', 'noopener,noreferrer');
}
