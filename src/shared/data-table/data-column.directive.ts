import { Directive, TemplateRef, booleanAttribute, inject, input } from '@angular/core';

export interface RowContext<Row> {
  $implicit: Row;
}

/** A column of `zel-data-table`; the template is its cell. */
@Directive({ selector: 'ng-template[zelColumn]' })
export class DataColumnDirective<Row> {
  readonly cell = inject<TemplateRef<RowContext<Row>>>(TemplateRef);

  /** The field by which the column sorts. */
  readonly prop = input.required<string>({ alias: 'zelColumn' });
  /** The table's rows: they give the cell's row its type. */
  readonly of = input.required<readonly Row[]>();
  readonly heading = input.required<string>();
  readonly headingId = input<string>();
  /** In pixels. Without it the column shares what the others leave. */
  readonly width = input<number>();
  /** The `zelColumn` below which it stands on a phone, in the same row. */
  readonly below = input<string>();
  /** Left out on a phone. */
  readonly wideOnly = input(false, { transform: booleanAttribute });

  static ngTemplateContextGuard<Row>(_: DataColumnDirective<Row>, context: unknown): context is RowContext<Row> {
    return !!context;
  }
}
