/*
 * Turns a no-sale reason into what its button needs: an icon value, a background colour and a text
 * colour that can be read on it. What the reason itself holds comes first when it is valid;
 * otherwise the icon is inferred from words in the name and the colour from the place in the list.
 * The functions keep no state and return a usable value for a missing reason as well. They return
 * an icon's value and not its component, so a caller finds the component in the list of options.
 */
import {
  Angry,
  BadgePercent,
  BadgeX,
  Ban,
  BanknoteX,
  Boxes,
  CalendarX,
  CircleDollarSign,
  CircleParkingOff,
  CircleQuestionMark,
  ClipboardX,
  Clock,
  Construction,
  CreditCard,
  DoorClosed,
  DoorClosedLocked,
  FileText,
  Gavel,
  Handshake,
  MapPinOff,
  MegaphoneOff,
  MessageSquareOff,
  OctagonX,
  PackageX,
  PhoneOff,
  PowerOff,
  ShieldAlert,
  ShieldBan,
  Signpost,
  Store,
  TicketSlash,
  TimerOff,
  TrendingDown,
  Truck,
  UserRoundX,
  Users,
  UserX,
  Wallet,
  Warehouse,
} from 'lucide-react';
import type { ComponentType } from 'react';

/** What these functions read of an item of the no-sale reasons. */
export interface NoVentaReason {
  /**
   * Searched for words when the reason has no known icon; a missing name leads to the fallback
   * icon.
   */
  nombre?: string;
  /** Value of one of `noVentaIconOptions`. */
  noVentaIcon?: string;
  /** "#RRGGBB". */
  noVentaButtonColor?: string;
}

/**
 * The type checker doesn't tie the values to the word table, where icons are plain strings. A
 * value renamed here has to be renamed there too, or the resolver returns one that no option has.
 */
export interface NoVentaIconOption {
  /**
   * Compared exactly, capitals included, with the icon a reason holds. Renaming one makes reasons
   * that hold the old value fall back to their name.
   */
  value: string;
  /**
   * Plays no part in inferring an icon: a reason named "Fuera de horario" gets "store" through the
   * word "horario", although "timer-off" bears that label.
   */
  label: string;
  Icon: ComponentType<{ size?: number; color?: string; strokeWidth?: number }>;
}

/** The last one stands for everything unknown. */
export const noVentaIconOptions: readonly NoVentaIconOption[] = [
  { value: 'user-x', label: 'Cliente no atiende', Icon: UserX },
  { value: 'user-round-x', label: 'Cliente ausente', Icon: UserRoundX },
  { value: 'users', label: 'No está el responsable de compra', Icon: Users },
  { value: 'angry', label: 'Cliente molesto', Icon: Angry },
  { value: 'phone-off', label: 'No contesta', Icon: PhoneOff },
  { value: 'message-off', label: 'Sin respuesta', Icon: MessageSquareOff },
  { value: 'map-pin-off', label: 'Cliente no encontrado', Icon: MapPinOff },
  { value: 'package-x', label: 'Producto no disponible', Icon: PackageX },
  { value: 'banknote-x', label: 'Precio no aceptado', Icon: BanknoteX },
  { value: 'wallet', label: 'Sin presupuesto', Icon: Wallet },
  { value: 'credit-card', label: 'Problema de crédito', Icon: CreditCard },
  { value: 'discount', label: 'Descuento insuficiente', Icon: BadgePercent },
  { value: 'money', label: 'Condición comercial no aceptada', Icon: CircleDollarSign },
  { value: 'boxes', label: 'Cliente todavía tiene inventario', Icon: Boxes },
  { value: 'warehouse', label: 'Bodega llena', Icon: Warehouse },
  { value: 'store', label: 'Negocio cerrado', Icon: Store },
  { value: 'door-closed', label: 'Puerta cerrada', Icon: DoorClosed },
  { value: 'business-ended', label: 'Negocio cerrado definitivamente', Icon: DoorClosedLocked },
  { value: 'operations-off', label: 'Fuera de operación', Icon: PowerOff },
  { value: 'business-down', label: 'Negocio quebrado', Icon: TrendingDown },
  { value: 'business-liquidated', label: 'Negocio liquidado', Icon: Gavel },
  { value: 'business-moved', label: 'Negocio trasladado', Icon: Signpost },
  { value: 'clock', label: 'Sin tiempo', Icon: Clock },
  { value: 'calendar-x', label: 'Solicita otra fecha', Icon: CalendarX },
  { value: 'timer-off', label: 'Fuera de horario', Icon: TimerOff },
  { value: 'handshake', label: 'No hubo acuerdo', Icon: Handshake },
  { value: 'megaphone-off', label: 'Compra a la competencia', Icon: MegaphoneOff },
  { value: 'truck', label: 'No acepta condiciones de entrega', Icon: Truck },
  { value: 'parking-off', label: 'Sin acceso', Icon: CircleParkingOff },
  { value: 'badge-x', label: 'Compra no autorizada', Icon: BadgeX },
  { value: 'shield-alert', label: 'Cartera bloqueada', Icon: ShieldAlert },
  { value: 'reject-slash', label: 'Rechazo general', Icon: OctagonX },
  { value: 'shield-ban', label: 'Operación prohibida', Icon: ShieldBan },
  { value: 'ticket-slash', label: 'Venta rechazada', Icon: TicketSlash },
  { value: 'clipboard-x', label: 'Pedido rechazado', Icon: ClipboardX },
  { value: 'construction', label: 'Negocio en remodelación', Icon: Construction },
  { value: 'ban', label: 'No interesado', Icon: Ban },
  { value: 'help', label: 'Motivo por confirmar', Icon: CircleQuestionMark },
  { value: 'file-text', label: 'Otro motivo', Icon: FileText },
];

