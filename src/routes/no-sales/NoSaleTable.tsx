import { Check, Pencil, Trash2, X } from 'lucide-react';
import type { ReactNode } from 'react';
import { formatDay, formatMoment } from '@/core/formatting/dateFormats';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { NoSaleCorrection } from '@/routes/no-sales/noSaleChanges';
import { type NoSaleRecord, sellerOf } from '@/routes/no-sales/noSaleRecords';
import type { ReasonTheme } from '@/routes/no-sales/noSaleSummary';
import styles from './NoSaleTable.module.css';

/** The record being corrected, and what is typed for it. */
export interface NoSaleDraft extends NoSaleCorrection {
  id: string;
}

export interface NoSaleTableProps {
  records: readonly NoSaleRecord[];
  /** The records are of one client, who needs no column. */
  ofOneClient: boolean;
  /** Names that a correction can choose from. */
  reasons: readonly string[];
  themeOf(reason: string): ReasonTheme;
  draft: NoSaleDraft | null;
  onDraft(draft: NoSaleDraft | null): void;
  onSave(draft: NoSaleDraft): void;
  onRemove(record: NoSaleRecord): void;
}

export function NoSaleTable({ records, ofOneClient, ...row }: NoSaleTableProps) {
  return (
    <div className="inv-table-wrap">
      <table className={`inv-table ${ofOneClient ? styles.ofOneClient : styles.ofAll}`}>
        <thead>
          <tr>
            <th>Fecha</th>
            {ofOneClient ? null : <th>Cliente</th>}
            <th>Vendedor</th>
            <th>Motivo</th>
            <th>Comentario</th>
            <th>Acciones</th>
          </tr>
        </thead>
        <tbody>
          {records.map((record) => (
            <NoSaleRow key={record.id} record={record} ofOneClient={ofOneClient} {...row} />
          ))}
        </tbody>
      </table>
    </div>
  );
}

function NoSaleRow({
  record,
  ofOneClient,
  reasons,
  themeOf,
  draft: anyDraft,
  onDraft,
  onSave,
  onRemove,
}: { record: NoSaleRecord } & Omit<NoSaleTableProps, 'records'>) {
  const { has } = usePermissions();
  const { id, clienteNombre, motivo, motivoNoVenta, comentarioReal, fechaObj } = record;
  const draft = anyDraft?.id === id ? anyDraft : null;
  return (
    <tr>
      <td className={styles.time}>
        {formatDay(fechaObj, 'device')}
        <small>{formatMoment(fechaObj, 'deviceClock')}</small>
      </td>
      {ofOneClient ? null : <td>{clienteNombre || 'N/A'}</td>}
      <td>{sellerOf(record)}</td>
      {draft ? (
        <>
          <td>
            <ReasonChoice
              reasons={reasons}
              value={draft.reason}
              onChange={(reason) => onDraft({ ...draft, reason })}
            />
          </td>
          <td>
            <input
              className="input"
              aria-label="Comentario"
              value={draft.comment}
              onChange={(event) => onDraft({ ...draft, comment: event.target.value })}
            />
          </td>
        </>
      ) : (
        <>
          <td>{motivo ? <Reason name={motivo} theme={themeOf(motivo)} /> : 'N/A'}</td>
          <td className={styles.comment}>{comentarioReal || '-'}</td>
        </>
      )}
      <td className={styles.actions}>
        {draft ? (
          <>
            <Action label="Guardar" icon={<Check />} onPress={() => onSave(draft)} />
            <Action label="Cancelar" icon={<X />} onPress={() => onDraft(null)} />
          </>
        ) : (
          <>
            {has('visitas:editar') ? (
              <Action
                label="Editar"
                icon={<Pencil />}
                onPress={() =>
                  onDraft({ id, reason: motivo || motivoNoVenta || '', comment: comentarioReal })
                }
              />
            ) : null}
            {has('visitas:eliminar') ? (
              <Action
                label="Eliminar"
                icon={<Trash2 />}
                isDangerous
                onPress={() => onRemove(record)}
              />
            ) : null}
          </>
        )}
      </td>
    </tr>
  );
}

/** The record's own reason can be kept when the list has lost it. */
function ReasonChoice({
  reasons,
  value,
  onChange,
}: {
  reasons: readonly string[];
  value: string;
  onChange(reason: string): void;
}) {
  return (
    <select aria-label="Motivo" value={value} onChange={(event) => onChange(event.target.value)}>
      <option value="">Seleccione un motivo</option>
      {value && !reasons.includes(value) ? <option value={value}>{value}</option> : null}
      {reasons.map((reason) => (
        <option key={reason}>{reason}</option>
      ))}
    </select>
  );
}

function Reason({ name, theme }: { name: string; theme: ReasonTheme }) {
  const colors = {
    background: theme.background,
    '--words': theme.text,
  };
  return (
    <span className={styles.reason} style={colors}>
      {name}
    </span>
  );
}

function Action({
  label,
  icon,
  isDangerous = false,
  onPress,
}: {
  label: string;
  icon: ReactNode;
  isDangerous?: boolean;
  onPress(): void;
}) {
  return (
    <button
      className={isDangerous ? 'icon-btn danger' : 'icon-btn'}
      type="button"
      aria-label={label}
      title={label}
      onClick={onPress}
    >
      {icon}
    </button>
  );
}
