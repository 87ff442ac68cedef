import { useState } from 'react';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { normalizeSkuKey } from '@/core/records/skuKey';
import type { CostAuditViewProps } from '@/products/cost-audit/CostAuditView';
import type { CostAuditRow } from '@/products/cost-audit/expectedCosts';
import { rememberManualCost } from '@/products/costing/productCostService';

/** Sets a product's cost to what its purchases say, with the reason on record. */
export function useCostEqualizer({ catalogo, setCatalogo, currentUser }: CostAuditViewProps) {
  /** By SKU key. */
  const [reviews, setReviews] = useState<Readonly<Record<string, string>>>({});
  const [saving, setSaving] = useState<readonly string[]>([]);
  const changeReview = (sku: string, review: string) =>
    setReviews((written) => ({ ...written, [sku]: review }));

  const store = async ({ sku, costoEsperado, ...row }: CostAuditRow, review: string) => {
    const isOfSku = (product: { sku: string }) => normalizeSkuKey(product.sku) === sku;
    const product = catalogo.find(isOfSku);
    if (!product) {
      showErrorAlert(`No encontré el producto ${sku} en el catálogo.`);
      return;
    }
    await setCatalogo(
      catalogo.map((other) => (isOfSku(other) ? { ...other, costo: costoEsperado } : other)),
      {
        inventoryLogs: [
          {
            sku,
            producto: product.nombre || row.nombre,
            presentacion: product.presentacion || row.presentacion,
            tipoCambio: 'COSTO',
            valorAnterior: toFiniteNumber(product.costo),
            valorNuevo: costoEsperado,
            usuario: currentUser?.username || 'Sistema',
            usuarioId: currentUser?.id ?? '',
            fecha: new Date(),
            detalle: `Ajuste desde Auditoría de costos. Igualado al costo esperado. Reseña: ${review}`,
          },
        ],
      },
    );
    rememberManualCost(sku, costoEsperado, Date.now());
    changeReview(sku, '');
    showSuccessAlert('Costo igualado y reseña registrada.');
  };

  return {
    reviewOf: (sku: string) => reviews[sku] ?? '',
    changeReview,
    isSaving: (sku: string) => saving.includes(sku),
    async equalize(row: CostAuditRow) {
      const { sku } = row;
      const review = (reviews[sku] ?? '').trim();
      if (saving.includes(sku)) return;
      if (!review) {
        showErrorAlert('La reseña es obligatoria para igualar el costo.');
        return;
      }
      setSaving((others) => [...others, sku]);
      try {
        await store(row, review);
      } catch (error) {
        console.error('[auditoria-costos] save failed', error);
        showErrorAlert('No se pudo guardar el ajuste del costo.');
      }
      setSaving((others) => others.filter((other) => other !== sku));
    },
  };
}

export type CostEqualizer = ReturnType<typeof useCostEqualizer>;
