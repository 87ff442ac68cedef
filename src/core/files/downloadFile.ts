/** Time that a slow browser gets to take over the content, in milliseconds. */
const HELD_FOR = 60_000;

/** Offers content to the user as a download; text is written as UTF-8. `type` is the MIME type, for text content. */
export function downloadFile(
  fileName: string,
  content: Blob | string,
  type = 'text/plain;charset=utf-8',
): void {
  const blob = typeof content === 'string' ? new Blob([content], { type }) : content;
  const address = URL.createObjectURL(blob);
  const link = document.createElement('a');
  link.href = address;
  link.download = fileName;
  link.hidden = true;
  document.body.append(link);
  link.click();
  link.remove();
  setTimeout(() => URL.revokeObjectURL(address), HELD_FOR);
}
