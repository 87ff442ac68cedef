/*
 * Picks what shows for the open section of the accounting screen. It reads the shared screen state
 * and goes through early returns whose order matters: first the two sections that don't wait for
 * the books, then loading and failure, then the chart of accounts, then a notice for a company
 * whose books aren't active. Only past all of these do the remaining sections get the loaded
 * lists.
 */
import { ElectronicDocumentsSection } from '@/accounting/electronic-invoicing/ElectronicDocumentsSection';
import { AuxiliaryLedgersSection } from '@/accounting/screen/auxiliaries/AuxiliaryLedgersSection';
import { ChartSection } from '@/accounting/screen/chart/ChartSection';
import { ConfigurationSection } from '@/accounting/screen/configuration/ConfigurationSection';
import { AccountingControlSection } from '@/accounting/screen/control/AccountingControlSection';
import { AccountingSummarySection } from '@/accounting/screen/shell/AccountingSummarySection';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import { PendingSectionCard } from '@/accounting/screen/shell/PendingSectionCard';
import { FinancialStatementsSection } from '@/accounting/screen/statements/FinancialStatementsSection';
import { VouchersSection } from '@/accounting/screen/vouchers/VouchersSection';
import { LoadingRows } from '@/controls/LoadingRows';
import type { AccountingSection } from '@/core/permissions/accountingCapabilities';

/** What the sections that need active books say before the activation. */
const PENDING_TEXTS = {
  RESUMEN: {
    title: 'La contabilidad aún no está inicializada',
    text: 'Define la fecha inicial para ver aquí saldos y pendientes.',
  },
  ESTADOS: {
    title: 'Aún no existen periodos contables',
    text: 'Al inicializar la empresa se crearán los periodos y estos informes comenzarán a mostrar activos, pasivos, patrimonio, resultados y libros.',
  },
  AUXILIARES: {
    title: 'Los auxiliares todavía no tienen cuentas',
    text: 'La inicialización instala las cuentas de caja, bancos, clientes, proveedores, inventarios e IVA.',
  },
  MOVIMIENTOS: {
    title: 'Todavía no se pueden crear comprobantes',
    text: 'Primero define la fecha inicial. Después podrás registrar capital, activos, obligaciones y ajustes manuales desde esta sección.',
  },
  CONTROL: {
    title: 'El control contable se habilita después de inicializar',
    text: 'Aquí revisarás periodos, operaciones pendientes e incidencias antes de contabilizar.',
  },
};

export function SectionContent({ section }: { section: AccountingSection }) {
  const screen = useAccountingScreen();
  const { props, status, loadFailure, comprobantes, cuentas, periodos } = screen;

  // Returns ahead of every check on the books, so electronic documents show even while the ledger
  // lists load or after they failed.
  if (section === 'ELECTRONICA') {
    const { companyId, capabilities } = screen;
    return (
      <ElectronicDocumentsSection
        companyId={companyId}
        puedeVerFacturas={capabilities.canViewElectronicInvoices}
        puedeVerSoportes={capabilities.canViewElectronicSupports}
        puedeSincronizar={capabilities.canSyncElectronicInvoices}
        puedeConfigurarResoluciones={capabilities.canConfigureElectronicResolutions}
      />
    );
  }
  // Must also come before the checks: the notice for inactive books sends the user here to set
  // them up.
  if (section === 'CONFIGURACION') return <ConfigurationSection />;

  // Figures from half the books would be wrong ones. A failure is told above the section.
  if (screen.loadingStatus || (!screen.booksReady && section !== 'CATALOGO')) {
    // Once a failure is told, loading rows would announce data that isn't on its way. CATALOGO
    // gets here only while the status loads, since it is exempt from waiting for `booksReady`.
    return loadFailure ? null : <LoadingRows />;
  }
  // The status couldn't be read, so neither the chart nor the notice of inactive books would have
  // any ground.
  if (status === 'DESCONOCIDA' && loadFailure) return null;
  if (section === 'CATALOGO') return <ChartSection />;
  // An inactive company doesn't get stuck in the loading rows above, because its lists are asked
  // for with the id "" and then count as ready. The three sections without an entry in
  // PENDING_TEXTS have returned by now, which is why the lookup finds a text for whatever is left.
  if (status !== 'ACTIVA') return <PendingSectionCard {...PENDING_TEXTS[section]} />;

  const books = { comprobantes, cuentas, periodos };
  switch (section) {
    case 'RESUMEN':
      return <AccountingSummarySection {...books} incidenciasAbiertas={screen.openIncidentCount} />;
    case 'ESTADOS':
      return <FinancialStatementsSection {...books} />;
    case 'MOVIMIENTOS':
      return <VouchersSection />;
    case 'AUXILIARES':
      return (
        <AuxiliaryLedgersSection
          {...books}
          contactos={props.contactsSource}
          pedidos={props.pedidos}
          facturasCompra={props.facturasCompra}
          gastos={screen.control.expenses}
        />
      );
    case 'CONTROL':
      return <AccountingControlSection />;
  }
}
