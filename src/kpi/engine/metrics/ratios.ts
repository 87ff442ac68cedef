/** 0 when there is nothing to divide by. */
export const ratio = (part: number, whole: number): number => (whole > 0 ? part / whole : 0);

/** Per cent with its fraction; 0 of nothing. */
export const percentShare = (part: number, whole: number): number => ratio(part * 100, whole);
