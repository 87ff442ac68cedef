/*
 * Builds the props of the screens about clients. The list and the stored forms take clients with
 * the channel worked out from their orders; the other screens take them as the App holds them. The
 * forms share one base, to which each adds its mode and its client. Operations that need a
 * permission are passed as undefined when the role lacks it, and two of the screens return null
 * without a client, which makes the router show a card.
 */
import type { DashboardContext, ScreenPropsBuilders } from '@/admin/dashboard/dashboardContext';
import { orderOpener } from '@/admin/dashboard/orderActions';
import { tellUnreadExpenses } from '@/admin/dashboard/useProviderContext';
import type { ClientEditorFormProps } from '@/clients/editor/ClientEditorForm';
import { EXPENSE_VIEW_PERMISSIONS } from '@/core/permissions/permissionPolicy';
import type { Cliente } from '@/core/records/cliente';

/**
 * Makes codes comparable: " c-001 " gives "C-001", the number 7 gives "7", and null or undefined
 * gives "".
 */
const toKey = (value: unknown) =>
  String(value ?? '')
    .trim()
    .toUpperCase();

/** The selected client with the channel worked out from its orders. */
function classifiedSelection({ props, classifiedClients }: DashboardContext): Cliente | undefined {
  const { selected } = props;
  if (!selected) return undefined;
  // Empty keys are dropped; otherwise a client without an id would match the first one in the list
  // whose id or code is empty too.
  const keys = [selected.id, selected.codigo].map(toKey).filter(Boolean);
  // Id and code are compared crosswise, so a record whose id holds the other's code is still
  // found. Without a match the client is returned as selected, without the derived channel.
  return (
    classifiedClients.find(
      ({ id, codigo }) => keys.includes(toKey(id)) || keys.includes(toKey(codigo)),
    ) ?? selected
  );
}

/** What every form of a client offers, and where it leads. */
function formProps({
  props,
  classifiedClients,
  zoneNames,
}: DashboardContext): ClientEditorFormProps {
  return {
    isAdminView: true,
    clientes: classifiedClients,
    // The form stays open until it is closed itself.
    onSave: (client) => props.handleSaveCliente(client, false, true),
    // Clears the selection as well as leaving, so the list opens with no client selected.
    onClose() {
      props.setSelectedClientId('');
      props.setAdminView('CLIENTES_LIST');
    },
    formasDePago: props.formasDePago,
    segmentos: props.segmentos,
    canales: props.canales,
    listasDePrecios: props.listasDePrecios,
    zonas: zoneNames,
    vendedores: props.adminUsers.map(({ id, username }) => ({ id, nombre: username })),
  };
}

/**
 * A supplier or beneficiary gets the short form; any other client, and also one that isn't found,
 * gets the full one. The code is passed apart from the client, so the form has it even when the
 * client is undefined.
 */
function storedClientProps(dashboard: DashboardContext, isEditing: boolean): ClientEditorFormProps {
  const cliente = classifiedSelection(dashboard);
  return {
    ...formProps(dashboard),
    isEditing,
    isViewing: true,
    formMode: cliente?.tipo_contacto === 'BENEFICIARIO_PROVEEDOR' ? 'CONTACT' : 'FULL',
    cliente,
    clientId: dashboard.props.selectedClientId,
  };
}

/** A comment is deleted by whoever may edit clients; without the operation there is no button. */
const deleteComment = ({ props, permissions }: DashboardContext) =>
  permissions.userHasAny('clientes:editar') ? props.onDeleteComentario : undefined;

export const clientProps: ScreenPropsBuilders<
  | 'CLIENTES_LIST'
  | 'CLIENTES_CREATE'
  | 'CLIENTES_EDIT'
  | 'CLIENTES_VIEW'
  | 'CLIENTES_VIEW_ONLY'
  | 'CLIENTES_IMPORT'
  | 'CLIENTE_FACTURAS'
  | 'CLIENTE_COMENTARIOS'
  | 'CLIENTE_KARDEX'
  | 'INTELIGENCIA_CLIENTES'
