/*
 * Types for what the settings hub receives from its caller: shared records paired with the
 * functions that save them, the data behind the indicator view, and the signed-in user with the
 * roles. AjustesView passes on to each editor the part it needs.
 */
import type { SaveShared } from '@/controls/app/handlerTypes';
import type { Cliente } from '@/core/records/cliente';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { EstadoPedido } from '@/core/records/estadoPedido';
import type { Incentivo } from '@/core/records/incentivo';
import type { ListaPrecios, MaestroItem, SavePriceLists } from '@/core/records/maestroItem';
import type { Numeracion } from '@/core/records/numeracion';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import type { Rol } from '@/core/records/rol';
import type { AjustesApp } from '@/core/records/settingsRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { AdminUser } from '@/core/users/adminUsers';
import type { Usuario } from '@/core/users/userRecords';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

/** The shared configuration that the cards edit. */
export interface SettingsConfiguration {
  settings: AjustesApp;
  /**
   * Takes the complete record, not the edited fields alone. The settings form awaits it and leaves
   * the view once it has ended.
   */
  setSettings: SaveShared<AjustesApp>;
  numeraciones: Numeracion[];
  setNumeraciones: SaveShared<Numeracion[]>;
  pedidosStatuses: EstadoPedido[];
  setPedidosStatuses: SaveShared<EstadoPedido[]>;
  /**
   * This list and the other master lists are read by name from LISTS in AjustesView, so a property
   * and its setter must be renamed there as well.
   */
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
  /**
   * Has its own type, unlike the other setters here, yet it reaches the same list editor as they
   * do.
   */
  setListasDePrecios: SavePriceLists;
}

/** What the indicator configuration shows. */
export interface SettingsIndicatorData {
  kpis: SysKpiDefinition[];
  /**
   * Returns void, so by its type a caller cannot wait for the write.
   */
  setKpis: (kpis: SysKpiDefinition[]) => void;
  allPedidos: Pedido[];
  allVisitas: VisitaCliente[];
  allComentarios: ClienteComentario[];
  clientes: Cliente[];
  catalogo: Producto[];
  remuneracionRules: RemuneracionRule[];
  achievements: Incentivo[];
  /**
   * Also used outside the indicators, by the role editor and the support desk.
   */
  adminUsers: AdminUser[];
}

export interface AjustesProps extends SettingsConfiguration, SettingsIndicatorData {
  /**
   * With null, the permission checks receive an undefined role id.
   */
  currentUser: Usuario | null;
  roles: Rol[];
}
