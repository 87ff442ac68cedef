import type { Dispatch, SetStateAction } from 'react';
import type { AwaitedLists } from '@/controls/app/awaitedLists';
import type { ScreenId } from '@/controls/navigation/screenIds';
import type { HistoricalCollectionKey } from '@/core/history/historicalRecords';
import type { CommentsStore } from '@/core/history/useCommentsStore';
import type { OrdersStore } from '@/core/history/useOrdersStore';
import type { PurchaseInvoicesStore } from '@/core/history/usePurchaseInvoicesStore';
import type { VisitsStore } from '@/core/history/useVisitsStore';
import type { Cliente } from '@/core/records/cliente';
import type { MaestroItem } from '@/core/records/maestroItem';
import type { Numeracion } from '@/core/records/numeracion';
import type { Producto } from '@/core/records/producto';
import type { Actor } from '@/core/users/actors';
import type { AdminUser } from '@/core/users/adminUsers';
import type { RoleCategory } from '@/core/users/roleCategories';
import type { Sesion } from '@/core/users/sessionRecord';

/** A stop of the route on screen, as far as the handlers read it. */
export interface RutaMostradaStop {
  cliente_id?: string;
}

/**
 * What the App gives to the handler hooks that the subsystems build for it.
 * The App calls each hook once, on every render; the lists are those of that render.
 */
export interface AppHandlerContext {
  sesion: Sesion | null;
  categoriaRol: RoleCategory | null;
  /** The signed-in user with their pay rule; null without a session. */
  currentUser: AdminUser | null;
  /** Every user with their pay rule, ordered by user name. */
  adminUsers: AdminUser[];

  awaitedLists: AwaitedLists;
  clientes: Cliente[];
  /** In memory only, like the setters of the products and numberings below. */
  establecerClientes: Dispatch<SetStateAction<Cliente[]>>;
  catalogo: Producto[];
  establecerCatalogo: Dispatch<SetStateAction<Producto[]>>;
  numeraciones: Numeracion[];
  establecerNumeraciones: Dispatch<SetStateAction<Numeracion[]>>;
  formasDePago: MaestroItem[];
  /** Local day on which the App started, YYYY-MM-DD. */
  fechaSeleccionada: string;
  /** The seller's route of the day, else the suggested visits. */
  rutaMostrada: readonly RutaMostradaStop[];

  // The four historical lists with their operations.
  pedidos: OrdersStore;
  visitas: VisitsStore;
  facturasCompra: PurchaseInvoicesStore;
  comentarios: CommentsStore;
  /** To be called with the new length after every own change of one of the four lists. */
  registrarCambioLocal(key: HistoricalCollectionKey, count: number): void;

  /** Screen of the administrative dashboard. */
  setAdminView: Dispatch<SetStateAction<ScreenId>>;
  /** Client that the administrative client screens show; "" for none. */
  setSelectedClientId(clientCode: string): void;

  /** The signed-in user, as records name who did something. */
  currentActor(): Actor;
  /** Readable name of a user id; when nobody is found the fallback, else the session's name, else the id. */
  resolveActorName(userId: string, fallback?: string): string;
  /** Whether the cloud identity belongs to this user; rejects while there is no cloud identity. */
  verifySessionIdentity(userId: string): Promise<boolean>;
  /** Ends a session whose cloud identity belongs to somebody else. */
  endMismatchedSession(showMessage: boolean): void;
}
