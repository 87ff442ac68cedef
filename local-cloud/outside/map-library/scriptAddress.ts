/** Where this script came from: /maps/api/js of one project of the local cloud. */
export const scriptAddress = new URL(
  document.currentScript?.getAttribute('src') ?? '',
  location.href,
);

/** Asks a service below /maps/ of the same project; rejects when it fails. */
export async function askService<T>(name: string, question: Record<string, string>): Promise<T> {
  const answer = await fetch(new URL(`../${name}?${new URLSearchParams(question)}`, scriptAddress));
  if (!answer.ok) throw new Error(`${name}: ${answer.status}`);
  return answer.json();
}
