import type { Failure } from '../../local-cloud/server/failures';
import type { LocalCloud } from '../../local-cloud/server/startLocalCloud';

/** What the App reads for all its screens. */
const FIRST_LISTS = [
  'clientes',
  'productos',
  'ofertas',
  'pedidos',
  'clientes_visitas',
  'facturas_compra',
  'clientes_comentarios',
  'usuarios',
  'sys_kpi_definitions',
];

/** The server as the journey's own project sees it, and the faults that it can be told to have. */
export class Cloud {
  readonly demoProject: string;
  /** The journey asked for faults, so that pages may complain of them. */
  hasFaults = false;

  constructor(
    private readonly localCloud: LocalCloud,
    readonly project: string,
  ) {
    this.demoProject = `${project}-demo`;
  }

  /** Past all access rules. */
  get data() {
    return this.localCloud.project(this.project);
  }

  startTimeAt(millis: number): void {
    for (const name of [this.project, this.demoProject]) {
      this.localCloud.project(name).documents.startTimeAt(millis * 1000);
    }
  }

  /** Nobody reaches the server any more; open lines are cut. */
  async goAway(): Promise<void> {
    this.hasFaults = true;
    await this.control('goAway');
  }

  async comeBack(): Promise<void> {
    await this.control('comeBack');
  }

  /** The next call of this kind fails; see `Failure` for the ways. */
  fail(failure: Failure): void {
    this.hasFaults = true;
    this.failures.plan(failure);
  }

  /**
   * Nobody gets these collections before the function that this gives is called: the first seconds of a slow line, for as
   * long as the journey wants to look at them. Single documents come as ever, so that people can sign in.
   */
  holdBack(collections: readonly string[] = FIRST_LISTS): () => void {
    this.hasFaults = true;
    let release = () => {};
    const until = new Promise<void>((resolve) => {
      release = resolve;
    });
    for (const collection of collections) {
      this.failures.plan({
        call: 'read',
        collection,
        how: 'late',
        until,
        times: Number.POSITIVE_INFINITY,
      });
    }
    return release;
  }

  /** Calls that clients made so far, by a callable's name or "read", "write", "signIn", "file". */
  calls(name: string) {
    return this.failures.calls.filter(({ call }) => call === name);
  }

  /** All calls, a line each, for whoever looks for a fault. */
  describeCalls(): string {
    return this.failures.calls
      .map(({ call, paths, uid, content }) =>
        [call, paths.join(' '), uid && `by ${uid}`, JSON.stringify(content)].join('  '),
      )
      .join('\n');
  }

  private get failures() {
    const { failures } = this.data;
    if (!failures) throw new Error('The local cloud was not started for tests.');
    return failures;
  }

  private async control(operation: string): Promise<void> {
    const address = `${this.localCloud.services}/control/${this.project}/${operation}`;
    const answer = await fetch(address, { method: 'POST' });
    if (!answer.ok) throw new Error(`The local cloud refused "${operation}".`);
  }
}
