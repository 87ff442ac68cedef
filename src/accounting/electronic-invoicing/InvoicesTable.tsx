import { RefreshCw } from 'lucide-react';
import type { FacturaVentaElectronica } from '@/accounting/electronic-invoicing/alegraRecords';
import { invoiceBadge, isRefreshable } from '@/accounting/electronic-invoicing/electronicStates';
import { StatePill } from '@/accounting/electronic-invoicing/StatePill';
import { Pager } from '@/controls/Pager';
import { usePages } from '@/controls/usePages';
import { formatCount } from '@/core/formatting/numberFormats';
import styles from './ElectronicInvoicing.module.css';

interface InvoicesTableProps {
  invoices: FacturaVentaElectronica[];
  mayRefresh: boolean;
  /** "" for none. */
  refreshingId: string;
  onRefresh(id: string): void;
}

export function InvoicesTable({
  invoices,
  mayRefresh,
  refreshingId,
  onRefresh,
}: InvoicesTableProps) {
  const pages = usePages(invoices, 50);
  return (
    <>
      <div className="table-container">
        <table className={`inv-table ${styles.invoices}`} aria-label="Facturas electrónicas">
          <thead>
            <tr>
              <th>Cliente</th>
              <th>Negocio</th>
              <th>Facturación</th>
              <th className="num">Valor</th>
              <th className="num">IVA</th>
              <th>Estado</th>
              <th className="num">Acción</th>
            </tr>
          </thead>
          <tbody>
            {pages.rows.map((invoice) => {
              const business = invoice.clienteNegocioNombre || invoice.clienteNombre || 'Cliente';
              const contact = invoice.clienteContactoNombre || invoice.clienteNombre || business;
              const isRefreshing = invoice.id === refreshingId;
              return (
                <tr key={invoice.id}>
                  <td title={contact}>
                    <div className={styles.lines}>
                      <b className="cut">{contact}</b>
                      <small>{invoice.clienteNit || 'Sin identificación'}</small>
                    </div>
                  </td>
                  <td className="cut" title={business}>
                    {business}
                  </td>
                  <td>
                    <div className={styles.lines}>
                      <span>{invoice.numeroElectronico || 'Sin número fiscal'}</span>
                      <small>{`Remisión ${invoice.remisionNumero || 'sin número'}`}</small>
                    </div>
                  </td>
                  <td className="num">
                    <b>{`$ ${formatCount(invoice.total ?? 0)}`}</b>
                  </td>
                  <td className="num">{`$ ${formatCount(invoice.ivaTotal ?? 0)}`}</td>
                  <td>
                    <StatePill {...invoiceBadge(invoice)} />
                  </td>
                  <td className="num">
                    {mayRefresh && isRefreshable(invoice) ? (
                      <button
                        className="btn small"
                        type="button"
                        disabled={refreshingId !== ''}
                        onClick={() => onRefresh(invoice.id)}
                      >
                        <RefreshCw
                          className={isRefreshing ? 'spin' : undefined}
                          aria-hidden="true"
                        />
                        {isRefreshing ? 'Actualizando' : 'Actualizar'}
                      </button>
                    ) : null}
                  </td>
                </tr>
              );
            })}
          </tbody>
        </table>
      </div>
      {pages.pages > 1 ? <Pager {...pages} /> : null}
    </>
  );
}
