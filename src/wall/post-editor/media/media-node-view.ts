import {
  ApplicationRef,
  type ComponentRef,
  type EnvironmentInjector,
  createComponent,
  inputBinding,
  outputBinding,
  signal,
} from '@angular/core';
import type { Node } from 'prosemirror-model';
import type { EditorView, NodeView } from 'prosemirror-view';
import type { Size } from './media-size';
import { ResizableMediaViewComponent } from './resizable-media-view.component';
import { setAttributes } from '~/shared/editor/commands/align-command';
import { drawNode } from '~/shared/editor/document/draw-node';
import { wrapperStyle } from '~/shared/editor/document/media-nodes';
import { ContentProcessingService } from '~/wall/data/post-text/content-processing.service';

/** Keeps a picture or video of the document, and what shows of it, alike. */
export class MediaNodeView implements NodeView {
  readonly dom: HTMLElement;

  private readonly component: ComponentRef<ResizableMediaViewComponent>;
  private readonly isSelected = signal(false);
  /** The node of the picture or player that stands there. */
  private shown: Node;

  constructor(
    wrapper: Node,
    private readonly view: EditorView,
    private readonly getPosition: () => number | undefined,
    environmentInjector: EnvironmentInjector,
  ) {
    this.shown = wrapper.firstChild!;
    this.dom = document.createElement(wrapper.type.name === 'imageWrapper' ? 'zel-image-view' : 'zel-video-view');
    this.dom.className = wrapper.attrs['clazz'];
    this.place(wrapper);
    this.component = createComponent(ResizableMediaViewComponent, {
      environmentInjector,
      hostElement: this.dom,
      projectableNodes: [[drawNode(this.shown)]],
      bindings: [
        inputBinding('isSelected', this.isSelected),
        outputBinding<Size>('measured', size => this.addMissing(size)),
        outputBinding<Size>('resized', size => this.view.dispatch(this.withSize(size))),
      ],
    });
    environmentInjector.get(ApplicationRef).attachView(this.component.hostView);
    environmentInjector.get(ContentProcessingService).locateFiles(this.dom);
  }

  /** Another picture or player gets a view of its own. */
  update(wrapper: Node) {
    if (!wrapper.firstChild?.eq(this.shown)) return false;
    this.place(wrapper);
    return true;
  }

  selectNode() {
    this.dom.classList.add('ProseMirror-selectednode');
    this.isSelected.set(this.view.editable);
  }

  deselectNode() {
    this.dom.classList.remove('ProseMirror-selectednode');
    this.isSelected.set(false);
  }

  destroy() {
    this.component.destroy();
  }

  private place({ attrs }: Node) {
    this.dom.style.cssText = wrapperStyle(attrs) ?? '';
  }

  /** With it, a reader's page keeps the picture's room. Nobody has edited anything. */
  private addMissing(size: Size) {
    const missing = Object.entries(size).filter(([side, length]) => length && this.shown.attrs[side] === null);
    if (missing.length) this.view.dispatch(this.withSize(Object.fromEntries(missing)).setMeta('addToHistory', false));
  }

  private withSize(size: Partial<Size>) {
    const { tr } = this.view.state;
    const position = this.getPosition()! + 1;
    const known = Object.entries(size).filter(([side]) => side in this.shown.attrs);
    setAttributes(tr, position, Object.fromEntries(known));
    this.shown = tr.doc.nodeAt(position)!;
    return tr;
  }
}
