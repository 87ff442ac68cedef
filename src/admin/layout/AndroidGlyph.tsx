import { LineDrawing } from '@/controls/LineDrawing';

/** Head of a robot, for the download of the Android application. */
export function AndroidGlyph({ size }: { size: number }) {
  return (
    <LineDrawing size={size}>
      <path d="M4.5 17.5a7.5 7.5 0 0 1 15 0zM8.3 11 6.5 7.8M15.7 11l1.8-3.2M9.2 14.4h.01M14.8 14.4h.01" />
    </LineDrawing>
  );
}
