import { useState } from 'react';
import { ActivationForm } from '@/accounting/screen/configuration/ActivationForm';
import { PaymentAccountCard } from '@/accounting/screen/configuration/PaymentAccountCard';
import shared from '@/accounting/screen/shell/accounting.module.css';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import { NoAccess } from '@/accounting/screen/shell/NoAccess';
import { LoadingRows } from '@/controls/LoadingRows';

function Activation() {
  const { loadingStatus, capabilities } = useAccountingScreen();
  // Each digit of the NIT reads the status again; the form must not go from under the fingers.
  const [wasRead, setWasRead] = useState(false);
  if (!loadingStatus && !wasRead) setWasRead(true);
  if (!wasRead) return <LoadingRows />;
  return capabilities.canConfigureCompany ? <ActivationForm /> : <NoAccess />;
}

/** Only inside the accounting screen. */
export function ConfigurationSection() {
  const { status, screenMessage } = useAccountingScreen();
  return (
    <div className="layout-stack-md">
      {status !== 'ACTIVA' && <Activation />}
      <p className={shared.message} role="status">
        {screenMessage}
      </p>
      {status === 'ACTIVA' && <PaymentAccountCard />}
    </div>
  );
}