/**
 * Has to be the value of an existing option, as it is returned without a check.
 */
const FALLBACK_ICON = 'file-text';
/**
 * The order matters: a reason without a colour of its own takes the one at its place, so inserting
 * or moving an entry recolours such reasons.
 */
const BUTTON_PALETTE = ['#D9FF00', '#FF4500', '#6A5ACD', '#FF6347', '#3CB371', '#8A2BE2'] as const;
/**
 * Exactly six hex digits after "#"; short forms such as "#abc" and forms with alpha fail. Without
 * the g flag, `test` keeps no position between calls, so sharing the expression is fine.
 */
const HEX_COLOR = /^#[0-9a-f]{6}$/i;

/**
 * Words in a reason's name that stand for an icon; the first match counts, accents are kept.
 * A row with `and` needs one of its words as well.
 */
const ICONS_BY_WORDS: readonly { icon: string; words: readonly string[]; and?: string[] }[] = [
  { icon: 'phone-off', words: ['no contesta', 'teléfono', 'telefono'] },
  { icon: 'map-pin-off', words: ['no encontrado', 'dirección', 'direccion'] },
  { icon: 'angry', words: ['molesto'] },
  { icon: 'user-round-x', words: ['ausente', 'no está', 'no esta'] },
  { icon: 'users', words: ['responsable', 'encargado'] },
  { icon: 'user-x', words: ['no atiende', 'no recibe'] },
  { icon: 'credit-card', words: ['crédito', 'credito', 'cartera'] },
  { icon: 'discount', words: ['descuento', 'promoción', 'promocion'] },
  { icon: 'wallet', words: ['presupuesto'] },
  { icon: 'banknote-x', words: ['dinero', 'precio', 'costoso'] },
  { icon: 'megaphone-off', words: ['competencia', 'otra marca'] },
  { icon: 'package-x', words: ['stock'], and: ['agotado', 'sin'] },
  { icon: 'warehouse', words: ['bodega'] },
  { icon: 'boxes', words: ['stock', 'inventario', 'disponible'] },
  { icon: 'construction', words: ['remodelación', 'remodelacion'] },
  { icon: 'truck', words: ['entrega', 'transporte'] },
  { icon: 'business-moved', words: ['traslad', 'mudó', 'mudo'] },
  { icon: 'business-down', words: ['quebr', 'bancarrota'] },
  { icon: 'business-liquidated', words: ['liquidad'] },
  { icon: 'shield-alert', words: ['embarg'] },
  {
    icon: 'business-ended',
    words: ['ya no existe', 'desapareci', 'cierre definitivo', 'cerrado definitivamente'],
  },
  { icon: 'operations-off', words: ['fuera de operación', 'fuera de operacion', 'cese'] },
  { icon: 'ticket-slash', words: ['venta rechazada'] },
  { icon: 'clipboard-x', words: ['pedido rechazado'] },
  { icon: 'reject-slash', words: ['negad', 'rechaz'] },
  { icon: 'shield-ban', words: ['prohibid', 'no permitido'] },
  { icon: 'store', words: ['horario', 'cerrado'] },
  { icon: 'calendar-x', words: ['fecha', 'vacaciones'] },
  { icon: 'clock', words: ['tiempo', 'ocupado'] },
  { icon: 'handshake', words: ['negocia', 'acuerdo'] },
  { icon: 'ban', words: ['no compra', 'no interesado'] },
  { icon: 'angry', words: ['insatisfecho'] },
];

