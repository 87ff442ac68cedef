/*
 * Sums up the team and the supervisor's own records. Users, clients and records load separately,
 * so each figure has its own waiting flag and appears as soon as its source has come. Team sizes
 * derive from the users' roles, and the latest intervention from the sorted list in records.
 */
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { useWorkingDate } from '@/controls/useWorkingDate';
import type { AdminUser } from '@/core/users/adminUsers';
import { Counters } from '../controls/Counters';
import { SupervisorViewHeader } from '../controls/SupervisorViewHeader';
import { commercialTeamOf, sellersOf } from '../fieldForce';
import { interventionTypeLabel } from '../interventionTypes';
import { formatSupervisorDate } from '../supervisorDates';
import type { OwnRecords } from './useOwnRecords';

export interface TeamOverviewProps {
  supervisorName: string;
  users: AdminUser[];
  clientCount: number;
  records: OwnRecords;
}

export function TeamOverview({ supervisorName, users, clientCount, records }: TeamOverviewProps) {
  const { audits, interventions, isAwaited } = records;
  const awaitsUsers = useIsAwaited('users');
  const awaitsClients = useIsAwaited('clients');
  const team = commercialTeamOf(users).length;
  // Sellers are part of the commercial team, so team - sellers below leaves the merchandisers: 12
  // in the team with 9 sellers gives 3. Someone who passed both role checks would count as a
  // seller.
  const sellers = sellersOf(users).length;
  const today = useWorkingDate();
  // The list comes newest first, so its first entry is the fallback. Looking for today's first
  // keeps a record dated after the working date from taking its place. With no records latest is
  // undefined, and the texts below then tell waiting from empty.
  const latest = interventions.find(({ fecha }) => fecha === today) ?? interventions[0];
  return (
    <>
      <SupervisorViewHeader
        look="STATUS"
        title="Estado Actual"
        subtitle="Vista general del equipo."
      />
      <Counters
        columns={2}
        counts={{
          'Equipo comercial': awaitsUsers ? null : team,
          Clientes: awaitsClients ? null : clientCount,
          'Auditorías realizadas': isAwaited ? null : audits.length,
          'Intervenciones registradas': isAwaited ? null : interventions.length,
        }}
      />
      <div className="card card-content layout-stack-sm">
        <dl className="facts">
          <div>
            <dt>Supervisor</dt>
            <dd>{supervisorName}</dd>
          </div>
          <div>
            <dt>Última intervención</dt>
            <dd>
              {latest ? formatSupervisorDate(latest.fecha) : isAwaited ? '…' : 'Sin registro aún'}
            </dd>
          </div>
        </dl>
        <small className="muted">
          {latest
            ? [interventionTypeLabel(latest.supervisionTipoIntervencion), latest.estadoAnimo]
                .filter(Boolean)
                .join(' · ')
            : !isAwaited && 'Aún no hay intervenciones guardadas.'}
        </small>
      </div>
      <dl className="card card-content facts">
        <div>
          <dt>Vendedores</dt>
          <dd>{awaitsUsers ? '…' : sellers}</dd>
        </div>
        <div>
          <dt>Mercaderistas / apoyo</dt>
          <dd>{awaitsUsers ? '…' : team - sellers}</dd>
        </div>
      </dl>
    </>
  );
}
