/*
 * Brings clients and opportunities into one shape of choice and searches them by folded text. A
 * caller first gets the choices of a kind, then passes that list to the search, which pairs each
 * choice with its text by position.
 */
import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import type { CrmOportunidad } from '@/core/records/crmRecords';
import { foldText } from '@/core/text/foldText';
import { firstFilledText } from '@/core/text/trimmedText';
import type { TaskRelation } from '@/supervision/tasks/taskVocabulary';

/** Something that a task can be related to. */
export interface RelationChoice {
  id: string;
  name: string;
  /** Tells two of one name apart. */
  detail: string;
}

export interface RelationSources {
  clients: Cliente[];
  opportunities: CrmOportunidad[];
}

/** So many are offered at once; typing finds the others. */
const OFFERED = 50;

const clientChoices = rememberForList((clients: readonly Cliente[]) =>
  clients.flatMap((client): RelationChoice[] => {
    // The code goes before `id`. A client with neither is left out, since an empty id stands for
    // no choice.
    const id = firstFilledText(client.codigo, client.id);
    return id
      ? [{ id, name: firstFilledText(client.nombre_negocio, client.nombre, id), detail: id }]
      : [];
  }),
);

/**
 * Without a title the client's name serves as both name and detail.
 */
const opportunityChoices = rememberForList((opportunities: readonly CrmOportunidad[]) =>
  opportunities.map(({ id, titulo, cliente_nombre }) => ({
    id,
    name: titulo || cliente_nombre,
    detail: cliente_nombre,
  })),
);

/** Null for a kind of relation that is typed freely. */
export function relationChoices(
  kind: TaskRelation,
  sources: RelationSources,
): RelationChoice[] | null {
  if (kind === 'CLIENTE') return clientChoices(sources.clients);
  return kind === 'OPORTUNIDAD' ? opportunityChoices(sources.opportunities) : null;
}

/**
 * The detail is searched too, so a client is also found by its code.
 */
const searchTexts = rememberForList((choices: readonly RelationChoice[]) =>
  choices.map(({ name, detail }) => foldText(`${name} ${detail}`)),
);

export function searchRelationChoices(choices: RelationChoice[], text: string): RelationChoice[] {
  const wanted = foldText(text);
  if (!wanted) return choices.slice(0, OFFERED);
  const texts = searchTexts(choices);
  // Cut after filtering, so a match in place 3000 is still found; only matches beyond the fiftieth
  // are left out.
  return choices.filter((_, place) => texts[place]?.includes(wanted)).slice(0, OFFERED);
}
