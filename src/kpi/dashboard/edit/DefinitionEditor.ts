import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import {
  type DefinitionChange,
  deleteKpiDefinition,
  newKpiDefinitionId,
  saveKpiDefinition,
  updateKpiDefinitions,
} from '@/kpi/dashboard/definitions/kpiDefinitionStore';
import { isKpiFlagSet } from '@/kpi/dashboard/definitions/kpiFlags';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { duplicateOf, positionsAfterDrop, type TileDrop } from '@/kpi/dashboard/edit/arrangement';
import {
  type BuilderRecordInputs,
  CYCLE_OFF,
  mergeBuilderRecord,
} from '@/kpi/dashboard/edit/mergeBuilderRecord';
import type { VisibilitySwitch } from '@/kpi/dashboard/edit/visibilitySwitches';

/** Drops that follow each other within this time are written together. */
const DROP_PAUSE_MS = 260;

const CYCLES_DEACTIVATED =
  'Indicador guardado. Se desactivaron ciclos comerciales duplicados para mantener una sola configuracion global.';

/**
 * Changes the list of definitions: on the screen at once, and in the database one write after another, in the order
 * in which they were asked for. Tells how each went; nothing here rejects.
 */
export class DefinitionEditor {
  private current: readonly SysKpiDefinition[] = [];
  private publish: ((kpis: SysKpiDefinition[]) => void) | undefined;
  private lastWrite: Promise<unknown> = Promise.resolve();
  private readonly droppedPositions = new Map<string, DefinitionChange['fields']>();
  private dropTimer: ReturnType<typeof setTimeout> | undefined;
  /** New definitions that are in the list, but not known to be stored: they can be opened and saved again. */
  private readonly unstored = new Set<string>();
  /** What a failed save was to change of a stored definition: the list shows it already, and the next save writes it too. */
  private readonly unwritten = new Map<string, Partial<SysKpiDefinition>>();
  /** By the id of the original: a copy keeps its id until it is known to be stored. */
  private readonly copyIds = new Map<string, string>();
  private isDuplicating = false;

  /** The host's list, whenever it changes, and its setter. */
  follow(kpis: readonly SysKpiDefinition[], publish: DefinitionEditor['publish']): void {
    this.current = kpis;
    this.publish = publish;
  }

  drop(drop: TileDrop): void {
    const changes = positionsAfterDrop(this.current, drop);
    if (!changes.length) return;
    this.apply(changes);
    for (const { id, fields } of changes) {
      this.droppedPositions.set(id, { ...this.droppedPositions.get(id), ...fields });
    }
    clearTimeout(this.dropTimer);
    this.dropTimer = setTimeout(() => this.writeDrops(), DROP_PAUSE_MS);
  }

  /** Without waiting for further drops. */
  writeDrops(): Promise<unknown> {
    clearTimeout(this.dropTimer);
    const changes = Array.from(this.droppedPositions, ([id, fields]) => ({ id, fields }));
    this.droppedPositions.clear();
    if (!changes.length) return this.lastWrite;
    return this.write('Error guardando orden de KPIs:', () =>
      updateKpiDefinitions(changes.filter(({ id }) => this.find(id) && !this.unstored.has(id))),
    );
  }

  async toggle(id: string, { field, toSet, toClear, failure }: VisibilitySwitch): Promise<void> {
    const definition = this.find(id);
    if (!definition) return;
    const wasSet = isKpiFlagSet(definition[field]);
    const change = [{ id, fields: { [field]: !wasSet } }];
    this.apply(change);
    if (await this.write(failure, () => updateKpiDefinitions(change))) {
      showSuccessAlert((wasSet ? toClear : toSet).done);
    } else this.apply([{ id, fields: { [field]: wasSet } }]);
  }

  async duplicate(id: string): Promise<void> {
    const source = this.find(id);
    if (!source || this.isDuplicating) return;
    this.isDuplicating = true;
    const copy = duplicateOf(source, this.current);
    const newId = this.copyIds.get(id) ?? newKpiDefinitionId();
    this.copyIds.set(id, newId);
    if (await this.write('Error duplicando KPI:', () => saveKpiDefinition(copy, { newId }))) {
      this.copyIds.delete(id);
      if (!this.find(newId)) this.put({ ...copy, id: newId });
      showSuccessAlert('Indicador Duplicado');
    }
    this.isDuplicating = false;
  }

  async remove(id: string): Promise<void> {
    if (!(await this.write('Error eliminando indicador:', () => deleteKpiDefinition(id)))) return;
    this.replace(this.current.filter((definition) => definition.id !== id));
    showSuccessAlert('Borrado correctamente');
  }

  /** After a failure the list keeps the record, so that what was designed can be saved again. */
  async save(input: Omit<BuilderRecordInputs, 'current'>): Promise<void> {
    const { merged, written, deactivated } = mergeBuilderRecord({
      ...input,
      current: this.current,
    });
    const id = merged.id ?? newKpiDefinitionId();
    if (!this.find(id)) this.unstored.add(id);
    const alongWith = deactivated.flatMap((cycle) =>
      cycle.id ? { id: cycle.id, fields: CYCLE_OFF } : [],
    );
    this.apply(alongWith);
    this.put({ ...merged, id });
    const fields = this.unstored.has(id) ? merged : { ...this.unwritten.get(id), ...written };
    const isSaved = await this.write('Error guardando KPI:', async () => {
      await saveKpiDefinition(fields, { newId: id, alongWith });
      this.unstored.delete(id);
    });
    if (isSaved) this.unwritten.delete(id);
    else this.unwritten.set(id, fields);
    if (isSaved && alongWith.length) showWarningAlert(CYCLES_DEACTIVATED);
    else if (isSaved) showSuccessAlert('Indicador Guardado');
  }

  private find(id: string): SysKpiDefinition | undefined {
    return this.current.find((definition) => definition.id === id);
  }

  private replace(next: SysKpiDefinition[]): void {
    this.current = next;
    this.publish?.(next);
  }

  private apply(changes: readonly DefinitionChange[]): void {
    const fieldsById = new Map<unknown, DefinitionChange['fields']>(
      changes.map(({ id, fields }) => [id, fields]),
    );
    this.replace(
      this.current.map((kpi) =>
        fieldsById.has(kpi.id) ? { ...kpi, ...fieldsById.get(kpi.id) } : kpi,
      ),
    );
  }

  private put(definition: SysKpiDefinition & { id: string }): void {
    const old = this.find(definition.id);
    this.replace(
      old
        ? this.current.map((kpi) => (kpi === old ? definition : kpi))
        : [...this.current, definition],
    );
  }

  /** Behind a pending drop and all earlier writes. Resolves with whether it was stored. */
  private write(failure: string, work: () => Promise<unknown>): Promise<boolean> {
    if (this.droppedPositions.size) void this.writeDrops();
    const outcome = this.lastWrite.then(work).then(
      () => true,
      (error) => {
        console.error(failure, error);
        showErrorAlert(`${failure} ${getErrorText(error)}`);
        return false;
      },
    );
    this.lastWrite = outcome;
    return outcome;
  }
}
