import { ApprovalLevel, RoleId } from '@/records/chain';

import { day, done, Refusal, type Call } from '../calls';
import type { DemoFeature } from '../feature';
import { nameOf } from '../kinds';
import { approvalStates, both, table } from '../lists';
import { people, shown } from '../people';
import { entering, userByCode } from '../seeding';
import { list, type Fields, type Row } from '../store';
import { attach } from '../uploads';

import { isVisible, topics, rowNamed } from './shared';

const modes = both('trainingModeName', 'Online | ऑनलाइन\nIn person | आमने-सामने');

// The lines of the training plan and what they may cost.
const slNos = table('slNo', '101\n102');
const gois = table('goiNum slNoId', 'GOI-1 | 1\nGOI-2 | 1\nGOI-3 | 2');
const subGois = table('subGoiNum slNoId goiId', 'GOI-1.1 | 1 | 1\nGOI-2.1 | 1 | 2\nGOI-3.1 | 2 | 3');

// The state's support staff have no accounts in the app.
const SUPPORT_ROLE = 9;
const supportUsers = [
  { id: 901, name: 'Rakesh Chandra', userCode: '91000001', roleId: SUPPORT_ROLE },
  { id: 902, name: 'Vandana Rao', userCode: '91000002', roleId: SUPPORT_ROLE },
];

const isApproved = ({ approvedLevelId }: Fields) => approvedLevelId === ApprovalLevel.FullyApproved;

const questions = table(
  'topicId ques quesHn right rightHn wrong wrongHn',
  `1 | When does breastfeeding begin? | स्तनपान कब शुरू करें? | Within one hour | एक घंटे के अंदर | After a day | एक दिन बाद
  1 | What is given in the first six months? | पहले छह महीने क्या दें? | Breast milk only | सिर्फ़ माँ का दूध | Water and honey | पानी और शहद
  2 | Which blood pressure is a danger sign? | कौन सा बीपी खतरे का संकेत है? | 140/90 and above | 140/90 या ज़्यादा | 110/70 | 110/70
  3 | How often is the checklist filled in? | जोखिम जाँच कितनी बार होती है? | Every year | हर साल | Once in a lifetime | जीवन में एक बार
  3 | Who is checked with the risk checklist? | | Everyone from 30 years | 30 साल से ऊपर सबकी | Children | `,
).map((question): Fields => {
  const { id, right, rightHn, wrong, wrongHn } = question;
  // The right answer must not always stand first.
  const options: Fields[] = [
    { id: Number(id) * 10 + 1, quesOption: right, quesOptionHn: rightHn, quesId: id, isCorrect: true },
    { id: Number(id) * 10 + 2, quesOption: wrong, quesOptionHn: wrongHn, quesId: id, isCorrect: false },
  ];
  const trngQuesOptn = Number(id) % 2 ? options : options.reverse();
  return { id, topicId: question.topicId, ques: question.ques, quesHn: question.quesHn, trngQuesOptn };
});

/** A training as the server keeps it, with the names that its ids stand for. */
function training(call: Call, one: Row): Fields {
  const { store, user } = call;
  const topic = rowNamed(topics, one.topicId);
  const mode = rowNamed(modes, one.trainingModeId);
  const venue = store.get('venues', one.venueId);
  const trainerList = list(one.trainerList).map((given) => {
    // A new training names its trainers by their ids, an edit by entries.
    const entry = typeof given === 'object' ? given : { id: 0, trainerId: given };
    const trainer = store.get('users', entry.trainerId);
    const trainerCode = trainer?.userCode;
    return { ...entry, name: trainer?.name, trainerName: trainer?.name, trainerCode };
  });
  const attended = store
    .all('attendance')
    .filter((row) => row.trainingId === one.id && row.userId === user.id);
  const cadre = both('roleName', 'KORVEL | कोरवेल');
  const batchSize = store.get('batches', one.batchId)?.batchSize ?? 0;
  const fileDetails = list(one.fileDetails).filter(
    (file) => file.serviceType !== 'TRAINING_PHOTO' || file.userId === user.id,
  );
  return {
    ...one,
    // The stored path is that of the newest file, which may be somebody else's photo.
    documentPath: undefined,
    topicName: topic.topicName,
    topicNameHn: topic.topicNameHn,
    headTopicId: 1,
    headTopicName: 'Health of mother and child',
    headTopicNameHn: 'माँ और बच्चे की सेहत',
    trainingName: one.name,
    trainingNameHn: one.nameHn ?? one.name,
    trainingTypeId: 1,
    trainingModeName: mode.trainingModeName,
    trainingModeNameHn: mode.trainingModeNameHn,
    venueName: venue?.venueName,
    venueNameHn: venue?.venueNameHn,
    latitude: venue?.latitude ?? null,
    longitude: venue?.longitude ?? null,
    trainerList,
    cadreRoleIds: cadre,
    attandanceList: attended,
    batchSize,
    noofparticipant: batchSize,
    sessionTypeId: 1,
    sessionName: 'Full day',
    sessionNameHn: 'पूरा दिन',
    trainerRoleId: 8,
    roleName: 'ANM',
    roleNameHn: 'एएनएम',
    batchList: one.batchId
      ? [{ batchId: one.batchId, topicName: topic.topicName, topicNameHn: topic.topicNameHn }]
      : [],
    trngDate: one.fromDate,
    trngTime: one.fromTime,
    contentUrl: one.trainingLink,
    iecContentUrl: one.trainingLink,
    ...nameOf(approvalStates, one.approvedLevelId, 'approvalState', 'approvalStateHn'),
    fileDetails,
  };
}
const trainings = (call: Call) =>
  call.store
    .all('training')
    .filter((one) => isApproved(one) || isVisible(call, one))
    .map((one) => training(call, one));
