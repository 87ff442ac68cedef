/*
 * Holds the fixed list of icons, with Spanish tooltips, from which IconAndColorField draws its
 * picker. The order of the array is the order of the buttons. A chosen entry is reported by its
 * name alone, so changing a label alters only the tooltip. Taking an entry out leaves a form that
 * holds its name with no button pressed.
 */
import type { CrmIconName } from '@/supervision/crm/crmIcons';

export interface CrmIconChoice {
  /**
   * Must occur once in the list: the picker uses it as the React key and compares it with the
   * form's value to mark the pressed button. The type rejects a name that isn't one of the known
   * icons.
   */
  name: CrmIconName;
  /** Tooltip of the picker. */
  label: string;
}

/** The icons that the opportunity and activity forms offer, in their order. */
export const CRM_ICON_CHOICES: readonly CrmIconChoice[] = [
  { name: 'phone', label: 'Teléfono' },
  { name: 'mail', label: 'Correo' },
  { name: 'calendar', label: 'Calendario' },
  { name: 'chat', label: 'Chat' },
  { name: 'messageSquare', label: 'Mensaje' },
  { name: 'send', label: 'Enviar' },
  { name: 'users', label: 'Personas' },
  { name: 'clipboard', label: 'Nota' },
  { name: 'fileText', label: 'Documento' },
  { name: 'activity', label: 'Actividad' },
  { name: 'target', label: 'Objetivo' },
  { name: 'rocket', label: 'Lanzamiento' },
  { name: 'trendingUp', label: 'Crecimiento' },
  { name: 'barChart', label: 'Estadística' },
  { name: 'dollarSign', label: 'Dinero' },
  { name: 'checkCircle', label: 'Completado' },
  { name: 'xCircle', label: 'Cancelado' },
  { name: 'edit', label: 'Edición' },
  { name: 'eye', label: 'Ver' },
  { name: 'plus', label: 'Agregar' },
  { name: 'bell', label: 'Alerta' },
  { name: 'briefcase', label: 'Negocio' },
  { name: 'building', label: 'Empresa' },
  { name: 'clipboardCheck', label: 'Checklist' },
  { name: 'clock', label: 'Tiempo' },
  { name: 'compass', label: 'Dirección' },
  { name: 'flag', label: 'Meta' },
  { name: 'handshake', label: 'Acuerdo' },
  { name: 'heart', label: 'Relación' },
  { name: 'megaphone', label: 'Campaña' },
  { name: 'package', label: 'Paquete' },
  { name: 'percent', label: 'Descuento' },
  { name: 'shoppingBag', label: 'Compra' },
  { name: 'sparkles', label: 'Destacado' },
  { name: 'star', label: 'Favorito' },
  { name: 'store', label: 'Tienda' },
  { name: 'tag', label: 'Etiqueta' },
  { name: 'ticket', label: 'Cupón' },
  { name: 'truck', label: 'Entrega' },
  { name: 'userCheck', label: 'Cliente OK' },
  { name: 'wrench', label: 'Ajuste' },
];
