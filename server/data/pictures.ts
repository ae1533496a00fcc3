import type { Person } from './people';
import { northHarbour, type Team } from './teams';

const frame = (content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100" width="400" height="400">${content}</svg>`;

const figure = (colour: string) =>
  `<circle cx="50" cy="40" r="17" fill="${colour}"/><path d="M16 100a34 34 0 0 1 68 0z" fill="${colour}"/>`;

export const drawNobody = () => frame(`<rect width="100" height="100" fill="#e3e5e4"/>${figure('#b4b9b6')}`);

export function drawPortrait({ id }: Person) {
  const hue = (id * 47) % 360;
  return frame(`<rect width="100" height="100" fill="hsl(${hue} 45% 78%)"/>${figure(`hsl(${hue} 40% 38%)`)}`);
}

export function drawLogo({ id, name }: Team) {
  const initials = (name.match(/[\p{L}\p{N}]+/gu) ?? []).map(word => word[0]);
  const hue = (205 + (id - northHarbour) * 40) % 360;
  return frame(
    `<rect width="100" height="100" fill="hsl(${hue} 60% 18%)"/>` +
      `<text x="50" y="65" text-anchor="middle" fill="#fff" font-family="Inter, Arial, sans-serif" ` +
      `font-weight="700" font-size="42">${initials.slice(0, 2).join('')}</text>`,
  );
}

/** Stands for the first page of every document. */
export const drawPage = () =>
  frame(
    '<rect width="100" height="100" fill="#fff"/><path d="M14 16h44" stroke="#33403a" stroke-width="5"/>' +
      '<path d="M14 30h72M14 37h72M14 44h50" stroke="#b4b9b6" stroke-width="2"/>' +
      '<rect x="14" y="54" width="72" height="34" fill="#2f7d4f"/>',
  );

export const drawSlide = (number: number) =>
  frame(
    '<rect width="100" height="100" fill="#2f7d4f"/><text x="50" y="62" text-anchor="middle" fill="#fff" ' +
      `font-family="Inter, Arial, sans-serif" font-size="34">${number}</text>`,
  );