const trainingsOfMode = (call: Call, isOnline: boolean) =>
  trainings(call).filter((one) => isApproved(one) && (Number(one.trainingModeId) === 1) === isOnline);

/** An assessment belongs to an online training; its answers are marked when they are sent. */
const assessments = (call: Call): Fields[] =>
  trainingsOfMode(call, true).map((one) => {
    const id = Number(one.id) * 100 + call.user.id;
    const answers = call.store.all('assessmentAnswers').filter((answer) => answer.asmnntId === id);
    const totalMarks = answers.filter(({ quesId, ansId }) => {
      const options = list(questions.find((question) => question.id === quesId)?.trngQuesOptn);
      return options.some((option) => option.id === Number(ansId) && option.isCorrect);
    }).length;
    const result = totalMarks * 2 >= answers.length ? 'Pass' : 'Fail';
    const topic = { trngTopicId: one.topicId, topicName: one.topicName, topicNameHn: one.topicNameHn };
    const head = {
      headTopicId: one.headTopicId,
      headTopicName: one.headTopicName,
      headTopicNameHn: one.headTopicNameHn,
    };
    return { id, ...head, ...topic, ...(answers.length > 0 ? { totalMarks, result } : {}) };
  });

export const trainingDemo: DemoFeature = {
  kinds: {
    training: {
      save: 'saveTraining',
      needs: ['name'],
      reply: ({ id }) => ({ id }),
    },
  },
  answers: {
    postTrainingFilesUpload: attach,
    getTrainings: trainings,
    getTrainingById: (call) => trainings(call).find((one) => one.id === Number(call.id)) ?? {},
    getTrainingModuleByUserCode: (call) => trainingsOfMode(call, false),
    getOnlineTrainingModuleByUserCode: (call) => trainingsOfMode(call, true),
    getTrainingTopics: () => topics,
    getTrainingModes: () => modes,
    getTrainingVenues: ({ store }) => store.all('venues'),
    getTrainingBatches: ({ store }) => store.all('batches'),
    getTrainers: ({ store }) =>
      store
        .all('users')
        .filter((user) => user.roleId === RoleId.ANM || user.roleId === RoleId.BAF)
        .map(({ id, name, userCode }) => ({ id, name, trainerCode: userCode })),
    postTrainingSave({ store, body, user: { districtName, blockName } }) {
      if (!String(body.venueName ?? '').trim()) throw new Refusal('The name is missing.', 'नाम भरना ज़रूरी है।');
      return done(
        'Venue saved',
        'जगह सेव हो गई',
        store.put('venues', { ...body, id: 0, districtName, blockName, venueNameHn: body.venueName }),
      );
    },
    postGetTrainingUsersList(call) {
      const { roleId, ...location } = call.body;
      return roleId === SUPPORT_ROLE
        ? supportUsers
        : people(call, { roleIds: [roleId], location }).map(shown);
    },
    postTrainingBatchSave({ store, body }) {
      if (!String(body.batchName ?? '').trim()) throw new Refusal('The name is missing.', 'नाम भरना ज़रूरी है।');
      const batchSize = Number(body.batchSize) || list(body.participantList).length;
      return done('Batch saved', 'बैच सेव हो गया', store.put('batches', { ...body, id: 0, batchSize }));
    },
    saveTrainingAttendance({ store, body, user }) {
      const isKnown = store.get('training', body.trainingId) !== undefined;
      if (!isKnown) throw new Refusal('This training is not on the server.', 'यह ट्रेनिंग सर्वर पर नहीं है।');
      const before = store.all('attendance');
      if (before.some((row) => row.trainingId === body.trainingId && row.userId === user.id)) {
        throw new Refusal('Your attendance is recorded already.', 'आपकी हाज़िरी पहले से लगी है।');
      }
      store.put('attendance', { ...body, id: 0, userId: user.id });
      return done('Attendance recorded', 'हाज़िरी लग गई');
    },

    getDreModules: () => both('moduleName', 'Module 6 | मॉड्यूल 6\nModule 7 | मॉड्यूल 7'),
    getAllSlno: () => slNos,
    getGoiBySlno: ({ id }) => gois.filter((one) => one.slNoId === Number(id)),
    getSubGoiBySlno: ({ query }) =>
      subGois.filter((one) => one.slNoId === Number(query.slNo) && one.goiId === Number(query.goiNo)),
    getSchemeBySlno: ({ id }) => [
      { poolName: 'RCH', fmrName: `FMR ${id}`, themeName: 'Community', schemeName: 'Training of workers' },
    ],
    postGetRopbyDetails: ({ body }) =>
      body.slNoId && body.goiId && body.moduleId
        ? { perUnitCost: 450, remainingAmount: 90_000, remainingUnit: 200 }
        : {},
    getAllAssessmentRecords: (call) => {
      const all = assessments(call);
      return {
        pendingAssessments: all.filter((one) => one.result === undefined),
        completedAssessments: all.filter((one) => one.result !== undefined),
      };
    },
    postAssessmentQuations: ({ body }) => questions.filter((one) => one.topicId === Number(body.trngTopicId)),
    getByAssmentId: ({ store, id }) =>
      store.all('assessmentAnswers').filter((one) => one.asmnntId === Number(id)),
    postSaveAssessmentDetails(call) {
      const answers = list(call.body);
      const own = new Set(assessments(call).map((one) => one.id));
      if (answers.length === 0 || answers.some((answer) => !own.has(answer.asmnntId))) {
        throw new Refusal('This assessment is not yours.', 'यह परीक्षा आपकी नहीं है।');
      }
      const isTaken = ({ asmnntId }: Fields) => asmnntId === answers[0]?.asmnntId;
      if (call.store.all('assessmentAnswers').some(isTaken)) {
        throw new Refusal('This assessment is submitted already.', 'यह परीक्षा पहले ही जमा हो चुकी है।');
      }
      for (const answer of answers) call.store.put('assessmentAnswers', { ...answer, id: 0 });
      return done('Assessment saved', 'परीक्षा सेव हो गई');
    },
    postSaveParticipantAssessment: ({ store, body, user }) => {
      store.put('participations', { ...body, id: 0, userId: user.id, date: day() });
      return null;
    },
  },
  seed(store) {
    const [organiser, trainer] = [userByCode(store, '41000001'), userByCode(store, '81000001')];
    const put = entering(store, organiser);
    const { districtName, blockName } = organiser;
    const hall = { venueName: 'Belpani training hall', venueNameHn: 'बेलपानी ट्रेनिंग भवन' };
    const venue = store.put('venues', { ...hall, districtName, blockName, latitude: 22.1, longitude: 82.1 });
    const batch = store.put('batches', { batchName: 'Belpani 1', batchSize: 30 });
    const hours = { isRefresher: false, fromTime: '10:00', toTime: '16:00' };
    const inPerson = {
      trainingModeId: 2,
      venueId: venue.id,
      batchId: batch.id,
      trainerList: [{ trainerId: trainer.id }],
    };
    put(
      'training',
      {
        ...hours,
        ...inPerson,
        name: 'Newborn care',
        nameHn: 'नवजात शिशु की देखभाल',
        topicId: 1,
        fromDate: day(),
        toDate: day(2),
      },
      'approved',
    );
    const online = { trainingModeId: 1, trainingLink: 'https://example.org/training', trainerList: [] };
    put(
      'training',
      {
        ...hours,
        ...online,
        name: 'Risk checklist',
        topicId: 3,
        fromDate: day(-3),
        toDate: day(30),
      },
      'approved',
    );
    entering(store, userByCode(store, '51000001'))('training', {
      ...hours,
      ...inPerson,
      name: 'Danger signs',
      topicId: 2,
      fromDate: day(14),
      toDate: day(15),
    });
  },
};
