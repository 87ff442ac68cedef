import { Check, ListPlus, Users } from 'lucide-react';
import { formatCOP } from '@/core/formatting/money';
import { CountField } from '@/intelligence/shared/CountField';
import { InPages } from '@/intelligence/shared/InPages';
import { Section } from '@/intelligence/shared/Section';
import { ClientHeading } from '../ClientHeading';
import { Facts } from '../Facts';
import type { RotationClientTarget } from '../plan/rotationRecords';
import styles from '../RotationAssistant.module.css';
import { formatLastPurchase, formatUnits } from '../rotationFormats';
import type { RotationSalesList } from '../sales-list/useRotationSalesList';
import type { PlannedPurchase } from '../useRotationPlan';

/** Clients shown until more are asked for. */
export const FIRST_CLIENTS = 8;

export interface TargetClientsProps {
  purchase: PlannedPurchase;
  limit: number;
  onLimitChange(limit: number): void;
  salesList: RotationSalesList;
  onOpenSalesList(): void;
  onOpenClient?(clientId: string): void;
}

export function TargetClients(props: TargetClientsProps) {
  const { purchase, limit, onLimitChange, salesList, onOpenSalesList, onOpenClient } = props;
  const clients = purchase.plan.suggestedClients;
  const visible = clients.slice(0, limit);
  return (
    <Section title="Clientes a los que se lo puedes vender" icon={<Users aria-hidden="true" />}>
      <div className="card-content layout-stack-md">
        <div className={styles.rowTools}>
          <p className={styles.sum}>{`${visible.length} de ${clients.length} sugeridos`}</p>
          {clients.length > FIRST_CLIENTS ? (
            <CountField
              label="Mostrar"
              value={visible.length}
              max={clients.length}
              onChange={onLimitChange}
            />
          ) : null}
          <button className="btn small" type="button" onClick={() => onOpenSalesList()}>
            Ver lista <span className="badge">{salesList.distinctClients}</span>
          </button>
        </div>
        {clients.length ? null : (
          <p className="muted">
            No se encontraron clientes sugeridos con la informacion historica actual.
          </p>
        )}
        <InPages list={visible}>
          {(shown) =>
            shown.map((client) => (
              <ClientCard
                key={client.clientId}
                client={client}
                isListed={salesList.isListed(client.clientId, purchase.product.sku)}
                onAdd={() => salesList.add(client, purchase)}
                onOpenClient={onOpenClient}
              />
            ))
          }
        </InPages>
      </div>
    </Section>
  );
}

interface ClientCardProps extends Pick<TargetClientsProps, 'onOpenClient'> {
  client: RotationClientTarget;
  isListed: boolean;
  onAdd(): void;
}

function ClientCard({ client, isListed, onAdd, onOpenClient }: ClientCardProps) {
  return (
    <article className={styles.tile}>
      <ClientHeading client={client} />
      <Facts
        facts={{
          'Venta estimada 30d': formatUnits(client.predictedUnits30d),
          'Ha comprado SKU': formatUnits(client.purchasedUnits),
          'Ultima compra SKU': formatLastPurchase(client.lastPurchaseDate),
          'Ingreso 30d': formatCOP(client.predictedRevenue30d),
        }}
      />
      <small>{client.reason}</small>
      <div className={styles.rowTools}>
        <button
          className={isListed ? 'btn small' : 'btn small secondary'}
          type="button"
          onClick={() => onAdd()}
        >
          {isListed ? <Check aria-hidden="true" /> : <ListPlus aria-hidden="true" />}
          {isListed ? 'Ya agregado' : 'Agregar a la lista'}
        </button>
        {onOpenClient ? (
          <button className="btn small" type="button" onClick={() => onOpenClient(client.clientId)}>
            Abrir cliente
          </button>
        ) : null}
      </div>
    </article>
  );
}
