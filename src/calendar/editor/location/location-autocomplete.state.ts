import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, Selector, State, type StateContext } from '@ngxs/store';
import { catchError, tap } from 'rxjs';
import * as LocationActions from './location-autocomplete.actions';
import { TomTomApiService } from './tom-tom-api.service';
import { TomTomKeyApiService } from './tom-tom-key-api.service';
import { whileSame } from '~/core/api/while-same';

export interface LocationAutocompleteStateModel {
  /** What was found for the term. */
  addresses: string[];
  /** Searched for last. */
  term: string;
}

type Context = StateContext<LocationAutocompleteStateModel>;

/** With one of these in it a text is not searched for. */
const restrictedSymbols = /[#%?/|]/;

/** The addresses that are suggested while a location is typed. */
@State<LocationAutocompleteStateModel>({
  name: 'locationAutocompleteState',
  defaults: { addresses: [], term: '' },
})
@Injectable()
export class LocationAutocompleteState implements NgxsOnInit {
  private readonly tomTomApiService = inject(TomTomApiService);
  private readonly tomTomKeyApiService = inject(TomTomKeyApiService);

  @Selector()
  static addresses({ addresses }: LocationAutocompleteStateModel) {
    return addresses;
  }

  @Selector()
  static term({ term }: LocationAutocompleteStateModel) {
    return term;
  }

  ngxsOnInit({ dispatch }: Context) {
    dispatch(new LocationActions.GetKeyToUseTomtomApi());
  }

  @Action(LocationActions.GetKeyToUseTomtomApi)
  onGetKey() {
    return this.tomTomKeyApiService.getKey().pipe(tap(({ value }) => this.tomTomApiService.setKey(value)));
  }

  @Action(LocationActions.ChangeTermForLocation)
  onChangeTerm({ dispatch, getState }: Context, { payload }: LocationActions.ChangeTermForLocation) {
    if (payload === getState().term) return;
    return dispatch(
      payload ? new LocationActions.GetRelevantAddresses(payload) : new LocationActions.ClearRelevantAddresses(),
    );
  }

  @Action(LocationActions.ClearRelevantAddresses)
  onClearAddresses({ setState }: Context) {
    setState({ addresses: [], term: '' });
  }

  /** The term is held from the start, so that going back to the one before searches again. */
  @Action(LocationActions.GetRelevantAddresses, { cancelUncompleted: true })
  onGetAddresses({ dispatch, getState, setState }: Context, { payload: term }: LocationActions.GetRelevantAddresses) {
    setState({ addresses: [], term });
    if (restrictedSymbols.test(term)) return;
    return this.tomTomApiService.getRelevantAddresses(term).pipe(
      whileSame(() => getState().term),
      tap(addresses => setState({ addresses, term })),
      catchError(() => dispatch(new LocationActions.ClearRelevantAddresses())),
    );
  }
}