> = {
  // The expenses of a supplier are offered just to roles with a permission to see expenses.
  // Reading them can fail; the failure is caught here and told to the user, since the list doesn't
  // wait for the result.
  CLIENTES_LIST(dashboard) {
    const { props, permissions, navigation, provider, newContact } = dashboard;
    return {
      clientes: dashboard.classifiedClients,
      vendedores: props.adminUsers,
      listasDePrecios: props.listasDePrecios,
      selectedClientId: props.selectedClientId,
      // The list may clear its selection with no value at all, while the App's word for none is
      // "".
      setSelectedClientId: (clientCode) => props.setSelectedClientId(clientCode ?? ''),
      onEdit: props.handleAdminEditClient,
      onViewClient: props.onViewClient,
      onAddClient: newContact.ask,
      onImportClients: () => void navigation.navigateAdminView('CLIENTES_IMPORT'),
      onViewInvoices: props.handleAdminViewInvoices,
      onViewNewWindow: navigation.onViewClientKPI,
      onViewProviderExpenses: permissions.userHasAny(EXPENSE_VIEW_PERMISSIONS)
        ? (contact) => void provider.onViewProviderExpenses(contact).catch(tellUnreadExpenses)
        : undefined,
      onDeleteClient: props.onDeleteClient,
      onOpenMap: props.onOpenMap,
      onViewLocation: props.onViewLocation,
      allVisitas: props.allVisitas,
      onAddComentario: props.onAddComentario,
      onDeleteComentario: deleteComment(dashboard),
      allComentarios: props.allComentarios,
      currentUser: props.currentUser,
      adminUsers: props.adminUsers,
      allPedidos: props.allPedidos,
    };
  },

  // No client is passed, since none exists yet. The mode follows the answer given in the chooser:
  // PROVIDER gives CONTACT, and anything else, including no answer, gives FULL.
  CLIENTES_CREATE: (dashboard) => ({
    ...formProps(dashboard),
    isEditing: true,
    formMode: dashboard.newContact.kind === 'PROVIDER' ? 'CONTACT' : 'FULL',
  }),
  CLIENTES_EDIT: (dashboard) => storedClientProps(dashboard, true),
  // Viewing differs from editing in isEditing alone, and both viewing screens get the same props.
  CLIENTES_VIEW: (dashboard) => storedClientProps(dashboard, false),
  CLIENTES_VIEW_ONLY: (dashboard) => storedClientProps(dashboard, false),

  CLIENTES_IMPORT: ({ props, navigation }) => ({
    formasDePago: props.formasDePago,
    listasDePrecios: props.listasDePrecios,
    onBack: navigation.goBackAdminView,
  }),

  // Never null: the screen is drawn even when the client is undefined. The two openers differ in
  // the lock, which is set before the order is opened, so a viewed order is locked and an edited
  // one isn't.
  CLIENTE_FACTURAS: ({ props, permissions }) => ({
    cliente: props.selected,
    allPedidos: props.allPedidos,
    adminUsers: props.adminUsers,
    onEditPedido: orderOpener(props, false),
    onViewPedido: orderOpener(props, true),
    onDeletePedido: permissions.userHasAny('pedidos:eliminar') ? props.onDeletePedido : undefined,
  }),

  CLIENTE_COMENTARIOS(dashboard) {
    const { props, navigation } = dashboard;
    if (!props.selected) return null;
    // The business name goes first; an empty one falls through to the personal name, which `??`
    // would not do.
    const { codigo, nombre_negocio, nombre } = props.selected;
    return {
      clientCodigo: codigo,
      clientNombre: nombre_negocio || nombre,
      onAddComentario: props.onAddComentario,
      onDeleteComentario: deleteComment(dashboard),
      allComentarios: props.allComentarios,
      currentUser: props.currentUser,
      adminUsers: props.adminUsers,
      allPedidos: props.allPedidos,
      onBack: navigation.goBackAdminView,
    };
  },

  // Asks for the code, not for the client itself, so a code that isn't in the list still draws the
  // screen.
  CLIENTE_KARDEX: ({ props }) =>
    props.selectedClientId
      ? {
          clientes: props.clientes,
          allPedidos: props.allPedidos,
          catalogo: props.catalogo,
          onViewClienteFacturas: props.handleAdminViewInvoices,
          initialClientId: props.selectedClientId,
        }
      : null,

  INTELIGENCIA_CLIENTES: ({ props }) => ({
    clientes: props.clientes,
    allPedidos: props.allPedidos,
    catalogo: props.catalogo,
  }),
};
