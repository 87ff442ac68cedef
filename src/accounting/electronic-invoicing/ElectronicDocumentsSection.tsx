import { FileText } from 'lucide-react';
import { isAcceptedSupport } from '@/accounting/electronic-invoicing/electronicStates';
import { FiscalResolutionsPanel } from '@/accounting/electronic-invoicing/FiscalResolutionsPanel';
import { InvoicesTable } from '@/accounting/electronic-invoicing/InvoicesTable';
import { SupportDocumentList } from '@/accounting/electronic-invoicing/SupportDocumentList';
import {
  type ElectronicDocumentsSectionProps,
  useElectronicDocuments,
} from '@/accounting/electronic-invoicing/useElectronicDocuments';
import { AccessDenied } from '@/controls/AccessDenied';
import { EmptyState } from '@/controls/EmptyState';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { TabMenu } from '@/controls/TabMenu';
import styles from './ElectronicInvoicing.module.css';

const TABS = [
  { id: 'FACTURAS', label: 'Facturas electrónicas' },
  { id: 'SOPORTES', label: 'Documentos soporte' },
] as const;

const LIST_TEXTS = {
  FACTURAS: {
    title: 'Facturas electrónicas',
    loading: 'Cargando facturas electrónicas...',
    empty: 'No hay facturas electrónicas registradas.',
  },
  SOPORTES: {
    title: 'Documentos soporte emitidos',
    loading: 'Cargando documentos soporte...',
    empty: 'No hay documentos soporte emitidos.',
  },
};

/** The sales invoices and support documents at the provider, under the resolution that numbers them. */
export function ElectronicDocumentsSection(props: ElectronicDocumentsSectionProps) {
  const { companyId, puedeConfigurarResoluciones } = props;
  const documents = useElectronicDocuments(props);
  const { tab, message, facturas = [], documentosSoporte = [] } = documents;
  const showsInvoices = tab === 'FACTURAS';
  const maySee = showsInvoices ? props.puedeVerFacturas : props.puedeVerSoportes;
  const accepted = documentosSoporte.filter(isAcceptedSupport);
  const isEmpty = (showsInvoices ? facturas : accepted).length === 0;
  const failsInPlace = isEmpty && documents.hasListFailed;
  const texts = LIST_TEXTS[tab];

  const list = () => {
    if (failsInPlace) return <LoadFailure message={message} onRetry={documents.readAgain} />;
    if (isEmpty && documents.isListLoading) return <LoadingRows label={texts.loading} />;
    if (isEmpty)
      return (
        <EmptyState list={null} message={texts.empty} icon={<FileText aria-hidden="true" />} />
      );
    return showsInvoices ? (
      <InvoicesTable
        invoices={facturas}
        mayRefresh={props.puedeSincronizar}
        refreshingId={documents.refreshingId}
        onRefresh={documents.refreshInvoice}
      />
    ) : (
      <SupportDocumentList documents={accepted} />
    );
  };

  const resolution = documents.isLinkLoading ? (
    <div className="card">
      <LoadingRows rows={1} label="Cargando resolución electrónica..." />
    </div>
  ) : (
    <FiscalResolutionsPanel
      companyId={companyId}
      configuracion={documents.configuracion}
      puedeConfigurar={puedeConfigurarResoluciones}
      onConfiguracionActualizada={documents.keepLink}
      enfoque={showsInvoices ? 'FACTURA' : 'SOPORTE'}
      vistaCompacta
    />
  );

  return (
    <div className="layout-section">
      <TabMenu
        label="Tipos de documentos electrónicos"
        tabs={TABS}
        active={tab}
        onSelect={documents.openTab}
      />
      {maySee || puedeConfigurarResoluciones ? resolution : null}
      {maySee ? (
        <section className="card">
          <header className="card-header">
            <h3 className="card-title">{texts.title}</h3>
          </header>
          <div className="card-content card-content-table">{list()}</div>
        </section>
      ) : (
        <AccessDenied compact message="No tiene acceso a esta vista." />
      )}
      {message && !failsInPlace ? (
        <p className={`notice ${styles.message}`} role="alert">
          {message}
        </p>
      ) : null}
    </div>
  );
}
