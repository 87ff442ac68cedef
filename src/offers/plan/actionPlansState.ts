import type { UpdateBenefit } from '@/offers/mechanics/beneficioOferta';
import type { PlanFieldChange, PlanFormState } from '@/offers/plan/planForm';
import type { PlanModalKey } from '@/offers/plan/planModalKeys';
import type { NamedItem } from '@/offers/record/namedItem';
import type { Oferta } from '@/offers/record/oferta';

export interface PlanUser {
  id: string;
  username: string;
  nombre: string;
}

export interface ActionPlansState {
  /** The plan loaded into the form: a stored one, or a draft with an empty id. */
  editingOffer: Oferta | null;
  showWizard: boolean;
  activeModal: PlanModalKey | null;
  formState: PlanFormState;
  selectedOfferId: string | null;
  segmentos: NamedItem[];
  canales: NamedItem[];
  rutas: NamedItem[];
  listasPrecios: NamedItem[];
  users: PlanUser[];
}

/** False when storing failed: the caller then stays open, so that nothing typed is lost. */
export type SavePlan = (record: Partial<Oferta>) => Promise<boolean>;

export interface ActionPlansActions {
  /** Loads a plan into the form; without one the form becomes empty. */
  prepareEdit: (plan?: Oferta | null) => void;
  /** The same as `prepareEdit`. */
  setEditingOffer: (plan?: Oferta | null) => void;
  /** Lays the changed fields over the plan being edited and over the form; what was typed elsewhere stays. */
  handleUpdateOfferState: (patch: Partial<Oferta>) => void;
  handleSaveOffer: SavePlan;
  handleToggleActive: (id: string) => Promise<void>;
  /** Asks first. */
  handleDelete: (id: string) => void;
  /** Opens an editor for the plan being edited, or with "ofertaform_new" the creation wizard. */
  openModal: (key: PlanModalKey | 'ofertaform_new') => void;
  /** Without the checks of `openModal`. */
  setActiveModal: (key: PlanModalKey | null) => void;
  setShowWizard: (show: boolean) => void;
  handleInputChange: (change: PlanFieldChange) => void;
  /** Changes the form's benefit. */
  handleUpdateBeneficio: UpdateBenefit;
}
