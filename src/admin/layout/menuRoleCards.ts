/*
 * Maps a role id to the label, colour and icon of its card. Known roles come from a fixed table
 * and the rest get a grey card built on the spot, so a lookup always yields a card.
 */
import {
  BriefcaseBusiness,
  Calculator,
  CircleDot,
  ClipboardList,
  Eye,
  Lightbulb,
  type LucideIcon,
  Shield,
  Truck,
  User,
  Users,
} from 'lucide-react';

/** How the home's side menu shows the signed-in role; the header has names of its own. */
export interface MenuRoleCard {
  label: string;
  /** "#RRGGBB". */
  color: string;
  Icon: LucideIcon;
}

const card = (label: string, color: string, Icon: LucideIcon): MenuRoleCard => ({
  label,
  color,
  Icon,
});

/**
 * Keys must be lower case, because the lookup lowers the id first. Several ids may share a look,
 * as admin and administrador do.
 */
const ROLE_CARDS = new Map([
  ['administrativo', card('Administrativo', '#4f46e5', Shield)],
  ['admin', card('Administrador', '#4f46e5', Shield)],
  ['administrador', card('Administrador', '#4f46e5', Shield)],
  ['vendedor', card('Vendedor', '#0ea5e9', BriefcaseBusiness)],
  ['mercaderista', card('Mercaderista', '#d946ef', ClipboardList)],
  ['entregador', card('Entregador', '#f59e0b', Truck)],
  ['supervisor', card('Supervisor', '#ef4444', Users)],
  ['asistente', card('Asistente', '#10b981', CircleDot)],
  ['visualizador', card('Visualizador', '#0284c7', Eye)],
  ['contabilidad', card('Contabilidad', '#059669', Calculator)],
  ['logistica', card('Logística', '#f59e0b', Truck)],
  ['innovacion', card('Innovación', '#7c3aed', Lightbulb)],
]);

export function getMenuRoleCard(roleId: string): MenuRoleCard {
  // 'Vendedor' finds vendedor. An unknown 'bodega' is labelled 'bodega' as written, and '' becomes
  // 'Usuario'.
  return ROLE_CARDS.get(roleId.toLowerCase()) ?? card(roleId || 'Usuario', '#6b7280', User);
}
