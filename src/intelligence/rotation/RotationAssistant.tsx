import { RefreshCw } from 'lucide-react';
import { useState } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { SalesHistoryLoading } from '@/intelligence/shared/SalesHistoryLoading';
import { RotationDraftDialog } from './order-draft/RotationDraftDialog';
import { buildRotationDraftLine } from './order-draft/rotationDraftLine';
import { useRotationDraft } from './order-draft/useRotationDraft';
import { PurchaseCard } from './PurchaseCard';
import { CompanionProducts } from './panels/CompanionProducts';
import { OffersAndPlans } from './panels/OffersAndPlans';
import { PlanFigures, RiskPanel } from './panels/PlanOutlook';
import { FIRST_CLIENTS, TargetClients } from './panels/TargetClients';
import styles from './RotationAssistant.module.css';
import { SalesListDialog } from './sales-list/SalesListDialog';
import { useRotationSalesList } from './sales-list/useRotationSalesList';
import { usePurchaseForm } from './usePurchaseForm';
import { type RotationSources, useRotationPlan } from './useRotationPlan';

export interface RotationAssistantProps extends RotationSources {
  onOpenClient?(clientId: string): void;
  onOpenProduct?(sku: string): void;
  onOpenOffers?(): void;
  /** Opens inventory health on its draft order. */
  onOpenOrderDraft?(): void;
}

const SOURCES = [
  ['Usa', 'Kardex Cliente', 'para frecuencia y recencia.'],
  ['Usa', 'Salud Inventario', 'para detectar rotacion y riesgo.'],
  ['Revisa', 'Ofertas creadas', 'y planes de accion del sistema.'],
  ['Calcula', 'recuperacion', 'con inversion, ingreso y margen.'],
];

/** The number of suggested clients shown; it starts anew for each product. */
function useClientLimit(sku: string | undefined): [number, (limit: number) => void] {
  const [asked, ask] = useState({ sku, limit: FIRST_CLIENTS });
  if (asked.sku !== sku) ask({ sku, limit: FIRST_CLIENTS });
  return [asked.limit, (limit) => ask({ sku, limit })];
}

/** Before a purchase: how fast the goods will sell, when the money is back, and which clients to call. */
export function RotationAssistant(props: RotationAssistantProps) {
  const form = usePurchaseForm(props.catalogo);
  const { planned, awaitsHistory } = useRotationPlan(form, props);
  const [clientLimit, setClientLimit] = useClientLimit(form.product?.sku);
  const draft = useRotationDraft();
  const salesList = useRotationSalesList();
  const [dialog, setDialog] = useState<'draft' | 'salesList' | null>(null);
  const closeDialog = () => setDialog(null);

  return (
    <div className="layout-page">
      <ScreenHeader
        icon={<RefreshCw aria-hidden="true" />}
        title="Asistente de Rotacion Rapida"
        subtitle="Te ayuda a decidir que comprar, a quien venderlo y en cuanto tiempo recuperas la inversion."
      />
      <ul className={styles.sources}>
        {SOURCES.map(([lead, name, tail]) => (
          <li key={name}>
            {lead} <b>{name}</b> {tail}
          </li>
        ))}
      </ul>
      <PurchaseCard
        catalogo={props.catalogo}
        form={form}
        plan={planned?.plan}
        draftLines={draft.lines.length}
        onAdd={() => planned && draft.add(buildRotationDraftLine(planned))}
        onViewDraft={() => setDialog('draft')}
      />
      {planned ? (
        <>
          <PlanFigures plan={planned.plan} quantity={planned.values.quantity} />
          <RiskPanel plan={planned.plan} />
          <div className={styles.pair}>
            <TargetClients
              purchase={planned}
              limit={clientLimit}
              onLimitChange={setClientLimit}
              salesList={salesList}
              onOpenSalesList={() => setDialog('salesList')}
              onOpenClient={props.onOpenClient}
            />
            <OffersAndPlans plan={planned.plan} onOpenOffers={props.onOpenOffers} />
          </div>
          <CompanionProducts
            products={planned.plan.companionProducts}
            onOpenProduct={props.onOpenProduct}
          />
        </>
      ) : null}
      {awaitsHistory ? <SalesHistoryLoading /> : null}
      {planned || awaitsHistory ? null : (
        <div className="card">
          <EmptyState
            list="products"
            message="Selecciona un producto para analizar la compra"
            hint="Cuando elijas el producto, la app te mostrara clientes sugeridos, ofertas reutilizables y tiempo de recuperacion."
          />
        </div>
      )}
      {dialog === 'draft' ? (
        <RotationDraftDialog
          draft={draft}
          onClose={closeDialog}
          onOpenOrderDraft={props.onOpenOrderDraft}
        />
      ) : null}
      {dialog === 'salesList' ? <SalesListDialog list={salesList} onClose={closeDialog} /> : null}
    </div>
  );
}
