import { Injectable } from '@angular/core';
import { EMPTY, type Observable } from 'rxjs';
import type { CodeSnippet } from '~/core/models/code-snippet';

@Injectable({ providedIn: 'root' })
export class CodeSheetService {
  openBottomSheet(_model?: CodeSnippet | null, _canEdit = false, _usedCharacters = 0) {
    return { afterDismissed: (): Observable<CodeSnippet | undefined> => EMPTY };
  }
}
