import { lazy, type ReactNode, Suspense, useState } from 'react';
import { LoadingRows } from '@/controls/LoadingRows';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { firstFilledText } from '@/core/text/trimmedText';
import type { AdminUser } from '@/core/users/adminUsers';
import type { Sesion } from '@/core/users/sessionRecord';
import { findUserByIdentifier, getUserDisplayName } from '@/core/users/userNames';
import type { Oferta } from '@/offers/record/oferta';
import { SupervisorAuditForm } from './audit/SupervisorAuditForm';
import { OffersOverview } from './home/OffersOverview';
import { RecentActivityView } from './home/RecentActivityView';
import { SupervisorBoard } from './home/SupervisorBoard';
import { SupervisorBottomNav } from './home/SupervisorBottomNav';
import styles from './home/SupervisorHome.module.css';
import { SUPERVISOR_VIEWS, type SupervisorView } from './home/supervisorViews';
import { TeamOverview } from './home/TeamOverview';
import { useOwnRecords } from './home/useOwnRecords';
import { SupervisorInterventionForm } from './intervention/SupervisorInterventionForm';

export interface SupervisorHomeProps {
  session: Sesion;
  clientes: Cliente[];
  catalogo: Producto[];
  ofertas: Oferta[];
  allPedidos: Pedido[];
  /** Every user that the shell has loaded. */
  vendedores: AdminUser[];
}

const CrmView = lazy(async () => ({
  default: (await import('@/supervision/crm/CrmView')).CrmView,
}));

export function SupervisorHome({
  session,
  clientes,
  catalogo,
  ofertas,
  allPedidos,
  vendedores,
}: SupervisorHomeProps) {
  const supervisorId = session.user;
  const ownUser = findUserByIdentifier(vendedores, supervisorId);
  const supervisorName = getUserDisplayName(ownUser, supervisorId);
  const records = useOwnRecords(supervisorId);
  const [opened, setOpened] = useState<{ view: SupervisorView }>({ view: 'INICIO' });
  const { view } = opened;

  const open = (next: SupervisorView) => {
    if (next !== view) setOpened({ view: next });
    window.scrollTo(0, 0);
  };
  // A save that waited for the connection must not close a form that was opened since.
  const onSaved = () => setOpened((now) => (now === opened ? { view: 'INICIO' } : now));
  const form = { supervisorId, clientes, vendedores, onSaved };

  const views: Record<SupervisorView, ReactNode> = {
    INICIO: <SupervisorBoard onOpen={open} />,
    INTERVENCION: (
      <SupervisorInterventionForm
        {...form}
        supervisorName={supervisorName}
        gestionesPropias={records.isAwaited ? null : records.interventions}
      />
    ),
    AUDITORIA_PDV: <SupervisorAuditForm {...form} auditType="PDV" />,
    COACHING: <SupervisorAuditForm {...form} auditType="COACHING" />,
    CRM: (
      <CrmView
        embedded
        clientes={clientes}
        pedidos={allPedidos}
        ofertas={ofertas}
        catalogo={catalogo}
        currentActorId={firstFilledText(ownUser?.id, supervisorId)}
        currentActorName={supervisorName}
        currentActorRole={firstFilledText(ownUser?.roleId, session.role)}
      />
    ),
    OFERTAS: <OffersOverview ofertas={ofertas} />,
    ESTADO_ACTUAL: (
      <TeamOverview
        supervisorName={supervisorName}
        users={vendedores}
        clientCount={clientes.length}
        records={records}
      />
    ),
    ACTIVIDAD_RECIENTE: <RecentActivityView records={records} />,
  };

  return (
    <div className={`view-container layout-page ${styles.home}`} data-view={view}>
      <SectionErrorBoundary key={view} name={SUPERVISOR_VIEWS[view]}>
        <Suspense fallback={<LoadingRows />}>{views[view]}</Suspense>
      </SectionErrorBoundary>
      <SupervisorBottomNav current={view} onNavigate={open} />
    </div>
  );
}
