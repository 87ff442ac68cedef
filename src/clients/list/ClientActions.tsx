/*
 * Gives the icon buttons for one client. `listActions` describes every possible action with its
 * icon, handler and a condition, and `ClientActions` drops those whose condition fails and renders
 * the rest in the same order. The conditions combine the user's rights with the kind of client,
 * its position and the callbacks the host supplied. No element surrounds the buttons, so the
 * caller provides the container.
 */
import {
  ChartNoAxesColumn,
  ClipboardX,
  type LucideIcon,
  MapPin,
  MapPinOff,
  MessageSquare,
  Pencil,
  ReceiptText,
  Wallet,
} from 'lucide-react';
import type { ClientListRights } from '@/clients/list/useClientListRights';
import type { MapMode } from '@/controls/app/handlerTypes';
import type { Cliente } from '@/core/records/cliente';
import styles from './ClientesList.module.css';

/** What can be done with one client, and by whom. */
export interface ClientActionsContext {
  rights: ClientListRights;
  onOpenMap(client: Cliente, mode: MapMode): void;
  onViewKpi(clientCode: string): void;
  /** Absent where expenses can't be shown. */
  onViewExpenses?(contact: Cliente): void;
  onViewNoSales(client: Cliente): void;
  /** Absent where nothing can be written into the log. */
  onViewLog?(client: Cliente): void;
  onViewInvoices(clientCode: string): void;
  onEdit(clientCode: string): void;
}

interface ClientActionsProps {
  client: Cliente;
  /** The detector is on and found no usable position. */
  isLost: boolean;
  context: ClientActionsContext;
  isPhone?: boolean;
}

interface Action {
  /**
   * Also the React key, so no two actions may share it.
   */
  title: string;
  /** On phones, where it differs. */
  shortTitle?: string;
  Icon: LucideIcon;
  /**
   * Worked out while the list is built; an action that isn't shown has no button at all, not a
   * disabled one.
   */
  isShown: boolean;
  className?: string;
  run(): void;
}

function listActions({ client, isLost, context }: ClientActionsProps): Action[] {
  const { rights, onViewExpenses, onViewLog } = context;
  // Suppliers can get the expenses button and other clients the KPI one; the two never appear
  // together.
  const isSupplier = client.tipo_contacto === 'BENEFICIARIO_PROVEEDOR';
  return [
    {
      title: 'Corregir Ubicación (Abrir Mapa)',
      Icon: MapPinOff,
      isShown: rights.edit && isLost,
      className: styles.lost,
      // Comes in addition to the view button further down and opens the map through the same
      // callback, but in edit mode.
      run: () => context.onOpenMap(client, 'edit'),
    },
    {
      title: 'Gastos asociados',
      Icon: Wallet,
      isShown: isSupplier && rights.expenses && onViewExpenses !== undefined,
      // `isShown` already requires the callback; `?.` is there because the types can't see that
      // link.
      run: () => onViewExpenses?.(client),
    },
    {
      title: 'Seguimiento KPI',
      shortTitle: 'KPI',
      Icon: ChartNoAxesColumn,
      isShown: !isSupplier && rights.kpi,
      run: () => context.onViewKpi(client.codigo),
    },
    {
      title: 'Historial No Ventas',
      Icon: ClipboardX,
      isShown: rights.noSales,
      run: () => context.onViewNoSales(client),
    },
    {
      title: 'Comentarios / Bitácora',
      shortTitle: 'Comentarios',
      Icon: MessageSquare,
      isShown: rights.comment && onViewLog !== undefined,
      run: () => onViewLog?.(client),
    },
    {
      title: 'Facturas',
      Icon: ReceiptText,
      isShown: rights.invoices,
      run: () => context.onViewInvoices(client.codigo),
    },
    {
      title: 'Ubicación (Ver Mapa)',
      shortTitle: 'GPS',
      Icon: MapPin,
      isShown: rights.viewDetail,
      run: () => context.onOpenMap(client, 'view'),
    },
    {
      title: 'Editar Cliente',
      shortTitle: 'Editar',
      Icon: Pencil,
      isShown: rights.edit,
      run: () => context.onEdit(client.codigo),
    },
  ];
}

export function ClientActions(props: ClientActionsProps) {
  return listActions(props)
    .filter(({ isShown }) => isShown)
    .map(({ title, shortTitle = title, Icon, className = '', run }) => {
      // The phone name replaces the tooltip and the accessible name alike; an action without
      // `shortTitle` uses its `title`, "Facturas" for one.
      const name = props.isPhone ? shortTitle : title;
      return (
        <button
          key={title}
          className={`icon-btn ${className}`}
          type="button"
          title={name}
          aria-label={name}
          onClick={run}
        >
          <Icon aria-hidden="true" />
        </button>
      );
    });
}
