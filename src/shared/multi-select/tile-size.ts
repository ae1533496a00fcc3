/** In pixels; a tile that has not been measured yet has no sides. */
export class TileSize {
  constructor(
    public height?: number,
    public width?: number,
  ) {}

  getSquare() {
    return (this.height ?? 0) * (this.width ?? 0);
  }
}
