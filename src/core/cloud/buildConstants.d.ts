/** The client's build settings, by name; written in by the bundler. */
declare const __BUILD_SETTINGS__: Readonly<Record<string, string | undefined>>;
/** A constant of its own, so that the bundler drops the way to the local cloud from every other build. */
declare const __FOR_LOCAL_CLOUD__: boolean;
