import type { DashboardContext, ScreenPropsBuilders } from '@/admin/dashboard/dashboardContext';
import { orderOpener } from '@/admin/dashboard/orderActions';
import type { AdminOrderEditorProps } from '@/orders/admin-editor/AdminOrderEditor';
import type { ProcessFullBatch } from '@/orders/import/orderImportBatch';

const importOrders =
  ({ props }: DashboardContext): ProcessFullBatch =>
  async (lines, onProgress) => {
    // Comes with the import screen, not with the dashboard.
    const orderImport = await import('@/orders/import/orderImportBatch');
    await orderImport.processOrderImportBatch(lines, onProgress, {
      catalogo: props.catalogo,
      currentUser: props.currentUser,
      adminUsers: props.adminUsers,
      clientes: props.clientes,
      formasDePago: props.formasDePago,
    });
  };

const editorProps = (
  { props, navigation, zoneNames }: DashboardContext,
  screen: AdminOrderEditorProps['screen'],
): AdminOrderEditorProps => ({
  screen,
  editingPedidoId: props.editingPedidoId,
  editingPedidoClienteId: props.editingPedidoClienteId,
  setEditingPedidoClienteId: props.setEditingPedidoClienteId,
  editingPedidoCreadoPor: props.editingPedidoCreadoPor,
  setEditingPedidoCreadoPor: props.setEditingPedidoCreadoPor,
  ordenActual: props.ordenActual,
  setOrdenActual: props.setOrdenActual,
  visitaComentario: props.visitaComentario,
  setVisitaComentario: props.setVisitaComentario,
  isAdminOrdenLocked: props.isAdminOrdenLocked,
  setIsAdminOrdenLocked: props.setIsAdminOrdenLocked,
  nextFacturaNum: props.nextFacturaNum,
  orderSheet: props.orderSheet,
  changeOpenedOrder: props.changeOpenedOrder,
  handleAdminAddPedido: props.handleAdminAddPedido,
  handleAdminSaveNewPedido: props.handleAdminSaveNewPedido,
  handleAdminSavePedido: props.handleAdminSavePedido,
  allPedidos: props.allPedidos,
  clientes: props.clientes,
  catalogo: props.catalogo,
  ofertas: props.ofertas,
  listasDePrecios: props.listasDePrecios,
  empaques: props.empaques.map(({ nombre }) => nombre),
  formasDePago: props.formasDePago,
  segmentos: props.segmentos,
  canales: props.canales,
  zonas: zoneNames,
  adminUsers: props.adminUsers,
  currentUser: props.currentUser,
  appSettings: props.loadedAppSettings,
  handleSaveCliente: props.handleSaveCliente,
  onOpenMap: props.onOpenMap,
  onOpenClientKpi: navigation.onViewClientKPI,
  onBack: navigation.goBackAdminView,
});

export const orderProps: ScreenPropsBuilders<
  'PEDIDOS_LIST' | 'PEDIDOS_IMPORT' | 'ADMIN_PEDIDO_CREATE' | 'ADMIN_PEDIDO_EDIT' | 'CARGUE_DIARIO'
> = {
  PEDIDOS_LIST: ({ props, navigation }) => ({
    pedidos: props.allPedidos,
    onPedidoGuardado: props.onPedidoGuardado,
    onEdit: orderOpener(props, false),
    onView: orderOpener(props, true),
    onAdd: props.handleAdminAddPedido,
    onImport: () => void navigation.navigateAdminView('PEDIDOS_IMPORT'),
    appSettings: props.loadedAppSettings,
    formasDePago: props.formasDePago,
    clientes: props.clientes,
    catalogo: props.catalogo,
    estadosDePedido: props.pedidosStatuses.map(({ nombre }) => nombre),
    onUpdatePedidoStatus: props.onUpdatePedidoStatus,
    onDeletePedidos: props.onDeletePedidos,
    onViewClientKPI: navigation.onViewClientKPI,
    currentUser: props.currentUser,
    adminUsers: props.adminUsers,
  }),

  PEDIDOS_IMPORT: (dashboard) => ({
    onBack: dashboard.navigation.goBackAdminView,
    existingProducts: dashboard.props.catalogo,
    onProcessFullBatch: importOrders(dashboard),
  }),

  ADMIN_PEDIDO_CREATE: (dashboard) => editorProps(dashboard, 'ADMIN_PEDIDO_CREATE'),
  ADMIN_PEDIDO_EDIT: (dashboard) => editorProps(dashboard, 'ADMIN_PEDIDO_EDIT'),

  CARGUE_DIARIO: ({ props }) => ({
    allPedidos: props.allPedidos,
    catalogo: props.catalogo,
  }),
};
