import { createContext, useContext } from 'react';
import type {
  CrmActividad,
  CrmCotizacion,
  CrmOportunidad,
  OpportunityStage,
} from '@/core/records/crmRecords';
import type { Logro } from '@/core/records/logro';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { Oferta } from '@/offers/record/oferta';
import type { ScopeMode } from '@/supervision/crm/crmScope';
import type { CrmWriteContext } from '@/supervision/crm/crmWriteContext';
import type { ShownMove } from '@/supervision/crm/useStageMoves';

/** What the CRM screen shares with its tabs. */
export interface CrmScreen {
  /** Its clients are those whom the user may choose; its users are sorted by name. */
  write: CrmWriteContext;
  isMobile: boolean;
  /** The user sees only the records of the host's scope. */
  isRestricted: boolean;
  /** Null for everybody but a supervisor. */
  scopeMode: ScopeMode | null;
  /** As the host hands them over. */
  pedidos: Pedido[];
  catalogo: Producto[];
  /** These three hold what scope and mode let through. */
  opportunities: CrmOportunidad[];
  activities: CrmActividad[];
  quotes: CrmCotizacion[];
  /** Shows the opportunity in that stage at once. */
  showMove(id: string, etapa: OpportunityStage): ShownMove;
  ofertas: Oferta[];
  logros: Logro[];
  loading: { opportunities: boolean; activities: boolean; quotes: boolean; ofertas: boolean };
  /** Owner of new records: the actor for a supervisor, else empty texts. */
  defaultOwner: { id: string; nombre: string };
}

export const CrmScreenContext = createContext<CrmScreen | null>(null);

/** Only inside `CrmView`. */
export function useCrmScreen(): CrmScreen {
  const screen = useContext(CrmScreenContext);
  if (!screen) throw new Error('useCrmScreen is used outside CrmView.');
  return screen;
}
