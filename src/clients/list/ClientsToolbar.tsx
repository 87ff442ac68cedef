import {
  Download,
  Eye,
  type LucideIcon,
  MapPinOff,
  Tags,
  Trash2,
  Upload,
  UserMinus,
  UserPlus,
} from 'lucide-react';
import type { ClientListRights } from '@/clients/list/useClientListRights';
import styles from './ClientesList.module.css';

export interface ClientsToolbarProps {
  search: string;
  onSearch(search: string): void;
  isPhone: boolean;
  rights: ClientListRights;
  /** Number of ticked clients. */
  selected: number;
  isDeleting: boolean;
  detectsLost: boolean;
  /** A single client is chosen. */
  hasTarget: boolean;
  onChangePriceList(): void;
  onDeleteSelected(): void;
  onDetectLost(): void;
  onExport(): void;
  onImport(): void;
  onAdd(): void;
  onViewTarget(): void;
  onDeleteTarget(): void;
}

interface Tool {
  title: string;
  Icon: LucideIcon;
  isShown: boolean;
  disabled?: boolean;
  /** Only for tools that are on or off. */
  isOn?: boolean;
  className?: string;
  /** Clients that it changes. */
  count?: number;
  run(): void;
}

function listTools(props: ClientsToolbarProps): Tool[] {
  const { rights, selected, detectsLost, hasTarget } = props;
  return [
    {
      title: `Actualizar Lista de Precios a ${selected} seleccionados`,
      Icon: Tags,
      isShown: rights.edit && selected > 0,
      count: selected,
      run: props.onChangePriceList,
    },
    {
      title: `Eliminar ${selected} seleccionados`,
      Icon: Trash2,
      isShown: rights.delete && selected > 0,
      count: selected,
      disabled: props.isDeleting,
      className: styles.danger,
      run: props.onDeleteSelected,
    },
    {
      title: detectsLost ? 'Ocultar Alertas de Ubicación' : 'Detectar Clientes sin GPS',
      Icon: MapPinOff,
      isShown: rights.viewDetail,
      isOn: detectsLost,
      run: props.onDetectLost,
    },
    {
      title: selected > 0 ? `Exportar ${selected} seleccionados` : 'Exportar todos filtrados',
      Icon: Download,
      isShown: rights.export,
      run: props.onExport,
    },
    {
      title: 'Cargar Clientes',
      Icon: Upload,
      isShown: rights.import,
      run: props.onImport,
    },
    {
      title: 'Agregar Cliente',
      Icon: UserPlus,
      isShown: rights.create,
      className: 'primary',
      run: props.onAdd,
    },
    {
      title: hasTarget ? 'Ver Cliente' : 'Selecciona un cliente para ver',
      Icon: Eye,
      isShown: rights.viewDetail,
      disabled: !hasTarget,
      run: props.onViewTarget,
    },
    {
      title: 'Eliminar Cliente Seleccionado',
      Icon: UserMinus,
      isShown: rights.delete,
      disabled: !hasTarget,
      run: props.onDeleteTarget,
    },
  ];
}

/** On phones only the search. */
export function ClientsToolbar(props: ClientsToolbarProps) {
  return (
    <div className={`search-bar ${styles.toolbar}`}>
      <input
        placeholder="Buscar"
        aria-label="Buscar"
        value={props.search}
        onChange={({ target }) => props.onSearch(target.value)}
      />
      {props.isPhone
        ? null
        : listTools(props)
            .filter(({ isShown }) => isShown)
            .map(({ title, Icon, disabled, isOn, className = '', count, run }) => (
              <button
                key={Icon.displayName}
                className={`btn small ${className}`}
                type="button"
                title={title}
                aria-label={title}
                aria-pressed={isOn}
                disabled={disabled}
                onClick={run}
              >
                <Icon aria-hidden="true" />
                {count}
              </button>
            ))}
    </div>
  );
}
