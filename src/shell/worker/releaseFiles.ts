/** /version.json */
export interface PublishedVersion {
  version: string;
  /** ISO date-time. */
  builtAt: string;
}

/** /asset-manifest.json, written by the build. */
export interface AssetManifest {
  files: Record<string, string>;
  entrypoints: string[];
}

/** The worker answers "GET_VERSION" with "SW_VERSION" on the message's port. */
export type WorkerMessage =
  { type: 'SKIP_WAITING' } | { type: 'GET_VERSION' } | { type: 'SW_VERSION'; version: string };
