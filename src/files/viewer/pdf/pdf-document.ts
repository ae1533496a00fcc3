// The only file that knows the PDF engine. It comes by import(): others take nothing but types from it.
import {
  GlobalWorkerOptions,
  type PDFDocumentProxy,
  type PDFPageProxy,
  TextLayer,
  VerbosityLevel,
  getDocument,
  version,
} from 'pdfjs-dist/legacy/build/pdf.mjs';
import { Observable, defer, from, switchMap } from 'rxjs';
import { type Size, canvasScale } from './pdf-layout';

const assets = new URL('assets/pdf/', document.baseURI).href;

// Engine and worker must be of one version, whatever a cache holds.
GlobalWorkerOptions.workerSrc = `${assets}pdf.worker.min.mjs?v=${version}`;

export interface PdfDocument {
  numPages: number;
  pages: PdfPage[];
}

/** The document and its worker live as long as the subscription. */
export function openPdf(file: Blob) {
  return defer(() => file.arrayBuffer()).pipe(switchMap(load), switchMap(readPages));
}

/** Its size is in points. Drawing stops when the subscription ends. */
export class PdfPage implements Size {
  readonly width: number;
  readonly height: number;
  /** Points in one unit of its text: more than 1 on very large sheets. */
  readonly userUnit: number;

  constructor(private readonly page: PDFPageProxy) {
    ({ width: this.width, height: this.height } = page.getViewport({ scale: 1 }));
    this.userUnit = page.userUnit;
  }

  /** Answers with a canvas when it is complete. */
  draw(shownWidth: number) {
    return new Observable<HTMLCanvasElement>(subscriber => {
      const viewport = this.page.getViewport({ scale: canvasScale(this, shownWidth, devicePixelRatio) });
      const canvas = document.createElement('canvas');
      canvas.width = Math.max(Math.floor(viewport.width), 1);
      canvas.height = Math.max(Math.floor(viewport.height), 1);
      const task = this.page.render({ canvas, viewport });
      from(task.promise.then(() => canvas)).subscribe(subscriber);
      return () => task.cancel();
    });
  }

  /** Lays the page's words, unseen, into the container, for selecting and for screen readers. */
  writeText(container: HTMLElement) {
    return new Observable<void>(subscriber => {
      const viewport = this.page.getViewport({ scale: 1 });
      const layer = new TextLayer({ textContentSource: this.page.streamTextContent(), container, viewport });
      from(layer.render()).subscribe(subscriber);
      return () => layer.cancel();
    });
  }

  /** Frees the pictures and drawing steps that the engine keeps for the next time. */
  release() {
    this.page.cleanup();
  }
}

function load(data: ArrayBuffer) {
  return new Observable<PDFDocumentProxy>(subscriber => {
    const task = getDocument({
      data,
      cMapUrl: `${assets}cmaps/`,
      iccUrl: `${assets}iccs/`,
      standardFontDataUrl: `${assets}standard_fonts/`,
      wasmUrl: `${assets}wasm/`,
      verbosity: VerbosityLevel.ERRORS,
    });
    task.promise.then(
      pdf => subscriber.next(pdf),
      failure => subscriber.error(failure),
    );
    return () => void task.destroy();
  });
}

/** All sizes are known before anything shows, so that nothing jumps. */
async function readPages(pdf: PDFDocumentProxy): Promise<PdfDocument> {
  const { numPages } = pdf;
  const pages = await Promise.all(Array.from({ length: numPages }, (_, index) => pdf.getPage(index + 1)));
  return { numPages, pages: pages.map(page => new PdfPage(page)) };
}
