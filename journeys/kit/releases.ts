import { cpSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Site, serveSite } from '../../tools/site';
import { builtApplication } from './builtApplication';

/** The files in which a build names its release. */
const NAMED_IN = ['index.html', 'service-worker.js', 'version.json'];

/** A web server of its own, on which one build appears as one release after another. */
export class Releases {
  readonly folder = mkdtempSync(join(tmpdir(), 'solvane-releases-'));
  #built: string;
  #site: Site | null = null;
  #port = 0;

  constructor(private readonly cloud: Parameters<typeof serveSite>[0]['cloud']) {
    cpSync(builtApplication(), this.folder, { recursive: true });
    this.#built = JSON.parse(this.#read('version.json')).version;
  }

  /** Browsers take this host for secure and find it on their own machine, but nobody develops there. */
  get address(): string {
    return `http://solvane.localhost:${this.#port}`;
  }

  publish(release: string): void {
    for (const file of NAMED_IN) {
      this.write(file, this.#read(file).replaceAll(this.#built, release));
    }
    this.#built = release;
  }

  write(file: string, content: string): void {
    writeFileSync(join(this.folder, file), content);
  }

  /** From now on the release can't be installed whole. */
  listMissingFile(): void {
    const manifest = JSON.parse(this.#read('asset-manifest.json'));
    manifest.files.missing = '/static/js/missing.0123456789.js';
    this.write('asset-manifest.json', JSON.stringify(manifest));
  }

  async start(): Promise<void> {
    this.#site = await serveSite({ folder: this.folder, cloud: this.cloud, port: this.#port });
    this.#port = this.#site.port;
  }

  async stop(): Promise<void> {
    await this.#site?.close();
    this.#site = null;
  }

  async remove(): Promise<void> {
    await this.stop();
    rmSync(this.folder, { recursive: true, force: true });
  }

  #read(file: string): string {
    return readFileSync(join(this.folder, file), 'utf8');
  }
}
