import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { GroupGridComponent } from './group-grid.component';
import { GroupState } from '../data/group.state';
import { PeopleGridComponent } from '~/admin/tiles/people-grid.component';
import { setUpSignedInUser } from '~/testing/signed-in-user';

const ResizeObserverStub = class {
  observe() {}
  disconnect() {}
};

it('a coach who quickly clicks two members of a group selects both', async () => {
  vi.stubGlobal('ResizeObserver', ResizeObserverStub);
  const { store, patchStore } = setUpSignedInUser([GroupState]);
  patchStore({ authState: { currentTeamState: { members: [{ id: 7 }, { id: 8 }] } } });
  const fixture = TestBed.createComponent(GroupGridComponent);
  fixture.componentRef.setInput('isEditMode', true);
  await fixture.whenStable();

  const { pick } = fixture.debugElement.query(By.directive(PeopleGridComponent)).componentInstance;
  for (const id of [7, 8]) pick.emit(id); // the second click comes before the first one is rendered
  expect(store.selectSnapshot(GroupState.selectedUsers)).toEqual([7, 8]);
});
