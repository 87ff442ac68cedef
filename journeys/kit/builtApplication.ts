/** Folder of the application on which the journeys of this run are played. */
export function builtApplication(): string {
  const folder = process.env.BUILT_APPLICATION;
  if (!folder) throw new Error('Journeys are started with "npm run journeys", which builds first.');
  return folder;
}
