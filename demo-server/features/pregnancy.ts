import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { change, inherit, listOf, nameOf, withNames } from '../kinds';
import { bloodGroups, symptoms } from '../lists';
import { stageAt } from '../seeding';

export const pregnancyDemo: DemoFeature = {
  kinds: {
    pregnantWoman: {
      save: 'savePregnantWomenReg',
      lists: ['getPwListById'],
      needs: ['ecId'],
      refers: { ecId: ['eligibleCouple'] },
      complete: (record, store) => ({
        ...inherit(record, store.get('eligibleCouple', record.ecId), 'regNo', 'caseNo', 'familyMbrId'),
        pwStatus: record.pwStatus || 'Normal',
      }),
      show: (record) => ({
        ...nameOf(bloodGroups, record.bloodGroupId, 'bloodGroup', 'bloodGroupHn'),
        pwSymptomList: withNames(record.pwSymptomList, 'symptomId', symptoms, 'symptomName', 'symptomNameHn'),
      }),
    },
    anc: {
      save: 'saveAncReg',
      lists: ['getAncListById'],
      needs: ['pwId'],
      refers: { pwId: ['pregnantWoman'] },
      complete: (record, store) => ({
        ...inherit(record, store.get('pregnantWoman', record.pwId), 'regNo', 'caseNo', 'ecId', 'familyMbrId'),
        isDeliveryDone: store.all('delivery').some((one) => Number(one.pwId) === Number(record.pwId)),
      }),
      show: (record) => ({
        ancSymptomList: withNames(
          record.ancSymptomList,
          'symptomId',
          symptoms,
          'symptomName',
          'symptomNameHn',
        ),
        ancServiceReceivedList: withNames(
          record.ancServiceReceivedList,
          'serviceReceivedId',
          listOf('getAllServicesReceived'),
          'serviceReceived',
          'serviceReceivedHn',
        ),
      }),
    },
    delivery: {
      save: 'saveDeliveryDetailsReg',
      lists: ['getDeliveryListById'],
      refers: { pwId: ['pregnantWoman'] },
      complete: (record, store) =>
        inherit(record, store.get('pregnantWoman', record.pwId), 'regNo', 'caseNo', 'ecId', 'familyMbrId'),
      after({ pwId, ecId }, store, isNew) {
        if (!pwId || !isNew) return;
        for (const visit of store.all('anc')) {
          if (Number(visit.pwId) === Number(pwId)) store.put('anc', { ...visit, isDeliveryDone: true });
        }
        change(store, 'pregnantWoman', pwId, { isDeliveryDone: true });
        // The couple can be followed up again; its next pregnancy is a new case.
        const couple = store.get('eligibleCouple', ecId);
        change(store, 'eligibleCouple', ecId, { isPregnant: false, caseNo: Number(couple?.caseNo ?? 0) + 1 });
      },
    },
  },
  perCouple({ put, woman, isPregnant, index }) {
    if (!isPregnant) return;
    const isOver = index % 6 === 3;
    const isAtRisk = index % 2 === 1;
    const lmpDate = day(isOver ? -290 : -120);
    const dates = { lmpDate, eddDate: day(280, lmpDate) };
    const visitDate = day(isOver ? -200 : -40);
    const body = { height: '152', weightKg: '48', weightGrm: '500' };

    const before = { prevPregnancyNo: 2, prevLiveBirthsNo: 2, pregnancyWeeks: 11, bloodGroupId: 3 };
    const risk = {
      pwStatus: isAtRisk ? 'High Risk' : 'Normal',
      pwSymptomList: [{ symptomId: isAtRisk ? 2 : 1 }],
    };
    const registered = { ...woman, ...dates, ...body, ...before, ...risk, visitDate };
    const { id: pwId } = put('pregnantWoman', registered, stageAt(index + 1));

    const held = {
      ancNo: 1,
      visitDate: day(-15),
      ancDate: day(-15),
      nextVisitDate: day(15),
      instTypeId: 1,
      instId: 1,
    };
    const answers = { isAborted: false, isAncDone: true, isPmsma: true, diabetic: false, fetalMoveId: 1 };
    const found = {
      systolic: '118',
      diastolic: '76',
      pwStatus: 'Normal',
      ancSymptomList: [{ symptomId: 1 }],
    };
    const received = { ancServiceReceivedList: [{ serviceReceivedId: 2 }] };
    put(
      'anc',
      { ...woman, ...dates, ...body, pwId, ...held, ...answers, ...found, ...received },
      stageAt(index),
    );
    if (!isOver) return;

    const outcome = {
      deliveryDate: day(-10),
      instTypeId: 1,
      govInstId: 2,
      deliveryTypeId: 1,
      delOutcomeId: 1,
    };
    put('delivery', { ...woman, pwId, eddDate: dates.eddDate, visitDate, ...outcome, deliveredOutcomeNo: 1 });
  },
};
