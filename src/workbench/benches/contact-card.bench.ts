import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { BenchCaseComponent } from '../bench-case.component';
import { CurrentUser } from '~/core/models/current-user';
import { ContactCardComponent } from '~/shared/people/contact-card.component';
import { PersonInfo } from '~/shared/people/person-info';

const jonas = { id: 3, firstName: 'Jonas', lastName: 'Lind' };
const reachable = { email: 'jonas@harbour.example', phoneNumber: '+47 555 01 34' };

@Component({
  imports: [BenchCaseComponent, ContactCardComponent],
  template: `
    @for (example of examples; track example.name) {
      <bench-case [name]="example.name">
        <zel-user-info
          [programLogo]="example.logo"
          [showClose]="!!example.logo"
          [showRelationship]="true"
          [user]="example.person"
        />
      </bench-case>
    }
  `,
  styles: `
    zel-user-info {
      width: 320px;
      border: 1px solid var(--hairline);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactCardBench {
  protected readonly examples = [
    { name: 'Only a name', person: new PersonInfo(jonas) },
    {
      name: 'Everything, for the person themselves',
      logo: 'assets/team_management_back.jpg',
      person: new PersonInfo({
        ...jonas,
        ...reachable,
        id: 1,
        relationship: 'Parent',
        photo: 'assets/team_management_back.jpg',
        addressLine1: 'Harbour Road 1',
        city: 'Bergen',
        zipCode: '5003',
        country: 'Norway',
      }),
    },
    {
      name: 'Long texts',
      person: new PersonInfo({
        ...reachable,
        id: 4,
        firstName: 'Maximiliane-Friederike',
        lastName: 'von und zu Hohenlohe-Langenburg',
        email: 'maximiliane-friederike.von.und.zu.hohenlohe-langenburg@harbour.example',
      }),
    },
  ];

  constructor() {
    const store = inject(Store);
    const { authState, ...others } = store.snapshot();
    const currentUserState = { ...authState.currentUserState, current: new CurrentUser({ id: 1 }) };
    store.reset({ ...others, authState: { ...authState, currentUserState } });
  }
}
