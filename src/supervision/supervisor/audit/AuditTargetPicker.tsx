import { useDeferredValue, useState } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import type { Cliente } from '@/core/records/cliente';
import type { AdminUser } from '@/core/users/adminUsers';
import { SupervisorViewHeader } from '../controls/SupervisorViewHeader';
import { ToneBadge } from '../controls/ToneBadge';
import { firstMatches, personName, sellersOf, shopName, shopOwnerLine } from '../fieldForce';
import styles from './Audit.module.css';
import type { AuditTarget, AuditType } from './auditDraft';

export interface AuditTargetPickerProps {
  type: AuditType;
  clientes: Cliente[];
  vendedores: AdminUser[];
  onChoose(target: AuditTarget): void;
}

interface Row {
  target: AuditTarget;
  owner?: string;
  detail: string;
  /** Of the last audit; no finite number without one. */
  score?: number;
}

const HEADINGS = {
  PDV: { title: 'Seleccionar Cliente', subtitle: 'Elige un cliente para auditar.' },
  COACHING: { title: 'Seleccionar Vendedor', subtitle: 'Elige un vendedor para coaching.' },
};
const MOST_CLIENTS = 30;

const clientRows = (clients: Cliente[], search: string): Row[] =>
  firstMatches(
    clients,
    search,
    ({ codigo, nombre, nombre_negocio, ciudad, segmento, canal }) => [
      codigo,
      nombre,
      nombre_negocio,
      ciudad,
      segmento,
      canal,
    ],
    MOST_CLIENTS,
  ).map((client) => ({
    target: { id: client.codigo, name: shopName(client), clientDocumentId: client.id },
    owner: shopOwnerLine(client),
    detail: [client.codigo, client.ciudad].filter(Boolean).join(' · '),
    score: Math.round(Number.parseFloat(String(client.last_audit_score))),
  }));

const sellerRows = (users: AdminUser[], search: string): Row[] =>
  firstMatches(sellersOf(users), search, (user) => [personName(user), user.roleId, user.id]).map(
    (user) => ({
      target: { id: user.id, name: personName(user) },
      detail: user.roleId,
    }),
  );

export function AuditTargetPicker({
  type,
  clientes,
  vendedores,
  onChoose,
}: AuditTargetPickerProps) {
  const [typed, setTyped] = useState('');
  const search = useDeferredValue(typed);
  const rows = type === 'PDV' ? clientRows(clientes, search) : sellerRows(vendedores, search);
  return (
    <>
      <SupervisorViewHeader look={type} {...HEADINGS[type]} />
      <div className="search-bar">
        <input
          placeholder="Buscar"
          aria-label="Buscar"
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
        />
      </div>
      {rows.length === 0 ? (
        <EmptyState
          list={type === 'PDV' ? 'clients' : 'users'}
          message="No se encontraron resultados"
        />
      ) : (
        <div className={`card ${styles.targets}`}>
          {rows.map(({ target, owner, detail, score }) => (
            <button
              key={target.clientDocumentId ?? target.id}
              type="button"
              className="search-suggestion-item"
              onClick={() => onChoose(target)}
            >
              <span className={styles.who}>
                <strong>{target.name}</strong>
                {owner && <small>{owner}</small>}
                <small>{detail}</small>
              </span>
              {Number.isFinite(score) && <ToneBadge>{score}/100</ToneBadge>}
            </button>
          ))}
        </div>
      )}
    </>
  );
}
