/** The server's controller for the folders of a feature; the numbers are those of `FeatureKind`. */
export enum DirectoryController {
  PositionsBoardDirectory = 6,
  QuizDirectory = 9,
}
