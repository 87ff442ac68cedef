import type { ClienteComentario } from '@/clients/log/clienteComentario';
import type { Cliente } from '@/clients/record/cliente';
import type { AdminUser } from '@/core/users/adminUsers';
import type { Usuario } from '@/core/users/userRecords';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { Incentivo } from '@/kpi/dashboard/payroll/incentivo';
import type { RemuneracionRule } from '@/kpi/dashboard/payroll/remuneracionRule';
import type { Pedido } from '@/orders/record/orderRecord';
import type { Producto } from '@/products/record/producto';
import type { VisitaCliente } from '@/routes/services/visitRecords';
import type { AjustesApp } from '@/settings/company/settingsRecord';
import type { ListaPrecios, MaestroItem, SavePriceLists } from '@/settings/lists/maestroItem';
import type { Numeracion } from '@/settings/numbering/numeracion';
import type { EstadoPedido } from '@/settings/order-states/estadoPedido';
import type { Rol } from '@/settings/roles/rol';
import type { SaveShared } from '@/shell/data/sharedData';

/** The shared configuration that the cards edit. */
export interface SettingsConfiguration {
  settings: AjustesApp;
  setSettings: SaveShared<AjustesApp>;
  numeraciones: Numeracion[];
  setNumeraciones: SaveShared<Numeracion[]>;
  pedidosStatuses: EstadoPedido[];
  setPedidosStatuses: SaveShared<EstadoPedido[]>;
  empaques: MaestroItem[];
  setEmpaques: SaveShared<MaestroItem[]>;
  categorias: MaestroItem[];
  setCategorias: SaveShared<MaestroItem[]>;
  presentaciones: MaestroItem[];
  setPresentaciones: SaveShared<MaestroItem[]>;
  /** Work zones. */
  rutas: MaestroItem[];
  setRutas: SaveShared<MaestroItem[]>;
  formasDePago: MaestroItem[];
  setFormasDePago: SaveShared<MaestroItem[]>;
  motivosNoVenta: MaestroItem[];
  setMotivosNoVenta: SaveShared<MaestroItem[]>;
  motivosVisita: MaestroItem[];
  setMotivosVisita: SaveShared<MaestroItem[]>;
  canales: MaestroItem[];
  setCanales: SaveShared<MaestroItem[]>;
  segmentos: MaestroItem[];
  setSegmentos: SaveShared<MaestroItem[]>;
  listasDePrecios: ListaPrecios[];
  setListasDePrecios: SavePriceLists;
}

/** What the indicator configuration shows. */
export interface SettingsIndicatorData {
  kpis: SysKpiDefinition[];
  setKpis: (kpis: SysKpiDefinition[]) => void;
  allPedidos: Pedido[];
  allVisitas: VisitaCliente[];
  allComentarios: ClienteComentario[];
  clientes: Cliente[];
  catalogo: Producto[];
  remuneracionRules: RemuneracionRule[];
  achievements: Incentivo[];
  historicalDataReady: boolean;
  adminUsers: AdminUser[];
}

export interface AjustesProps extends SettingsConfiguration, SettingsIndicatorData {
  currentUser: Usuario | null;
  roles: Rol[];
}
