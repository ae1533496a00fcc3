const createSampleFileInfo = (id: number, name: string, type: string) => ({
  id,
  uuid: `00000000-0000-4000-8000-000000000${id}`,
  name,
  type,
});

/** Files that exist as soon as the server has started. The initial data and the tests use them. */
export const samples = {
  /** 4000 by 3000 pixels. */
  largePicture: createSampleFileInfo(901, 'Home ground.jpg', 'image/jpeg'),
  /** 160 by 120 pixels. */
  smallPicture: createSampleFileInfo(902, 'Badge.png', 'image/png'),
  /** 900 by 1350 pixels. */
  tallPicture: createSampleFileInfo(903, 'New kit.jpg', 'image/jpeg'),
  /** 960 by 600 pixels. */
  widePicture: createSampleFileInfo(913, 'Match day.jpg', 'image/jpeg'),
  /** The drawn answer to a quiz question: `largePicture` with lines over it. */
  drawnAnswer: createSampleFileInfo(914, 'QuizImage.svg', 'image/svg+xml'),
  svg: createSampleFileInfo(904, 'Formation.svg', 'image/svg+xml'),
  gif: createSampleFileInfo(905, 'Goal.gif', 'image/gif'),
  /** Twelve seconds long. */
  video: createSampleFileInfo(906, 'Passing drill.mp4', 'video/mp4'),
  /** Twelve seconds long. */
  sound: createSampleFileInfo(907, 'Team chant.mp3', 'audio/mpeg'),
  text: createSampleFileInfo(908, 'Packing list.txt', 'text/plain'),
  onePagePdf: createSampleFileInfo(909, 'Match sheet.pdf', 'application/pdf'),
  twelvePagePdf: createSampleFileInfo(910, 'Season plan.pdf', 'application/pdf'),
  /** 200 pages. */
  longPdf: createSampleFileInfo(911, 'Coaching manual.pdf', 'application/pdf'),
  office: createSampleFileInfo(
    912,
    'Code of conduct.docx',
    'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  ),
  brokenPicture: createSampleFileInfo(921, 'Broken.jpg', 'image/jpeg'),
  brokenVideo: createSampleFileInfo(922, 'Broken.mp4', 'video/mp4'),
  brokenSound: createSampleFileInfo(923, 'Broken.mp3', 'audio/mpeg'),
  brokenPdf: createSampleFileInfo(924, 'Broken.pdf', 'application/pdf'),
};

/** A file that doesn't exist on the server, for tests of broken links. */
export const missingFile = createSampleFileInfo(999, 'Missing.jpg', 'image/jpeg');
