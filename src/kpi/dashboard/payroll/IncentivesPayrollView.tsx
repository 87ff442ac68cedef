import { Save } from 'lucide-react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import type { SaveShared } from '@/controls/app/handlerTypes';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { Incentivo } from '@/core/records/incentivo';
import type { Pedido } from '@/core/records/orderRecord';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import type { Rol } from '@/core/records/rol';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { AdminUser } from '@/core/users/adminUsers';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { IncentivesSection } from '@/kpi/dashboard/payroll/incentives/IncentivesSection';
import { PayrollSection } from '@/kpi/dashboard/payroll/rules/PayrollSection';
import { useIncentivesPayroll } from '@/kpi/dashboard/payroll/useIncentivesPayroll';
import type { Oferta } from '@/offers/record/oferta';

/** Until pay rules and incentives are both read they are built-in or cached ones, from which nobody must be paid. */
export interface PayListsRead {
  isDone: boolean;
  hasFailed: boolean;
  retry(): void;
}

export interface IncentivesPayrollViewProps {
  adminUsers: readonly AdminUser[];
  remuneracionRules: readonly RemuneracionRule[];
  setRemuneracionRules: SaveShared<RemuneracionRule[]>;
  roles: readonly Rol[];
  achievements: readonly Incentivo[];
  setAchievements: SaveShared<Incentivo[]>;
  payListsRead: PayListsRead;
  ofertas: readonly Oferta[];
  allPedidos: readonly Pedido[];
  allVisitas: readonly VisitaCliente[];
  kpis: readonly SysKpiDefinition[];
  currentUser?: AdminUser;
}

/** Screen INCENTIVOS: pay rules, the month's pay and incentives. */
export function IncentivesPayrollView(props: IncentivesPayrollViewProps) {
  const { allPedidos: orders, allVisitas: visits, adminUsers: users, payListsRead } = props;
  const { has } = usePermissions();
  const isPhone = useIsMobile();
  const payroll = useIncentivesPayroll(props);
  // Without the users every collaborator would be an unknown one.
  const awaitsUsers = useIsAwaited('users');
  const isReady = payListsRead.isDone && !awaitsUsers;
  const { saving } = payroll;
  const saveText = saving ? 'Guardando...' : 'Guardar Cambios';
  const saveSign = saving ? '...' : <Save aria-hidden="true" />;

  return (
    <div className="layout-page">
      <ScreenHeader
        icon={<ViewIcon name="INCENTIVOS" size={20} />}
        color="#F59E0B"
        title="Incentivos & Nómina"
        subtitle="Gestión de incentivos y nómina"
      >
        {payroll.hasChanges && (
          <button
            className="btn primary"
            type="button"
            aria-label={saveText}
            disabled={saving}
            onClick={payroll.saveIncentivesAndPayroll}
          >
            {isPhone ? saveSign : saveText}
          </button>
        )}
      </ScreenHeader>
      {!isReady && !payListsRead.hasFailed && <LoadingRows />}
      {payListsRead.hasFailed && (
        <LoadFailure
          message="No se pudieron cargar la nómina y los incentivos. Revisa tu conexión."
          onRetry={payListsRead.retry}
        />
      )}
      {isReady && (
        <>
          {has('liquidaciones:ver') && <PayrollSection host={props} payroll={payroll} />}
          <IncentivesSection
            payroll={payroll}
            ofertas={props.ofertas}
            records={{ orders, visits, users }}
          />
        </>
      )}
    </div>
  );
}
