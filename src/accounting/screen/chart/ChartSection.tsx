/*
 * Chooses which chart to show and where its changes go: the draft in the configuration while the
 * company isn't active, the saved accounts afterwards.
 */
import { ChartOfAccountsTree } from '@/accounting/screen/chart/ChartOfAccountsTree';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import { LoadingRows } from '@/controls/LoadingRows';

/** The company's chart or, before the activation, the one that it will install. */
export function ChartSection() {
  const screen = useAccountingScreen();
  const { companyId, cuentas, configuration } = screen;
  const common = {
    companyId,
    puedeAdministrar: screen.capabilities.canManageCatalog && companyId !== '',
  };

  if (screen.status !== 'ACTIVA') {
    if (configuration.loadingDraftChart) return <LoadingRows />;
    return (
      <ChartOfAccountsTree
        {...common}
        cuentas={configuration.chartToInstall}
        onGuardarBorrador={configuration.changeDraftChart}
      />
    );
  }
  // An empty chart means loading only while the books aren't ready. Once they are, it is shown as
  // it stands.
  if (cuentas.length === 0 && !screen.booksReady)
    return screen.loadFailure ? null : <LoadingRows />;
  const showChange = () => {
    // A failure is told above the section.
    screen.reloadAccounts().catch(() => {});
    // Raised at once, without waiting for the reload, so it goes up even if the reload fails.
    screen.raiseChangeCounter();
  };
  return <ChartOfAccountsTree {...common} cuentas={cuentas} onCambio={showChange} />;
}
