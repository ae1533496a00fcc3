type Point = readonly [x: number, y: number];

/** Its width and its points are counted in the picture's own pixels. */
export interface DrawnLine {
  color: string;
  width: number;
  points: readonly Point[];
}

/** Lines that were taken back can come again until something else is drawn. */
export interface Drawing {
  lines: readonly DrawnLine[];
  undone: readonly DrawnLine[];
}

export const emptyDrawing: Drawing = { lines: [], undone: [] };

export function withLine({ lines }: Drawing, line: DrawnLine): Drawing {
  return { lines: [...lines, line], undone: [] };
}

/** What was drawn while the others were on their way is still to be stored. */
export function withoutStored({ lines }: Drawing, stored: readonly DrawnLine[]): Drawing {
  return { lines: lines.filter(line => !stored.includes(line)), undone: [] };
}

export function undo({ lines, undone }: Drawing): Drawing {
  return { lines: lines.slice(0, -1), undone: [...undone, ...lines.slice(-1)] };
}

export function redo({ lines, undone }: Drawing): Drawing {
  return { lines: [...lines, ...undone.slice(-1)], undone: undone.slice(0, -1) };
}

export function paintLines(context: CanvasRenderingContext2D, lines: readonly DrawnLine[]) {
  for (const { color, width, points } of lines) {
    Object.assign(context, { strokeStyle: color, lineWidth: width, lineCap: 'round', lineJoin: 'round' });
    context.beginPath();
    for (const point of points) context.lineTo(...point);
    context.stroke();
  }
}
