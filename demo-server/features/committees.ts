import type { DemoFeature } from '../feature';
import { table } from '../lists';
import { places } from '../places';
import { entering, userByCode } from '../seeding';
import { list, type Fields } from '../store';

import { same } from './shared';

const lists = {
  getAllDesignations: table(
    'desigName desigNameHn desigTypeId',
    `Sarpanch | सरपंच | 4
    Panch | पंच | 4
    Teacher | शिक्षक | 4
    Anganwadi worker | आंगनवाड़ी सेविका | 4
    Group member | समूह सदस्य | 4
    Clerk | क्लर्क | 1`,
  ),
};

const officeBearers = {
  presName: 'Sukhmati',
  presMob: '9876500011',
  presGenderId: 2,
  secName: 'Phulbai',
  secMob: '9876500012',
  secGenderId: 2,
  desigId: 4,
  secretryDesignation: 'Anganwadi worker',
  treasName: 'Ramlal',
  treasMob: '9876500013',
  treasGenderId: 1,
  treasurerDesignation: 'Panch',
};
const stages = [
  ['Jagriti', 'approved'],
  ['Pragati', 'rejectedByBlock'],
  ['Ujala', 'new'],
] as const;

export const committeesDemo: DemoFeature = {
  lists,
  kinds: {
    vhsnc: {
      save: 'saveVhsncReg',
      lists: ['getVhsncListById'],
      needs: ['vhsncName'],
      // A member stays until a request says that she has left.
      merge(body, previous) {
        const sent = list(body.vhsncMemberList);
        const isNamed = ({ id }: Fields) => sent.some((member) => same(member.id, id));
        const others = list(previous?.vhsncMemberList).filter((member) => !isNamed(member));
        return { vhsncMemberList: [...others, ...sent] };
      },
      // A town's committee has its ward where a village's has its village.
      show({ villageId }) {
        const ward = places.ward.find(({ id }) => id === Number(villageId));
        return ward ? { villageName: ward.wardName, villageNameHn: ward.wardNameHn } : {};
      },
    },
  },
  seed(store) {
    for (const [owner, worker] of [
      ['51000001', '61000001'],
      ['62000001', '62000001'],
    ] as const) {
      const put = entering(store, userByCode(store, owner));
      const { villageId, wardId } = userByCode(store, worker);
      for (const [name, stage] of stages) {
        const vhsncMemberList = [
          { mbrName: 'Dhaniram', mbrMob: 9876500014, mbrGenderId: 1, currentDesignationId: 2 },
        ];
        put(
          'vhsnc',
          {
            vhsncName: `${name} Samiti`,
            villageId: villageId || wardId,
            vhsncCons: '2016',
            vhsncRecos: '2022',
            ...officeBearers,
            vhsncMemberList,
          },
          stage,
        );
      }
    }
  },
};
