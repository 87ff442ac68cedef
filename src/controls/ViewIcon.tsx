/*
 * Draws the icon that belongs to a screen. Two maps are asked by screen id: `glyphs`, with icons
 * of lucide-react, and then `drawings`, with shapes made here that LineDrawing frames. The shapes
 * are built once, when the module loads, and carry no size or colour; ViewIcon gives those to the
 * frame. An id found in neither map gets the circle.
 */
import {
  Calculator,
  FileCheck,
  Layers,
  LifeBuoy,
  type LucideIcon,
  MapPinCheck,
  Medal,
  ReceiptText,
  Route,
  Tag,
  TrendingUp,
  Users,
  Wallet,
} from 'lucide-react';
import type { ReactNode } from 'react';
import { LineDrawing } from '@/controls/LineDrawing';
import type { ScreenId } from '@/controls/navigation/screenIds';

export interface ViewIconProps {
  /** Screen whose icon is drawn; an unknown one gives a circle. */
  name?: ScreenId;
  /** Pixels; 28 when not given. */
  size?: number;
  /**
   * When not given, the icon takes the colour of the text around it.
   */
  color?: string;
}

/** Drawings of the client's own, on a field of 24 by 24. */
const house = <path d="M3 11.2 12 3.5l9 7.7M5.5 9.5v11h13v-11M10 20.5v-6h4v6" />;
const gear = (
  <>
    <circle cx="12" cy="12" r="3" />
    <path d="M10.2 4.6 10.4 2.1h3.2l.2 2.5 2.1.9 1.9-1.6 2.3 2.3-1.6 1.9.9 2.1 2.5.2v3.2l-2.5.2-.9 2.1 1.6 1.9-2.3 2.3-1.9-1.6-2.1.9-.2 2.5h-3.2l-.2-2.5-2.1-.9-1.9 1.6-2.3-2.3 1.6-1.9-.9-2.1-2.5-.2v-3.2l2.5-.2.9-2.1-1.6-1.9 2.3-2.3 1.9 1.6z" />
  </>
);
const parcel = (
  <path d="M12 2.6 20.5 7.3v9.4L12 21.4l-8.5-4.7V7.3zM3.8 7.5 12 12l8.2-4.5M12 12v9" />
);
/**
 * The board's outline is left open from x 8.5 to 15.5, just where the clip, 7 wide, sits.
 */
const clipboard = (
  <>
    <path d="M8.5 4.5h-3v17h13v-17h-3" />
    <rect x="8.5" y="2.5" width="7" height="4" rx="1" />
  </>
);
const rocket = (
  <>
    <path d="M12 2.5c3.3 2.4 5 5.8 5 9.6V17H7v-4.9c0-3.8 1.7-7.2 5-9.6zM7 12.2l-3.2 3.3v4L7 17.5M17 12.2l3.2 3.3v4L17 17.5M10 21h4" />
    <circle cx="12" cy="9.8" r="1.6" />
  </>
);
const dollar = (
  <path d="M12 2.5v19M16.8 7.6c-.6-1.9-2.4-3-4.8-3-2.8 0-4.7 1.4-4.7 3.7 0 5.2 9.6 2.5 9.6 7.6 0 2.3-2 3.7-4.9 3.7-2.7 0-4.6-1.2-5.2-3.3" />
);
const person = (
  <>
    <circle cx="12" cy="7.5" r="4.2" />
    <path d="M4 21c0-4.5 3.4-7 8-7s8 2.5 8 7" />
  </>
);
const receipt = (
  <path d="M5 2.8v18.6l2.4-1.8 2.3 1.8 2.3-1.8 2.3 1.8 2.3-1.8 2.4 1.8V2.8zM12 5.6v10.2M14.6 8.3c-.4-.9-1.4-1.3-2.6-1.3-1.5 0-2.6.6-2.6 1.8 0 2.7 5.3 1.2 5.3 3.8 0 1.2-1.1 1.8-2.7 1.8-1.3 0-2.4-.5-2.8-1.5" />
);
const envelope = (
  <>
    <rect x="2.5" y="4" width="19" height="16" rx="2" />
    <path d="m3 6 9 6.5L21 6M8 16.3h8" />
  </>
);
const cart = (
  <>
    <path d="M2.5 3.5h3l2.5 11.8h9.8l2.7-8.8M10.5 7.5h5.5M11 11.2h5" />
    <circle cx="9.2" cy="19.4" r="1.5" />
    <circle cx="16.6" cy="19.4" r="1.5" />
  </>
);
const warehouse = (
  <path d="M3 21V8.8l9-5.3 9 5.3V21M7 21v-8.5h10V21M7 15.4h10M7 18.2h10M7 12.5h10" />
);
/**
 * The lines of the body stop short of the wheels: the rear wheel covers x 4.8 to 9.2, and the
 * floor breaks off at 4.6 and goes on at 9.4. Moving a wheel means moving its gap too.
 */