/** The reason's own icon, else one inferred from its name. */
export function resolveNoVentaIcon(reason: NoVentaReason | null | undefined): string {
  // A missing reason or icon becomes an empty text, which equals no option's value and so leads on
  // to the name.
  const chosen = String(reason?.noVentaIcon ?? '');
  if (noVentaIconOptions.some(({ value }) => value === chosen)) return chosen;
  // The words in the table are in lower case, so the name has to be as well. Lowering keeps
  // accents, which is why many words stand there in both spellings.
  const name = String(reason?.nombre ?? '').toLowerCase();
  // Looks for parts of words too: "rechaz" finds "rechazado" and "rechazada" alike, so a short
  // entry can also match inside an unrelated word.
  const has = (words: readonly string[]) => words.some((word) => name.includes(word));
  // Narrow rows have to stand before broad ones. "Venta rechazada" stops at "ticket-slash" before
  // "rechaz" is tried. "Sin stock" meets both conditions of "package-x", while "Tiene stock" fails
  // the second and goes on to "boxes".
  const match = ICONS_BY_WORDS.find(({ words, and }) => has(words) && (!and || has(and)));
  return match?.icon ?? FALLBACK_ICON;
}

/** The reason's own colour in upper case, else the palette's colour for its place in the list. */
export function resolveNoVentaButtonColor(
  reason: NoVentaReason | null | undefined,
  index = 0,
): string {
  // Spaces around the colour are dropped before the test, which would otherwise refuse it: "
  // #3cb371 " ends as "#3CB371".
  const chosen = String(reason?.noVentaButtonColor ?? '').trim();
  if (HEX_COLOR.test(chosen)) return chosen.toUpperCase();
  // The palette repeats after six places, so place 7 takes entry 1. Without `Math.abs`, place -1
  // would give the index -1 and no entry. A fractional or NaN index still finds none, and then the
  // first colour stands in.
  return BUTTON_PALETTE[Math.abs(index) % BUTTON_PALETTE.length] ?? BUTTON_PALETTE[0];
}

/** Dark words on a light colour, white ones on a dark colour. */
export function contrastTextColor(background: string): '#172033' | '#FFFFFF' {
  // Anything but #RRGGBB, a colour name or a text with spaces included, is measured as white and
  // so gets dark words.
  const rgb = Number.parseInt(HEX_COLOR.test(background) ? background.slice(1) : 'FFFFFF', 16);
  // Cuts the 24-bit number into its bytes: 3CB371 gives 60, 179 and 113. Red needs no mask, as
  // nothing stands above it.
  const [red, green, blue] = [rgb >> 16, (rgb >> 8) & 0xff, rgb & 0xff];
  // The weights add up to 1, so the result runs from 0 for black to 1 for white, with green
  // counting most.
  const luminance = (0.2126 * red + 0.7152 * green + 0.0722 * blue) / 255;
  // The limit lies close to a palette colour: #3CB371 comes to about 0.584 and gets dark words, so
  // a slightly higher limit would turn them white. #FF6347, at about 0.51, gets white ones.
  return luminance > 0.58 ? '#172033' : '#FFFFFF';
}
