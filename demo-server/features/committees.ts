import type { DemoFeature } from '../feature';

export const committeesDemo: DemoFeature = {
  kinds: {
    vhsnc: { save: 'saveVhsncReg', lists: ['getVhsncListById'], needs: ['vhsncName'] },
  },
  perWorker({ worker, put }) {
    const president = { presName: 'Sukhmati', presMob: '9876500011', presGenderId: 2 };
    const secretary = { secName: worker.name, secMob: worker.mobile, secGenderId: 2 };
    const vhsncMemberList = [
      { mbrName: 'Dhaniram', mbrMob: 9876500012, mbrGenderId: 1, currentDesignationId: 2 },
    ];
    const vhsncName = `${worker.villageName ?? worker.wardName} Samiti`;
    put('vhsnc', { vhsncName, vhsncCons: '2020-01-15', ...president, ...secretary, vhsncMemberList });
  },
};