const truck = (
  <>
    <path d="M4.6 17.5H2.5v-12h12v12H9.4M14.5 9.5h4l3 3.7v4.3h-1.6M15.1 17.5h-.6" />
    <circle cx="7" cy="18" r="2.2" />
    <circle cx="17.5" cy="18" r="2.2" />
  </>
);
const megaphone = (
  <path d="M3.5 9.8v4.4L15 18.5v-13zM7 15.6v3.2a1.8 1.8 0 0 0 3.6 0v-1.9M18.5 8.8a4.6 4.6 0 0 1 0 6.4" />
);
/**
 * The same box as `parcel`, cut short for the crate: its right edge ends at y 10.5 and its middle
 * line at 13.5, while the crate begins at 14.5.
 */
const parcelWithCrate = (
  <>
    <path d="m10.5 20.6-7-3.9V7.3L12 2.6l8.5 4.7v3.2M3.8 7.5 12 12l8.2-4.5M12 12v1.5" />
    <rect x="14" y="14.5" width="7.5" height="7" rx="1" />
    <path d="M14 17.5h7.5" />
  </>
);
/**
 * The corner of the large part is at 11,13 and that of the slice at 15,9, so the slice stands off
 * by 4 both ways.
 */
const pie = <path d="M11 3.5A9 9 0 1 0 20.5 13H11zM15 2.8A9 9 0 0 1 21.2 9H15z" />;
/**
 * Bars 5, 12 and 8 high rise from y 16.5, clear of the base line at 20.5.
 */
const bars = <path d="M3.5 20.5h17M7 16.5v-5M12 16.5v-12M17 16.5v-8" />;
const doorWithArrow = <path d="M13.5 3.5h-9v17h9M9.5 12H21M17.2 8.2 21 12l-3.8 3.8" />;
const circle = <circle cx="12" cy="12" r="9" />;

/**
 * Ids may share a drawing, as DASHBOARD and HOME do.
 */
const drawings = new Map<ScreenId, ReactNode>([
  ['DASHBOARD', house],
  ['HOME', house],
  ['AJUSTES', gear],
  ['SETTINGS', gear],
  ['PEDIDOS_LIST', parcel],
  ['INVENTARIO_LIST', clipboard],
  ['OFERTAS', rocket],
  ['VENTAS_LIST', dollar],
  ['USUARIOS', person],
  ['GASTOS_GENERALES', receipt],
  ['BUZON_ERP', envelope],
  ['COMPRAS_REPORTES_LIST', cart],
  ['SALUD_INVENTARIO', warehouse],
  ['ENTREGAS', truck],
  ['CRM', megaphone],
  ['MERCANCIA_CARGA', parcelWithCrate],
  ['KPI_CHARTS', pie],
  ['KPI_VIEW', bars],
  ['LOGOUT', doorWithArrow],
]);

/**
 * Asked before `drawings`, so an id added here hides a drawing it has there.
 */
const glyphs = new Map<ScreenId, LucideIcon>([
  ['CLIENTES_LIST', Users],
  ['AYUDA_SOPORTE', LifeBuoy],
  ['VISITAS', MapPinCheck],
  ['GESTOR_RUTAS', Route],
  ['REPORTES', FileCheck],
  ['UTILIDAD', TrendingUp],
  ['COSTOS', TrendingUp],
  ['CONTABILIDAD', Calculator],
  ['GASTOS', ReceiptText],
  ['GASTOS_REGISTRO', ReceiptText],
  ['FLUJO_DE_CAJA', Wallet],
  ['PRODUCTOS', Tag],
  ['INCENTIVOS', Medal],
  ['CARGUE_DIARIO', Layers],
]);

/**
 * PRODUCTOS is among the glyphs and gives Tag; CRM isn't, so its megaphone comes from `drawings`.
 */
export function ViewIcon({ name = '', size = 28, color = 'currentColor' }: ViewIconProps) {
  const Glyph = glyphs.get(name);
  // Hidden from assistive technology, so a button with nothing but this icon needs a label of its
  // own.
  if (Glyph) return <Glyph size={size} color={color} strokeWidth={2} aria-hidden="true" />;
  return (
    <LineDrawing size={size} color={color}>
      {drawings.get(name) ?? circle}
    </LineDrawing>
  );
}
