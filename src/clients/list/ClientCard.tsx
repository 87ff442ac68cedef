import { memo } from 'react';
import { ClientActions, type ClientActionsContext } from '@/clients/list/ClientActions';
import type { Cliente } from '@/core/records/cliente';
import styles from './ClientCard.module.css';

interface ClientCardProps {
  client: Cliente;
  seller: string;
  isLost: boolean;
  actions: ClientActionsContext;
}

/** One client on a phone. */
export const ClientCard = memo(function ClientCard(props: ClientCardProps) {
  const { client, seller, isLost, actions } = props;
  const details = [
    ['NIT', client.nit || 'Sin NIT'],
    ['Celular', client.celular || 'Sin celular'],
    ['Segmento', client.segmento || 'N/A'],
    ['Barrio', client.barrio || 'N/A'],
    ['Zona', client.zona || 'N/A'],
    ['Vendedor', seller],
  ];
  return (
    <article className={`card ${styles.card}`}>
      <header className={styles.head}>
        <h2>{client.nombre || 'Contacto sin nombre'}</h2>
        <p>{client.nombre_negocio || 'Sin negocio registrado'}</p>
        <span>{client.ciudad || 'SIN CIUDAD'}</span>
      </header>
      <dl className={styles.details}>
        {details.map(([label, value]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
      <div className="card-tools">
        <ClientActions client={client} isLost={isLost} context={actions} isPhone />
      </div>
    </article>
  );
});
