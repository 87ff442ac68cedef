/*
 * Draws the row of buttons for one order. `listActions` describes every possible action with its
 * title, icon, visibility and handler, and `OrderActions` renders the visible ones. General rights
 * and the permissions of the single order decide together: an action that isn't allowed is hidden,
 * while one that the order's present condition prevents stays visible but disabled, with the
 * reason as its title.
 */
import {
  ArrowRightLeft,
  createLucideIcon,
  Eye,
  FileDown,
  MessageSquare,
  Pencil,
  Printer,
} from 'lucide-react';
import type { ReactElement } from 'react';
import type { Pedido } from '@/core/records/orderRecord';
import type { OrderDocumentAction } from '@/orders/documents/useOrderDocuments';
import { getElectronicInvoiceBlockReason } from '@/orders/list/actions/electronicInvoiceRules';
import type { OrderRow } from '@/orders/list/orderRow';
import type { OrderRowPermissions } from '@/orders/list/orderRowPermissions';
import type { OrderListRights } from '@/orders/list/useOrderListRights';
import styles from './PedidosList.module.css';

/** What can be done with one order, and by whom. */
export interface OrderActionsContext {
  rights: OrderListRights;
  /**
   * Optional: without it, only `rights` decide.
   */
  permissionsOf?(order: Pedido): OrderRowPermissions;
  primaryDocAction: OrderDocumentAction;
  /** Beside the main document button, on desks only. */
  offersDownload: boolean;
  /**
   * Id of the order whose invoice is being prepared; it disables the button of that order alone.
   */
  preparingInvoiceOf: string | null;
  onView(orderId: string): void;
  onInvoice(order: Pedido): void;
  onChangeState(orderId: string): void;
  onComment(orderId: string): void;
  onEdit(order: Pedido): void;
  onDocument(order: Pedido, action: OrderDocumentAction): void;
}

interface Action {
  /**
   * Shown as the tooltip; also the accessible name when there is no `label`.
   */
  title: string;
  /** When the title says why it can't be done. */
  label?: string;
  icon: ReactElement;
  isShown: boolean;
  disabled?: boolean;
  className?: string;
  run(): void;
}

const ElectronicInvoice = createLucideIcon('electronic-invoice', [
  ['path', { key: 'page', d: 'M6 22a2 2 0 0 1-2-2V4a2 2 0 0 1 2-2h8l6 6v12a2 2 0 0 1-2 2z' }],
  ['path', { key: 'fold', d: 'M14 2v5a1 1 0 0 0 1 1h5' }],
  ['path', { key: 'bolt', d: 'm12.5 11-3 4h5l-3 4' }],
]);

/** Drawn once and for all: a page shows hundreds of them, again at every letter that is searched for. */
const ICONS = {
  view: <Eye aria-hidden="true" />,
  invoice: <ElectronicInvoice aria-hidden="true" />,
  state: <ArrowRightLeft aria-hidden="true" />,
  comment: <MessageSquare aria-hidden="true" />,
  edit: <Pencil aria-hidden="true" />,
  print: <Printer aria-hidden="true" />,
  download: <FileDown aria-hidden="true" />,
};

/**
 * Used as title and as label, so the button keeps its accessible name when the title turns into
 * the reason for a block.
 */
const CREATE_INVOICE = 'Abrir nueva factura electrónica en Alegra';

function listActions(row: OrderRow, context: OrderActionsContext): Action[] {
  const { order } = row;
  const { rights, primaryDocAction } = context;
  // Permissions only take away: the checks compare with `false`, so a missing entry allows the
  // action.
  const allowed = context.permissionsOf?.(order) ?? {};
  // An empty text means that nothing blocks the invoice. The rules are asked only when the button
  // will be shown.
  const blockReason = rights.invoice ? getElectronicInvoiceBlockReason(order) : '';
  return [
    {
      title: 'Ver pedido',
      icon: ICONS.view,
      isShown: true,
      run: () => context.onView(order.id),
    },
    {
      title: blockReason || CREATE_INVOICE,
      label: CREATE_INVOICE,
      icon: ICONS.invoice,
      isShown: rights.invoice,
      disabled: blockReason !== '' || context.preparingInvoiceOf === order.id,
      run: () => context.onInvoice(order),
    },
    {
      title: 'Cambiar estado',
      icon: ICONS.state,
      isShown: (rights.changeState || rights.annul) && allowed.canChangeStatus !== false,
      // Either right is enough to show the button, since annulling is reached through the change
      // of state as well.
      run: () => context.onChangeState(order.id),
    },
    {
      title: 'Comentarios',
      icon: ICONS.comment,
      isShown: rights.edit && allowed.canComment !== false,
      className: row.hasNote ? styles.noted : undefined,
      run: () => context.onComment(order.id),
    },
    {
      title: row.hasElectronicDocument ? 'El pedido ya tiene un documento electrónico' : 'Editar',
      icon: ICONS.edit,
      isShown: rights.edit && allowed.canEdit !== false,
      disabled: row.hasElectronicDocument,
      // An order with an electronic document keeps the button, disabled, so that its title can
      // explain why.
      run: () => context.onEdit(order),
    },
    {
      title: primaryDocAction === 'download' ? 'Descargar tirilla' : 'Imprimir',
      icon: ICONS[primaryDocAction],
      isShown: rights.print,
      // The same value picks the title, the icon and the action, so every possible main action
      // needs an entry in `ICONS`.
      run: () => context.onDocument(order, primaryDocAction),
    },
    {
      title: 'Descargar PDF',
      icon: ICONS.download,
      isShown: rights.print && context.offersDownload && primaryDocAction !== 'download',
      // Left out when the main button already downloads, or there would be two buttons for it.
      run: () => context.onDocument(order, 'download'),
    },
  ];
}

/**
 * Returns the buttons without a wrapper; the caller supplies the container. The label comes first
 * in the key so that the invoice button stays the same element when its title changes.
 */
export function OrderActions({ row, context }: { row: OrderRow; context: OrderActionsContext }) {
  return listActions(row, context)
    .filter(({ isShown }) => isShown)
    .map(({ title, label, icon, disabled, className, run }) => (
      <button
        key={label ?? title}
        className={`icon-btn ${className ?? ''}`}
        type="button"
        title={title}
        aria-label={label ?? title}
        disabled={disabled}
        onClick={run}
      >
        {icon}
      </button>
    ));
}
