export const leastCells = 5;
export const mostCells = 20;

/** The number of columns, or of rows, once the pointer has gone from one to another: one stays beyond it. */
export function adjustCount(count: number, previous: number, pointed: number) {
  if (pointed > 3 && pointed === count - 1 && pointed !== previous) return Math.min(count + 1, mostCells);
  return previous >= 3 && pointed < previous ? Math.max(pointed, 3) + 2 : count;
}

export function tableHtml(columns: number, rows: number) {
  const row = `<tr>${'<td><br></td>'.repeat(columns)}</tr>`;
  return `<table><tbody>${row.repeat(rows)}</tbody></table><br>`;
}
