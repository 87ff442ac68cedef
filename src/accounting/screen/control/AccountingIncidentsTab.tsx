import { Info } from 'lucide-react';
import { useState } from 'react';
import { ControlMessage } from '@/accounting/screen/control/ControlMessage';
import { ControlTable } from '@/accounting/screen/control/ControlTable';
import { buildIncidentDetails, incidentRows } from '@/accounting/screen/control/incidentDetails';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { Modal } from '@/controls/Modal';
import { useAction } from '@/controls/useAction';
import styles from './Control.module.css';

const HEADINGS = [
  'Documento',
  'Número / relación',
  'Cliente o tercero',
  'Motivo',
  'Info',
  'Acción',
];

export function AccountingIncidentsTab() {
  const {
    props,
    incidencias,
    comprobantes,
    capabilities,
    control,
    incidentsState,
    reloadIncidents,
  } = useAccountingScreen();
  const retrying = useAction();
  const isAwaited = useIsAwaited('orders', 'purchases');
  const { pedidos, facturasCompra } = props;
  const { expenses, manifestNumbers, runningIncidentId } = control;
  const [chosenId, setChosenId] = useState('');
  const open = incidencias.filter(({ status }) => status === 'ABIERTA');
  const details = buildIncidentDetails(
    open,
    comprobantes,
    pedidos,
    facturasCompra,
    expenses,
    manifestNumbers,
  );
  const rows = incidentRows(open, details);
  const chosen = details.get(chosenId);

  if (incidentsState === 'loading' || retrying.isBusy || isAwaited) return <LoadingRows />;
  if (incidentsState === 'failed') {
    return (
      <LoadFailure
        message="No fue posible cargar las incidencias."
        onRetry={() => void retrying.run(reloadIncidents)}
      />
    );
  }

  return (
    <>
      <p className="muted on-ground">Incidencias abiertas</p>
      <ControlMessage text={control.incidentMessage} />
      <ControlTable
        label="Incidencias"
        rows={rows}
        emptyText="No hay incidencias abiertas con los filtros actuales."
        headings={HEADINGS}
        tickLabelOf={({ record }) => `Seleccionar ${record.numeroDocumento}`}
        cellsOf={({ id, record: { incident, ...detail } }) => (
          <>
            <td className="cell-state" title={incident.code}>
              {detail.tipoDocumento}
            </td>
            <td className="cell-name" title={incident.sourceId}>
              <b>{detail.numeroDocumento}</b>
              <small>{detail.referencia}</small>
            </td>
            <td>{detail.tercero}</td>
            <td className={styles.wide}>{detail.motivo}</td>
            <td className={styles.info}>
              <button
                className="icon-btn"
                type="button"
                aria-label={`Ver detalle de ${detail.numeroDocumento}`}
                title="Ver motivo y recomendación"
                onClick={() => setChosenId(id)}
              >
                <Info aria-hidden="true" />
              </button>
            </td>
            <td className="cell-actions">
              {capabilities.canReprocessOperations ? (
                <button
                  className="btn small"
                  type="button"
                  disabled={runningIncidentId !== '' || control.bulkRunning}
                  onClick={() => control.reprocessIncident(incident)}
                >
                  {runningIncidentId === id ? 'Reprocesando...' : 'Reprocesar'}
                </button>
              ) : null}
            </td>
          </>
        )}
      />
      {chosen ? (
        <Modal
          open
          title="Detalle de la incidencia"
          subtitle={`${chosen.tipoDocumento} · ${chosen.numeroDocumento}`}
          maxWidth="520px"
          mobileFullHeight={false}
          onClose={() => setChosenId('')}
        >
          <dl className={styles.incident}>
            {[
              ['Documento relacionado', chosen.referencia],
              ['Cliente o tercero', chosen.tercero],
              ['Motivo', chosen.motivo],
              ['Qué hacer', chosen.accionRecomendada],
            ].map(([term, text]) => (
              <div key={term}>
                <dt>{term}</dt>
                <dd>{text}</dd>
              </div>
            ))}
          </dl>
        </Modal>
      ) : null}
    </>
  );
}
