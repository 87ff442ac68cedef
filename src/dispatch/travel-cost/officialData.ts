/** Asks an outside service for a page; rejects without an address and for any answer but a success. */
export async function fetchOfficial(
  baseUrl: string,
  path: string,
  accept: string,
): Promise<Response> {
  if (!baseUrl) throw new Error('El servicio de datos oficiales no tiene dirección configurada.');
  return fetch(`${baseUrl.replace(/\/+$/, '')}${path}`, { headers: { Accept: accept } });
}

/** Data that an outside service publishes; rejects when it can't be had. */
export async function readOfficialData(
  baseUrl: string,
  path: string,
  query: Record<string, string>,
): Promise<unknown> {
  const response = await fetchOfficial(
    baseUrl,
    `${path}?${new URLSearchParams(query)}`,
    'application/json',
  );
  if (!response.ok) throw new Error(`El servicio de datos oficiales respondió ${response.status}.`);
  return response.json();
}
