import { RecordMode } from '@/features/modes';
import type { masterMethods, userMethods } from '@/server/methods';

/**
 * What the programme's server promises of each method's answer. The names of fields are divided by spaces or
 * line breaks. `rows` are those of a list in `data`, `record` those of a single one; `*` is any name. A list or record
 * inside has its fields under its own name.
 */
export interface Promised {
  rows?: string;
  record?: string;
  /** What stands beside `data`. Where there is no `message`, none is promised. */
  beside?: string;
  /** What may be missing. */
  may?: string;
  /** What may come as a text where it is a number. */
  texts?: string;
  /** What it answers where it has nothing: an empty `data`, or a refusal with this status. */
  none?: string;
  /** Names that nobody has settled: the demo server has its own. A programme's server may have others, or none. */
  own?: string;
  /** The fields of a row that surely come, where that is not settled for all. */
  least?: string;
  [inside: string]: string | undefined;
}

/** The places in which a record lies. */
const placeIds = `
  blockId blockTypeId clusterId districtId gpId hierarchyTypeId hscHwcId locationTypeId stateId
  uchcId ulbId uphcId villageId wardId
`;
/** The village or the ward of a record, with its names. */
const placeNames = 'villageId villageName villageNameHn wardId wardName wardNameHn';
/** Why a record came back, in the words of each level. */
const remarks = 'bttAprRemarks dpcAprRemarks ksAprRemarks stateAprRemarks sttAprRemarks';
/** Where a record lies, who has entered it, and how far it has come. */
const entry = `
  ${placeIds}
  approvedLevelId entryDate id isWorkForOther modeId modeName requestTypeId statusId userCode
  workForUserCode workingReasonOnbehalfOthers
`;
/** What the list of a kind tells besides the kind's own fields. */
const ofEveryRecord = `${entry} ${remarks}`;

const family = `
  ${ofEveryRecord}
  aadhar aadharNo abhaAddress abhaNumber adolescents ancTypeId anthrax bordetella casteId chcName
  childs0to9 covid createdBy dengue diphtheria disabilityType disabilityTypeHn disabilityTypeId
  encrAadharNo fadolescent familyIdLocal familyMbrId familyRegistrationStatus familyStatusDisease
  familyStatusDivorcee familyStatusNone familyStatusOldAge familyStatusSingle familyStatusWidow
  fchild fcounts fever flu hashCode hofId houseNo ifaId isDisability isFamilyHeadChanged isHof
  isInterStateMigrated isIntraStateMigrated isMigrated isPmsma madolescent mchild mcounts mcpHeight
  mcpWeight mobile mobNo mohalla monthId name nextSurveyDate otherSchemesDiscussed priority pvgts
  regNo rejectReason religionId remarks status tolaName totalMbrCounts transAdolescent transChild
  transCount villageList villageName wardName year
`;
const familyMay = `
  aadhar ancTypeId anthrax bordetella covid dengue diphtheria familyIdLocal fever flu hashCode ifaId
  isPmsma mcpHeight mcpWeight otherSchemesDiscussed regNo rejectReason villageList
`;
const member = `
  age approvalState approvedLevelId beneficiaryName diseaseName diseaseNameHn dob familyHeadName
  familyId familyMbrId genderType genderTypeHn homeSurveyId id isCured isHof memberId statusId
  surveyDate totalMbrCounts uchcId ulbId uphcId villageId villageName villageNameHn visitDate wardId
  wardName wardNameHn
`;
const couple = `
  ${ofEveryRecord}
  aadharNo age boyCount caseNo caste casteHn casteId childAgeGroup createdBy dateofMeeting dob
  ecChildBirthDetail ecChildBirthDetailModel ecRegConMethodList encrAadharNo enrollmentDate
  enrollmentRemovalDate familyMbrId femaleName fpInstrumentNameId girlCount hashCode hofName
  husbandName ifaId isFamilyPlanning isHofHusband isMarried isPregnant ispregnant marriageDate mobNo
  pregnantFirstChild priority regNo rejectReason religion religionHn religionId survivingChild
  timeofAttendance villageName visitDate visitNo wardName year youngestChildAgeId
`;
const coupleMay = `
  childAgeGroup dateofMeeting ecChildBirthDetail hashCode ifaId ispregnant rejectReason
  timeofAttendance visitDate visitNo youngestChildAgeId
`;
const vaccine = `
  casteId childId childName dob genderId isEligible isVaccinated motherName religionId vaccEligStart
  vaccinationDate vaccineId vaccineName vaccineRange
`;
const homeVisit = `
  ${ofEveryRecord}
  approvalState childId childName childStatus createdBy familyMbrId homeVisitDetails hvReasonId
  hvStatus hvStatusHn hvStatusId isAwcPresent isCaseCloser isChildLive isHighRisk isHVMissed
  isMotherLive motherMobNo motherName priority reason reasonHn reasonRemarks supervisedBy
  supervisedById visitDate visitDays visitId visitNo weightGram
`;
const participatory = `
  ${entry}
  adosGirl_10_19 anmName awcSevikaName clusterName hashCode isBackLog meetingDate meetingName
  meetingNo menCounts mother3yrChild mtitleId mtypeId othersCounts plaMeetingProviderList priority
  pwomenCounts regNo rejectReason scCounts scheduledDate spId stCounts totalParticipant totalWomen
  villageList villageName wardName
`;
const profilePlaces = `
  anganwadiCenterName anganwadiCode anganwadiSevikaName blockId clusterId gpId gpName hscHwcId
  hscHwcName hscHwcNameHn isPrimary tolaName villageId villageName villageNameHn wardId wardName
  wardNameHn
`;
const report = `
  activityStatusId advncWorkId advncWorkName advncWorkNameHn approvedLevelId aprId blockId
  blockTypeId caseStudyURL clusterId createdBy date day dayName districtId familyMbrId formStatus
  hashCode hierarchyTypeId id isOther isWorkForOther locationTypeId modeId modeName monthDays
  monthId monthName mprAdditionalWorkModelList mprTaskModelList otherAdvncWrk otherName otherVisit
  placeVisitId requestTypeId stateId statusId trainingTypeId uniqueDaysTask userName villageId
  wardId workDone workForUserCode workingReasonOnbehalfOthers year
`;
const reportTask = `
  activeStatus activityStatusId advncWorkId advncWorkName advncWorkNameHn approvedLevelId aprId
  assignedById blockId blockTypeId clusterId date day dayName districtId gpId hashCode hscHwcId id
  isOther locationTypeId otherAdvncWrk otherName otherVisit placeName placeVisitId stateId statusId
  trainingTypeId villageId villageName wardId workDetail workDone
`;
const reportWork = `
  activityName activityStatusId approvedLevelId aprId assignedById assignedByName blockId
  blockTypeId clusterId date day districtId gpId hscHwcId id isOther locationTypeId otherName
  otherVisit placeVisitId stateId statusId villageId visitedBlockId visitedClusterId wardId
  workDetail
`;
const reportMay = `
  activeStatus advncWorkId advncWorkNameHn caseStudyURL familyMbrId hashCode isWorkForOther
  monthDays otherAdvncWrk trainingTypeId uniqueDaysTask villageName visitedBlockId visitedClusterId
  wardId workForUserCode
`;
const plan = `
  advncWorkId approvedLevelId aprTaskList blockId blockTypeId clusterId createdBy date day dayName
  districtId familyMbrId formStatus hashCode hierarchyTypeId hscHwcId id isWorkForOther
  locationTypeId modeId modeName monthDays monthId monthName monthNameHn otherAdvncWrk otherVisit
  placeVisitId regNo requestTypeId stateId statusId uchcId ulbId uniqueDaysTask uphcId userName
  villageId villageList wardId workDone workForUserCode workingReasonOnbehalfOthers year
`;
const planTask = `
  advance_work advanceWorkInfo advncWorkId advncWorkName advncWorkNameHn approvedLevelId blockId
  clusterId date day districtId formStatus formStatusInfo hashCode hscHwcId id otherAdvncWrk
  otherVisit placeName placeVisitId placeVisitInfo statusId trainingTypeId uchcId ulbId uphcId
  villageId wardId workDone
`;
const planMay = `
  advanceWorkInfo advncWorkId aprTaskList day familyMbrId formStatusInfo hashCode isWorkForOther
  monthDays otherAdvncWrk otherVisit placeVisitId placeVisitInfo regNo trainingTypeId uniqueDaysTask
  villageList workDone workForUserCode workingReasonOnbehalfOthers
`;
const diary = `
  ${placeIds}
  approvalState approvalStateHn approvedLevelId chcMeetingList clusterMeetingList documentPath
  entryDate fileTypeId hscHwcMeetingList id isL1Breached isL2Breached isL3Breached korvelName
  l1BreachedTime l2BreachedTime l3BreachedTime meetingAgenda meetingDate meetingName meetingNameHn
  meetingTime meetingTypeId meridianType modeId mohalla others requestLogId requestTypeId
  sdMeetingFileId statusId tolaName updateCount userCode venueTypeId
`;
const diaryMay = `
  chcMeetingList clusterMeetingList documentPath fileTypeId hscHwcId hscHwcMeetingList
  l1BreachedTime l2BreachedTime l3BreachedTime mohalla others sdMeetingFileId tolaName uchcId ulbId
  uphcId villageId wardId
`;
const clusterAnswers = 'answer fieldType id quesGrpId quesId quesName quesNameHn reason';
const centreAnswers = 'anmVerified answer fieldType id quesGrpId quesId quesName quesNameHn reason';
const blockAnswers = 'answer fieldType id quesGrpId quesId quesName quesNameHn remarks';
const survey = `
  ${placeIds} ${remarks}
  aadharNo approvalState approvalStateHn approvedLevelId bnfName diarrheaCampaignList dob facName
  facSubTypeId facTypeId familyId familyMbrId genderId genderType genderTypeHn homeSurveyDiseaseList
  id isCured isDiarrhoeaCamp isHof isServiceRec isWorkForOther memberId mobNo modeId modeName
  remarks requestLogId requestTypeId serviceRecDate statusId surveyDate workForUserCode
  workingReasonOnbehalfOthers
`;
const surveyDisease = `
  diseaseId diseaseName diseaseNameHn diseaseType diseaseTypeId facName facSubtypeId facTypeId
  homeSurveyFollowUpList homeSurveyId id isCured isEditable isFacVisited isMalariaSlide isServiceRec
  remarks serviceRecDate serviceRecDtl
`;
const surveyFollowUp = `
  facName facSubtypeId facTypeId followupDate followUpNum homeSurveyDiseaseId homeSurveyId id
  isCured isFacVisited isMalariaSlide isServiceRec remarks serviceRecDate serviceRecDtl
`;
const campaign = `
  age diseaseTypeId genderId homeSurveyId id isDiarrhoeaCamp isEditable isInfected isOrsMethodExp
  isReferred motherName name serviceRecDtl
`;
const surveyMay = `
  aadharNo diarrheaCampaignList diseaseName diseaseNameHn dob genderId genderType genderTypeHn
  homeSurveyDiseaseList homeSurveyFollowUpList isDiarrhoeaCamp isEditable isHof remarks
`;
const treatment = `
  ${entry}
  approvalLevel approvalLevelHn approvalState approvalStateHn caseNo casteId centerName childAge
  childId childName createdBy dob familyMbrId fatherName genderId hashCode isAdmitted isDischarged
  mohalla motherName mtcFollowup mtcVital phoneNo providerName referralDate referredBy registerNo
  regNo rejectReason religionId requestLogId samNo tolaName
`;
const treatmentVital = `
  addmDate addmHb addmHeight addmMuac addmSugar addmWeight addmWhsdScore diagonsis diet dietPlan
  dischargeDate dischargeHb dischargeHeight dischargeMuac dischargeSugar dischargeWeight
  dischargeWhsdScore id ironSyrupDay ironSyrupQty otherRemarks symptoms
`;
const treatmentFollowUp = `
  followupDate followupHb followupHeight followupMuac followupNo followupSugar followupWeight
  followupWhsdScore id scheduleDate schedulePlace
`;
const treatmentMay = `
  dischargeDate dischargeHb dischargeHeight dischargeMuac dischargeSugar dischargeWeight
  dischargeWhsdScore followupDate hashCode isAdmitted isDischarged regNo rejectReason
`;
const mothersMeeting = `
  adlocentsGirls anaemia approvalState approvalStateHn approvedLevelId clusterId documentPath
  duration familyMbrId financialYear fnYearId hashCode id isAnaemia meetingMonth meetingPlaceId
  otherMeetingPlace otherParticipantAttended others programDateTime programPlace pwCount
  pwLactatingAtt pwLactatingPerc quarterId quarterName regNo remarks statusId subject subjectHn
  totalMothersAttended totalParticipants userCode
`;
const mothersMeetingMay = `
  anaemia documentPath familyMbrId hashCode otherMeetingPlace otherParticipantAttended regNo
`;
const deworming = `
  ${placeIds}
  ageyear anganWadiId anmId approvalState approvalStateHn approvedLevelId childName
  childSchoolAnganWadi childwithwormmed dmMdGiven documentPath familyMbrId fatherName fileTypeId
  financialYear fnYear fnYearId followUpDate id isFollowUpDone isSurveyClosed maxDate minDate modeId
  modeName monthId monthName monthNameHn motherName nddDate nddDetails statusId tolaName totalchild
  userCode
`;
const dewormingChild = `
  ageYears childName childSchoolAnganWadi dmMdGiven familyMbrId fatherName id motherName nddDate
`;
const checklist = `
  aadharNo age anmId approvalState approvalStateHn approvedLevelId blockId blockTypeId bnfName
  cbacDetailsList cbacId cbacNo clusterId disability districtId dob familyId familyMbrId fnYearId
  followupDate genderId genderType genderTypeHn gpId hierarchyTypeId hscHwcId id isDisability
  isFollowup isHof isStateHltInsScheme korvelId locationTypeId mobNo modeId modeName monthId
  partAScore partBScore partCScore partDScore requestTypeId schemeName stateId statusId totalScore
  uphcId userCode villageId visitDate visitNo wardId
`;
const checklistAnswers = `
  answer answerStatus answerType cbacId genderId id partId queNo question questionHn questionId
  score selectedID subPartId
`;
const checklistMay = `
  aadharNo age anmId cbacId cbacNo disability dob fnYearId followupDate mobNo monthId schemeName
  totalScore visitNo
`;
const assessment = `
  headTopicId headTopicName headTopicNameHn id ifaId result topicName topicNameHn totalMarks
  trngTopicId
`;
const quarter = 'duration financialYear fnyearId Id isActive quarterName quarterNameHn year';
const anaemiaMonth = `
  approvalLevel approvalState approvalStateHn approvedLevelId duration durationshortName endDate
  financialYear fnyearId id ifaId isActive monthId monthName monthNameHn quarterId quarterName
  quarterNameHn startDate statusId type year
`;
const anaemiaMay = `
  approvalLevel approvalState approvalStateHn approvedLevelId id ifaId quarterNameHn statusId
`;

/** The two names under which the approval hub finds the count of a kind: its mode has them. */
const counts = Object.values(RecordMode).flatMap((mode) => (mode.counts ? [mode.counts] : []));
const counted = counts.map(([records]) => records).join(' ');

const ofEachMethod = {
  // Sign-in, home and notifications
  signIn: {
    record: `
      ${placeIds}
      anganwadiId anmId anmName approvedLevelId blockName blockNameHn caste casteHn casteId
      casteName clusterName clusterNameHn districtName districtNameHn gpName gpNameHn hscHwcName
      hscHwcNameHn id jwt mobile mohalla name otpType password religion religionHn religionId
      religionName requestLogId requestTypeId roleId roleName stateName stateNameHn userCode userId
      villageName villageNameHn wardName wardNameHn
    `,
    beside: 'message',
    may: `
      anganwadiId anmId anmName approvedLevelId caste casteHn casteName clusterId gpId
      hierarchyTypeId hscHwcId jwt mohalla religion religionHn religionName requestLogId
      requestTypeId uchcId ulbId uphcId villageId wardId
    `,
  },
  captchaImg: { record: 'captchaId captchaImg' },
  getReSendOtp: { record: 'isOtpResendMaxReached otpResendFreq otpResendLimit' },
  logout: {},
  saveResetPassword: { beside: 'message messageHn' },
  sendDeviceInfoData: {},
  saveFcmNotificationToken: {},
  getFcmToken: { record: 'fcmToken', may: 'fcmToken' },
  sendNotification: {},
  getNewEventListByUsercode: { rows: 'eventDate eventDetails eventTitle eventURL id' },
  saveEventClickCount: {},
  getPLABacklogFlag: { record: 'isBackLog' },

  // Decisions on records
  sendFormApproval: { record: 'approvalLevelState id', beside: 'message', may: 'id' },
  sendBulkApproval: { rows: '' },
  sendProfileApproval: { beside: 'message' },
  saveMprAdditionalWork: { rows: '', beside: 'message' },
  getAllServicesListStatusParams: {
    record: counted,
    ...Object.fromEntries(counts),
    ...Object.fromEntries(counts.map(([, status]) => [status, 'anm ksathi totalRecords ucf'])),
    anm: 'pending',
    ksathi: 'pending',
    ucf: 'pending',
    may: `${counted} approvalStatusIncentive approvalStatusWellnessActivity ksathi`,
    own: 'baf',
    baf: 'pending',
  },

  // Households and identity
  saveFamilyReg: { record: 'familyMbrId id' },
  getFamilyListById: {
    rows: family,
    familyRegistrationStatus: 'familyStatusId',
    villageList: 'villageId',
    may: familyMay,
    none: '[] EXPECTATION_FAILED',
  },
  getFamilyListByIdNew: {
    rows: family,
    familyRegistrationStatus: 'familyStatusId',
    villageList: 'villageId',
    may: familyMay,
    none: '[] EXPECTATION_FAILED',
  },
  getFamilyMembersById: {
    rows: member,
    may: 'diseaseName diseaseNameHn homeSurveyId id isCured surveyDate visitDate',
  },
  saveFamilyMemberReg: {},
  fetchRationCardDetails: {
    header: 'error_code error_msg id_number',
    details: `
      family family_guid family_id field1 field2 pincode remarks rural_urban state_lgd_code
      subdistrict_lgd_code village_town_lgd_code
    `,
    family: `
      father_name_eng father_name_regional gender member_name_eng member_name_regional
      miscMemberDetails mobile_number mother_name_eng mother_name_regional relation_name
      year_of_birth
    `,
    miscMemberDetails: 'memberType mfield1 mfield2',
    beside: 'details header',
    texts: 'error_code',
  },
  savePDSDetails: { beside: 'message' },
  fetchOTPByAadharId: { record: 'OtpRes', OtpRes: 'ret txn', beside: 'message' },
  getEkycData: {
    record: 'KycRes',
    KycRes: 'UidData',
    UidData: 'Pht Poa Poi uid',
    Poi: 'dob gender name',
    Poa: 'pc',
    beside: 'message',
    may: 'pc Pht Poa',
  },
  saveAadharDetails: { beside: 'message' },
  saveEkycProfilePic: {},
  getVerifyAbha: { record: 'familyMbrId', beside: 'message' },
  createNewAbha: { record: 'serviceURL' },
  sendDecryptedAadharCode: { beside: 'decodedData' },

  // Couples
  getEcListByIdNew: {
    rows: couple,
    ecChildBirthDetailModel: 'age childDob id noOfChild pregnant',
    ecRegConMethodList: 'conMethodId ecId id',
    ecChildBirthDetail: 'age childDob id noOfChild pregnant',
    may: coupleMay,
    none: '[] EXPECTATION_FAILED',
  },
  saveEligibleCoupleReg: { record: 'id' },
  getEcListById: {
    rows: couple,
    ecChildBirthDetailModel: 'age childDob id noOfChild pregnant',
    ecRegConMethodList: 'conMethodId ecId id',
    ecChildBirthDetail: 'age childDob id noOfChild pregnant',
    may: coupleMay,
    none: '[] EXPECTATION_FAILED',
  },
  getEcDetailsById: {
    record: couple,
    ecChildBirthDetailModel: 'age childDob id noOfChild pregnant',
    ecRegConMethodList: 'conMethodId ecId id',
    ecChildBirthDetail: 'age childDob id noOfChild pregnant',
    may: coupleMay,
  },
  saveEligibleCoupleTrackingReg: { record: 'regNo visitNo' },
  getEcTrackingListById: {
    rows: `
      ${ofEveryRecord}
      aadharNo caseNo casteId ecdob ecId ecTrackingConMethodList enrollmentRemovalDate familyMbrId
      familyMbrIdInt femaleName fpInstrumentNameId hashCode hofName husbandName ifaId
      isFamilyPlanning isMarried isPregnant methodId preVisitDate priority regNo religionId remarks
      villageName visitDate visitNo year
    `,
    ecTrackingConMethodList: 'conMethodDate conMethodId ecTrackingId id',
    may: `
      aadharNo casteId ecdob hashCode hofName ifaId isPregnant preVisitDate religionId villageName
    `,
    none: '[] EXPECTATION_FAILED',
  },

  // Pregnancies and deliveries
  savePregnantWomenReg: { record: 'id' },
  getPwListById: {
    rows: `
      ${ofEveryRecord}
      aadharNo age ancVisitId bloodGroup bloodGroupId caseNo caste casteHn casteId dob ecId eddDate
      encrAadharNo enrollmentDate familyMbrId femaleName hashCode height husbandName ifaId lmpDate
      pregnancyWeeks prevLiveBirthsNo prevPregnancyNo priority pwStatus pwSymptomList regNo
      rejectReason religion religionHn religionId villageList visitDate weightGrm weightKg year
    `,
    pwSymptomList: 'symptomId symptomName symptomNameHn',
    villageList: 'villageId villageName villageNameHn',
    may: 'hashCode ifaId rejectReason villageList',
    texts: 'aadharNo ecId regNo',
    none: '[] EXPECTATION_FAILED',
  },
  saveAncReg: { record: 'id' },
  getAncListById: {
    rows: `
      ${ofEveryRecord}
      aadharNo abortionDate ancDate ancNo ancServiceReceivedList ancSymptomList ancTypeId ancVisitNo
      caseNo diabetic diastolic ecId eddDate encrAadharNo familyMbrId femaleName fetalMoveId govtAnc
      hashCode height ifaId instId instName instTypeId isAborted isAncDone isDeliveryDone isPmsma
      lmpDate nextVisitDate prevAncDate priority privateInstitution pvisitDate pwId pwStatus regNo
      rejectReason systolic visitDate weightGrm weightKg
    `,
    ancServiceReceivedList: 'serviceReceived serviceReceivedId',
    ancSymptomList: 'symptomId symptomName',
    may: 'ancDate ancNo caseNo hashCode ifaId prevAncDate pwId regNo rejectReason',
    texts: 'regNo',
    none: '[] EXPECTATION_FAILED',
  },
  saveDeliveryDetailsReg: { record: 'id' },
  getDeliveryListById: {
    rows: `
      ${ofEveryRecord}
      aadharNo alotment_date alotment_date1 alotment_quantity alotment_quantity1 alotment_to
      alotment_to1 batch batch1 batch2 batch3 batch4 caseNo deliveredOutcomeNo deliveryDate
      deliveryPlace deliveryTypeId delOutcomeId distributed distributed_quantity distribution_date
      ecId eddDate encrAadharNo expiry_date expiry_date1 expiry_date2 expiry_date3 expiry_date4
      familyMbrId femaleName govInstId hashCode ifaId instTypeId item_name item_name1 item_name2
      item_name3 item_name4 privateInstName procurement_date pwId quantity quantity1 quantity2
      quantity3 received_date received_form received_quantity regNo rejectReason remarks
      sanctioned_quantity stock_quantity type_of_item type_of_item1 type_of_item2 type_of_item3
      type_of_item4 variants variants1 variants2 variants3 variants4 visitDate visitNo
    `,
    may: `
      alotment_date alotment_date1 alotment_quantity alotment_quantity1 alotment_to alotment_to1
      batch batch1 batch2 batch3 batch4 distributed distributed_quantity distribution_date
      expiry_date expiry_date1 expiry_date2 expiry_date3 expiry_date4 hashCode ifaId item_name
      item_name1 item_name2 item_name3 item_name4 procurement_date quantity quantity1 quantity2
      quantity3 received_date received_form received_quantity rejectReason remarks
      sanctioned_quantity stock_quantity type_of_item type_of_item1 type_of_item2 type_of_item3
      type_of_item4 variants variants1 variants2 variants3 variants4
    `,
    texts: 'deliveredOutcomeNo familyMbrId pwId',
    none: '[] EXPECTATION_FAILED',
  },
  getMonthsByQuarterId: { rows: 'monthId monthName monthNameHn', may: 'monthNameHn' },
  getMonthsByYear: { rows: 'id monthName monthNameHn', may: 'monthNameHn' },

  // Births and deaths
  saveChildBirthReg: { record: 'id regNo' },
  getBirthListById: {
    rows: `
      ${ofEveryRecord}
      anganwadi_center anganwadiCenterName birthStatusList brPlace brTime brTime2 brWeightGram
      brWeightGram2 brWeightKg brWeightKg2 casteId childName childName2 createdBy dob ecId
      encrAadharNo familyMbrId fatherName genderId genderId2 hashCode ifaId instName instTypeId
      isDirect isHighRisk isOrphan mobNo mode mohalla motherAadhaar motherName motherRegNo priority
      regNo rejectReason religionId requestLogId tolaName twinList villageName wardName year
    `,
    birthStatusList: 'birthStatus birthStatusHn birthStatusId illnessType illnessTypeHn',
    twinList: `
      birthStatus birthStatusHn birthStatusList brTime brWeightGram brWeightKg childName genderId id
      illnessType illnessTypeHn
    `,
    may: `
      brTime2 brWeightGram2 brWeightKg2 childName2 genderId2 hashCode ifaId illnessType
      illnessTypeHn motherRegNo rejectReason twinList villageName wardName
    `,
    none: '[] EXPECTATION_FAILED',
  },
  saveChildDeathReg: { record: 'familyMbrId hashCode id regNo' },
  getDeathListById: {
    rows: `
      ${ofEveryRecord}
      age anmId anmName casteId cblockId cclusterId cdistrictId chscHwcId clandmark cmohalla
      createdBy cstateId ctolaName cvillageId cwardId deathCauseId deathDate deathPlaceId
      deathReasonId deathTime deathTypeId deceasedName dob familyMbrId familyMob fatherName genderId
      hashCode hscId husbandName ifaId isCrPr isPrTv korvelId mctsNo mode mohalla motherName
      otherplace pblockId pblockTypeId pclusterId pdistrictId phscHwcId pincode placeDetails
      plandmark plocationTypeId pmohalla priority pstateId ptolaName pvillageId pwardId rchNo regNo
      rejectReason religionId requestLogId workingOnBehalfOfOthers
    `,
    may: 'hashCode ifaId rejectReason',
    none: '[] EXPECTATION_FAILED',
  },

  // Vaccinations
  saveChildVaccinationReg: { record: 'childId hashCode id regNo', beside: 'message' },
  getChildVaccListById: {
    rows: `
      ${ofEveryRecord}
      addVaccine age beneficiaryName casteId childId createdBy dob ecId familyMbrId genderId
      guardianName hashCode isSessionVaccination mctsNo mobNo mohalla month motherName priority
      regNo rejectReason religionId requestLogId sessionName tolaName vaccinationDate
      vaccinationPlace vaccineName vaccineRange vaccinList viewAll year
    `,
    vaccinList: 'processedStatus vaccinationDate vaccineId vaccineName vaccineStatusId',
    may: `
      addVaccine dob hashCode motherName processedStatus regNo rejectReason sessionName
      vaccinationDate vaccinationPlace vaccineName vaccineRange viewAll
    `,
    none: '[] EXPECTATION_FAILED',
  },
  getVaacinationListByChildId: {
    record: 'age casteId familyMbrId genderId guardianName religionId vaccinList',
    vaccinList: vaccine,
    may: `
      age casteId childId childName dob familyMbrId genderId guardianName motherName religionId
    `,
    texts: 'isVaccinated',
  },
  getVaccinesDueListCount: { rows: 'vaccineId', own: 'count vaccineName vaccineNameHn vaccineRange' },
  getVaccinesDueListDetails: {
    record: '*',
    '*': vaccine,
    may: 'isEligible isVaccinated vaccEligStart vaccinationDate vaccineRange',
  },
  getVaccinesOverviewDetails: {
    record: '*',
    '*': vaccine,
    may: 'vaccEligStart vaccinationDate vaccineRange',
    texts: 'isVaccinated',
  },

  // Newborn and young-child reports, home visits
  saveHbncReg: { record: 'id' },
  getHbncListById: {
    rows: `
      ${remarks}
      approvedLevelId approvedLevelState approvedLevelStateHn blockId blockTypeId clusterId
      createdOn death_0_42_days death_1_5_year death_43_1_year diarroheaIdfd diarroheaRfrd
      districtId entryDate fnYearId formStatus formStatusHn hashCode hierarchyTypeId hvKorvel id
      isWorkForOther locationTypeId lowBirthIdfd lowBirthRfrd mdrCount modeId modeName monthId
      monthName newbornBfeedIdfd newbornBfeedRfrd newbornHvHbnc newbornIdfd newbornReported
      newbornRfrd pneumoniaIdfd pneumoniaRfrd requestLogId requestTypeId sepsisIdfd sepsisRfrd
      sickIdfd sickRfrd sncuDischarge stateId statusId stillBirthCount totalKorvel uchcId ulbId
      uphcId userName visibleBrtIdfd visibleBrtRfrd wardId workForUserCode
      workingReasonOnbehalfOthers
    `,
    may: 'hashCode',
    none: '[] EXPECTATION_FAILED',
  },
  getValidMonths: { rows: 'monthId monthName monthNameHn' },
  saveHbycReg: { record: 'id' },
  getHbycListById: {
    rows: `
      ${remarks}
      approvedLevelId approvedLevelState approvedLevelStateHn blockId blockTypeId clusterId
      createdOn districtId fnYearId formStatus formStatusHn hashCode hbycDetailsList hierarchyTypeId
      hscHwcId id isWorkForOther locationTypeId modeId modeName monthId monthName monthNameHn
      requestTypeId stateId statusId uchcId ulbId uphcId wardId workForUserCode
      workingReasonOnbehalfOthers
    `,
    hbycDetailsList: 'id mon12 mon15 mon3 mon6 mon9 quesId total',
    may: 'fnYearId hashCode id monthId wardId',
    none: '[] EXPECTATION_FAILED',
  },
  getHbycmonths: { rows: 'monthId monthName monthNameHn' },
  saveHomeVisit: { record: 'clusterId id userCode', beside: 'message' },
  getHomeVisitListById: {
    rows: homeVisit,
    homeVisitDetails: 'answer answerDropDownType id quesFor quesId remarks',
    may: 'answerDropDownType reason reasonHn remarks weightGram',
    none: '[] EXPECTATION_FAILED',
  },
  getHomeVisitListByChildId: {
    rows: homeVisit,
    homeVisitDetails: 'answer answerDropDownType id quesFor quesId remarks',
    may: 'answerDropDownType reason reasonHn remarks weightGram',
    none: '[]',
  },
  getChildListById: {
    rows: `
      birthType birthTypeHn childDOB childId childName familyMbrId isCaseCloser korvelId korvelName
      motherAadhaar motherMobNo motherName nextVisit totalVisits visitDone
    `,
    none: '[] EXPECTATION_FAILED',
  },
  getChildDetailById: {
    record: `
      childDOB childId childName familyMbrId hvDays korvelId korvelName motherAadhaar motherMobNo
      motherName
    `,
    hvDays: `
      approvalState approvalStateHn childId hvStatusId id isHighRisk isVisitAllowed isVisitDone
      visitDate visitDays visitNo
    `,
    may: 'approvalState approvalStateHn hvStatusId',
  },

  // Village committees and participatory meetings
  saveVhsncReg: { record: 'id' },
  getVhsncListById: {
    rows: `
      approvedLevelId blockId blockTypeId bttAprRemarks clusterId createdBy desigId districtId
      fatherName gpId hashCode hierarchyTypeId hscHwcId id isWorkForOther ksAprRemarks
      locationTypeId modeId modeName motherName presGenderId presMob presName requestTypeId
      secGenderId secMob secName secretryDesignation stateId statusId treasGenderId treasMob
      treasName treasurerDesignation userCode vhsncCons vhsncMemberList vhsncName vhsncRecos
      villageId villageName workForUserCode workingReasonOnbehalfOthers
    `,
    vhsncMemberList: 'currentDesignationId id mbrGenderId mbrMob mbrName',
    may: 'clusterId currentDesignationId hashCode mbrMob',
    texts: 'mbrMob',
    none: '[] EXPECTATION_FAILED',
  },
  savePlaReg: { record: 'hashCode id regNo', may: 'hashCode regNo' },
  getPlaListById: {
    rows: participatory,
    plaMeetingProviderList: 'anmId anmName awcSevikaName spDesig spId spName',
    villageList: placeNames,
    may: `
      adosGirl_10_19 anmId anmName awcSevikaName hashCode isBackLog menCounts mother3yrChild
      othersCounts plaMeetingProviderList pwomenCounts regNo rejectReason scCounts spDesig spName
      stCounts totalParticipant totalWomen villageId villageList wardId
    `,
    none: '[] EXPECTATION_FAILED',
  },
  getBacklogPlaListById: {
    rows: participatory,
    plaMeetingProviderList: 'anmId anmName awcSevikaName spDesig spId spName',
    villageList: placeNames,
    may: `
      adosGirl_10_19 anmId anmName approvedLevelId awcSevikaName hashCode isBackLog meetingDate
      meetingNo menCounts mother3yrChild othersCounts plaMeetingProviderList pwomenCounts regNo
      rejectReason scCounts spDesig spName statusId stCounts totalParticipant totalWomen villageId
      villageList wardId
    `,
    none: '[] EXPECTATION_FAILED',
  },

  // Worker profiles
  createkorvelprofile: { record: 'id status userCode userId', beside: 'message' },
  getProfileById: {
    record: `
      ${placeIds}
      aadharNo abha age anmMobile anmName approvedLevelId ashaCertResult ashaCertResultId
      ashaCertTrYear ashaEnrNo awwSevikaMob awwSevikaName casteId clusterName clusterNameHn cphcTrEC
      cphcTrECY cphcTrENT cphcTrMH cphcTrOH cphcTrOHList cphcTrPC cphcTrSC createdBy cugNumber cycle
      disabilityTypeId dob doj dpcMob dpcName drugKit eatRightTr edLevelId emailId entryDate eprn
      familyMob fatherName fpBttMob fpBttName gender goldenCardCreated goldenCardNo gramPanchayatId
      hashCode hbncKit hbncTrYear hbycKit hbycTrYear husbandName id isDisability isEmail
      isKorvelGcHolder isOld isPrimaryWhatsapp isVacant korvelBadgeId korvelBandi korvelGcNo ksMob
      ksName maritalStatusId mediaFileList mobile modeId modeName moicMob moicName motherName name
      ncdTrYear plaTrYear pmjjBy pmsBy priority pvtgs pvtgsTypeId rbttMob rbttName religionId
      requestType rkskBttMobile rkskBttName roleId rstatus status sttMob sttName tolaName ubttMob
      ubttName userCode userId vhsncMob vhsncName villageList whatsappNo
    `,
    mediaFileList: 'fileTypeId fileUrl serviceTypeId',
    cphcTrOHList: 'id topic trainingMode trainingYear',
    villageList: profilePlaces,
    // Training years may be null, never missing.
    may: `
      aadharNo abha age anmMobile anmName approvedLevelId ashaCertResult ashaCertResultId ashaEnrNo
      awwSevikaMob awwSevikaName casteId clusterId clusterName clusterNameHn cphcTrOHList createdBy
      cugNumber cycle disabilityTypeId dob doj dpcMob dpcName drugKit edLevelId emailId entryDate
      eprn familyMob fatherName fpBttMob fpBttName gender goldenCardCreated goldenCardNo gpId
      gramPanchayatId hashCode hbncKit hbycKit hierarchyTypeId hscHwcId hscHwcNameHn husbandName
      isDisability isEmail isKorvelGcHolder isOld isPrimary isPrimaryWhatsapp isVacant korvelBadgeId
      korvelBandi korvelGcNo ksMob ksName maritalStatusId mediaFileList mobile moicMob moicName
      motherName pmjjBy pmsBy priority pvtgs pvtgsTypeId rbttMob rbttName religionId requestType
      rkskBttMobile rkskBttName rstatus status sttMob sttName tolaName ubttMob ubttName uchcId ulbId
      uphcId vhsncMob vhsncName wardId whatsappNo
    `,
    texts: 'trainingYear',
  },
  saveProfilePic: { beside: 'message' },
  getAbhaExists: {},
  getAdhaarExists: {},
  getEprnExists: {},
  getGoldenCardExists: {},

  // Files
  saveOtherMeetingUpload: {},
  postGrievanceFilesUpload: {},
  postMaaFilesUpload: {},
  postNDDFilesUpload: {},
  postTrainingFilesUpload: {},

  // Supervision
  getKorvelList: {
    rows: `
      ${placeIds}
      aadharNo abha age anmMobile anmName approvalState approvedLevelId ashaCertResult
      ashaCertResultId ashaCertTrYear ashaEnrNo awwSevikaMob awwSevikaName blockName blockNameHn
      casteId clusterName clusterNameHn cphcTrEC cphcTrECY cphcTrENT cphcTrMH cphcTrOH cphcTrOHList
      cphcTrPC cphcTrSC createdBy cugNumber cycle disabilityTypeId districtName districtNameHn dob
      doj dpcMob dpcName drugKit eatRightTr edLevelId emailId entryDate eprn familyMob fatherName
      fpBttMob fpBttName gender goldenCardCreated goldenCardNo gramPanchayatId hashCode hbncKit
      hbncTrYear hbycKit hbycTrYear husbandName id isDisability isEmail isKorvelGcHolder isOld
      isPrimaryWhatsapp isVacant korvelBadgeId korvelBandi korvelGcNo ksMob ksName maritalStatusId
      mediaFileList mobile modeId modeName moicMob moicName motherName name nameHn ncdTrYear
      plaTrYear pmjjBy pmsBy priority pvtgs pvtgsTypeId rbttMob rbttName religionId requestType
      rkskBttMobile rkskBttName roleId rstatus status sttMob sttName tolaName ubttMob ubttName
      userCode userId vhsncMob vhsncName villageList villageName villageNameHn wardName wardNameHn
      whatsappNo
    `,
    villageList: profilePlaces,
    mediaFileList: 'fileTypeId fileUrl serviceTypeId',
    cphcTrOHList: 'id topic trainingMode trainingYear',
    may: `
      aadharNo abha age anmMobile anmName ashaCertResult ashaCertResultId ashaCertTrYear ashaEnrNo
      awwSevikaMob awwSevikaName casteId cphcTrEC cphcTrECY cphcTrENT cphcTrMH cphcTrOH cphcTrOHList
      cphcTrPC cphcTrSC createdBy cugNumber cycle disabilityTypeId dob doj dpcMob dpcName drugKit
      eatRightTr edLevelId emailId entryDate eprn familyMob fatherName fpBttMob fpBttName gender
      goldenCardCreated goldenCardNo gpId gramPanchayatId hashCode hbncKit hbncTrYear hbycKit
      hbycTrYear hierarchyTypeId hscHwcId hscHwcNameHn husbandName isDisability isEmail
      isKorvelGcHolder isOld isPrimary isPrimaryWhatsapp isVacant korvelBadgeId korvelBandi
      korvelGcNo ksMob ksName maritalStatusId mediaFileList moicMob moicName motherName nameHn
      ncdTrYear plaTrYear pmjjBy pmsBy priority pvtgs pvtgsTypeId rbttMob rbttName religionId
      requestType rkskBttMobile rkskBttName rstatus status sttMob sttName tolaName ubttMob ubttName
      uchcId ulbId uphcId vhsncMob vhsncName villageName villageNameHn wardId wardName wardNameHn
      whatsappNo
    `,
    none: '[] EXPECTATION_FAILED',
    texts: 'trainingYear',
    least: `
      approvalState approvedLevelId blockId blockName blockNameHn clusterId clusterName
      clusterNameHn districtId districtName districtNameHn gpId hscHwcId id locationTypeId mobile
      name roleId stateId ulbId userCode userId villageId villageList villageName villageNameHn
      wardId wardName wardNameHn
    `,
  },
  doResetPassword: { beside: 'message messageHn' },
  getNewPassword: { record: '' },
  postUpdateUsersByUserCode: { beside: 'message' },
  getClusterWardTagged: { rows: 'clusterId clusterName id wardCode wardName' },
  saveClusterWardTagging: { beside: 'message' },
  releaseClusterWardTagging: { beside: 'message' },
  getUrbanClustersByBlockId: { rows: 'clusterCode clusterName clusterNameHn id' },
  getUrbanWardsByBlockId: { rows: 'clusterId id wardName wardNameHn', may: 'wardNameHn' },
  getuchcuphcbyblockid: {
    record: 'uchc uphc',
    uchc: 'id uchcName uchcNameHn',
    uphc: 'id uphcName uphcNameHn',
    beside: 'returnCode',
  },
  getAnganwadisByVillageIds: {
    rows: `
      anganwadiCenterName anganwadiCode anganwadiSevikaName id villageId villageName villageNameHn
    `,
    may: 'anganwadiCenterName villageName villageNameHn',
  },

  // Monthly reports and work plans
  saveMprRegNew: { rows: 'id', beside: 'message' },
  getMprListById: {
    rows: report,
    mprTaskModelList: reportTask,
    mprAdditionalWorkModelList: reportWork,
    may: reportMay,
    none: '[] EXPECTATION_FAILED',
  },
  getMprDataBymonthyear: {
    rows: report,
    mprTaskModelList: reportTask,
    mprAdditionalWorkModelList: reportWork,
    may: reportMay,
    none: '[]',
  },
  getMprReportData: { record: 'downloadPath' },
  getKorvelListByLocation: {
    record: 'APR MPR',
    APR: 'aprTaskNewList formStatus formStatusHn id monthName monthNameHn userName year',
    aprTaskNewList: 'advncWorkName approvedLevelId date day id otherVisit placeName workDone',
    MPR: report,
    mprTaskModelList: reportTask,
    mprAdditionalWorkModelList: reportWork,
    may: `
      activeStatus advncWorkId advncWorkNameHn APR caseStudyURL familyMbrId hashCode isWorkForOther
      monthDays MPR otherAdvncWrk trainingTypeId uniqueDaysTask villageName visitedBlockId
      visitedClusterId wardId workForUserCode
    `,
    none: '404 EXPECTATION_FAILED',
  },
  getMonthsByUserCode: { rows: 'monthId', none: '[]', own: 'monthName monthNameHn' },
  saveAprReg: {},
  getAprListById: {
    rows: plan,
    aprTaskList: planTask,
    villageList: placeNames,
    may: planMay,
    none: '[] 404 EXPECTATION_FAILED',
  },
  getAprListByIdMonth: {
    rows: plan,
    aprTaskList: planTask,
    villageList: placeNames,
    beside: 'count',
    may: planMay,
    none: '[] EXPECTATION_FAILED',
  },
  getAprMonthData: { rows: 'monthId', own: 'monthName monthNameHn' },
  getAprReportData: { record: 'downloadPath' },
  getSupportTeamAprData: {
    rows: 'aprTaskList',
    aprTaskList: planTask,
    may: 'advanceWorkInfo formStatusInfo hashCode placeVisitInfo trainingTypeId',
  },
  getUserListApr: { rows: 'id name userCode' },

  // Incentive claims
  saveIncentivesReg: { beside: 'message' },
  getIncentivesListById: {
    rows: `
      achieved approvedLevelId blockId blockTypeId clusterId districtId entryDate gpId hashCode
      hierarchyTypeId hscHwcId id incentive incentiveAmount incentiveId locationTypeId modeId
      modeName requestTypeId stateId statusId target villageId
    `,
    may: 'hashCode',
    none: '[] EXPECTATION_FAILED',
  },
  getAllIncentiveList: {
    rows: `
      approvalState approvalStateHn approvedLevelId clusterId financialYear id incentiveAmount
      korvelCode monthName monthNameHn statusId userCode
    `,
    may: 'clusterId userCode',
    none: '[] EXPECTATION_FAILED',
    own: 'clusterId userCode',
  },
  getIncentivaData: { rows: '', none: '[]' },
  getIncentiveById: {
    record: 'fnYearId id incentiveDetails monthId requestTypeId',
    incentiveDetails: 'claimedAmount claimedCount masterIncentivesId sysGenAmt sysGenCount',
    may: 'claimedAmount claimedCount',
  },
  getIncentiveProjection: { rows: 'masterIncentivesId sysAmount sysCount' },

  // Diary, other meetings, wellness
  saveKorvelDiaryMeeting: { record: 'id', beside: 'message' },
  getKorvelDiaryMeetingByid: {
    record: diary,
    clusterMeetingList: clusterAnswers,
    hscHwcMeetingList: centreAnswers,
    chcMeetingList: blockAnswers,
    may: diaryMay,
  },
  saveOtherMeetingReg: { record: 'id' },
  getOtherMeetingListByUserCode: {
    rows: `
      approvalState approvalStateHn approvedLevelId awcName blockId blockTypeId bttAprRemarks
      clusterId districtId documentPath dpcAprRemarks entryDate fileTypeId hierarchyTypeId hscHwcId
      id korvelOmParticipantList korvelOmServiceList ksAprRemarks locationTypeId meetingAgenda
      meetingDate meetingTime meetingTypeId meridianType modeId modeName otherMeetingFileId others
      requestTypeId serviceRec stateAprRemarks stateId statusId uchcId ulbId updateCount uphcId
      userCode venueTypeId villageId wardId year
    `,
    korvelOmParticipantList: 'participantId',
    korvelOmServiceList: 'serviceId',
    may: 'documentPath fileTypeId otherMeetingFileId',
    none: '[] EXPECTATION_FAILED',
  },
  saveWellnessActivity: { record: 'id', beside: 'message' },
  getWellnessListById: {
    rows: `
      ${placeIds} ${remarks}
      activityAgenda activityDate activityMeetingFileId activityName activityTime activityTypeId
      approvalState approvedLevelId awcName documentPath entryDate fileTypeId formStatus
      formStatusHn id meridianType modeId others requestTypeId statusId userCode venueTypeId
      wellnessActParticipantList
    `,
    wellnessActParticipantList: 'id participantId',
    may: 'activityMeetingFileId documentPath fileTypeId wellnessActParticipantList',
    none: '[] EXPECTATION_FAILED',
  },

  // Home survey
  saveHomeSurveyReg: {},
  getHomeSurveyListById: {
    rows: survey,
    homeSurveyDiseaseList: surveyDisease,
    homeSurveyFollowUpList: surveyFollowUp,
    diarrheaCampaignList: campaign,
    may: surveyMay,
    none: '[] EXPECTATION_FAILED',
  },
  getHomeSurveyByMemberId: {
    rows: survey,
    homeSurveyDiseaseList: surveyDisease,
    homeSurveyFollowUpList: surveyFollowUp,
    diarrheaCampaignList: campaign,
    may: surveyMay,
    none: '[] EXPECTATION_FAILED',
  },
  getMemberDetailsById: { rows: 'aadharNo dob familyMbrId genderId mobNo workingReasonOnbehalfOthers' },

  // Malnutrition treatment, mothers' meetings, anaemia reports
  saveMTCReg: {
    record: 'childId id isAdmitted isDischarged mtcFollowup mtcVital',
    mtcVital: treatmentVital,
    mtcFollowup: treatmentFollowUp,
    may: `
      dischargeDate dischargeHb dischargeHeight dischargeMuac dischargeSugar dischargeWeight
      dischargeWhsdScore followupDate isAdmitted isDischarged
    `,
  },
  getMtcListById: {
    rows: treatment,
    mtcVital: treatmentVital,
    mtcFollowup: treatmentFollowUp,
    may: treatmentMay,
    none: '[] EXPECTATION_FAILED',
  },
  getMtcById: {
    record: treatment,
    mtcVital: treatmentVital,
    mtcFollowup: treatmentFollowUp,
    may: treatmentMay,
  },
  getMtcListByChildId: {
    rows: treatment,
    mtcVital: treatmentVital,
    mtcFollowup: treatmentFollowUp,
    may: treatmentMay,
    none: '[]',
  },
  saveMAAReg: { record: 'id', beside: 'message' },
  getMaaListById: {
    rows: mothersMeeting,
    may: mothersMeetingMay,
    none: '[] EXPECTATION_FAILED',
    own: 'monthId subjectId',
  },
  getMaaItemById: { record: mothersMeeting, may: mothersMeetingMay, own: 'monthId subjectId' },
  getMaaDataByFnYearAndQuarter: {
    rows: mothersMeeting,
    may: mothersMeetingMay,
    none: '[] EXPECTATION_FAILED',
    own: 'monthId subjectId',
  },
  getPregWomanCount: { record: 'count' },
  saveAMBReg: { beside: 'message' },
  getAMBItemById: {
    record: `
      ${placeIds}
      batchNumbers createdOn fnYearId id ifa4To5FPink ifa4To5FRed ifa4To5MPink ifa4To5MRed
      ifa4To5TotalPink ifa4To5TotalRed modeId modeName modifiedOn month6To59F month6To59FDose
      month6To59M month6To59MDose month6To59Total month6To59TotalDose monthId quaterId userCode
      year20To49PwLactF year20To49PwLactM year20To49PwLactTotal year5To9FNonSchool
      year5To9MNonSchool year5To9TotalNonSchool
    `,
    batchNumbers: 'batchNum id',
  },

  // Deworming day
  saveNDDForms: { beside: 'message' },
  getNDDDataByFnYearAndMonth: {
    rows: deworming,
    record: `
      approvalState approvalStateHn childwithwormmed financialYear fnYear fnYearId monthId monthName
      monthNameHn totalchild
    `,
    nddDetails: dewormingChild,
    may: `
      ageyear childSchoolAnganWadi dmMdGiven documentPath fatherName fileTypeId financialYear fnYear
      fnYearId followUpDate isFollowUpDone maxDate minDate monthId monthNameHn nddDate tolaName
    `,
  },
  getNDDJasperReport: { record: 'downloadPath' },

  // Risk checklist
  saveCbacFamilyReg: { beside: 'message', record: '' },
  getCbacFamilyListById: {
    rows: `
      ${remarks}
      aadharNo approvedLevelId familyId familyMbrId familyRegistrationStatusModel id name regNo
      statusId villageList villageName
    `,
    familyRegistrationStatusModel: 'familyStatusId',
    villageList: 'villageId villageName villageNameHn',
    may: 'aadharNo familyRegistrationStatusModel regNo villageList',
    texts: 'aadharNo familyMbrId regNo',
    none: '[] EXPECTATION_FAILED',
  },
  getCbacFamilyDetailsList: {
    rows: 'approvedLevelId familyMbrIdInt name statusId totalMbrCounts vhsncName villageName',
    may: 'vhsncName villageName',
    none: '[] EXPECTATION_FAILED',
  },
  getCbacHeadMemberList: {
    rows: member,
    may: `
      approvalState diseaseName diseaseNameHn dob familyHeadName genderType genderTypeHn
      homeSurveyId id isCured isHof memberId statusId surveyDate totalMbrCounts uchcId ulbId uphcId
      villageId villageName villageNameHn visitDate wardId wardName wardNameHn
    `,
    none: '[] EXPECTATION_FAILED',
  },
  getCbacAllQuestionList: {
    rows: 'answerType partId queNo question questionHn score',
    may: 'answerType score',
  },
  getCbacGroupQuestnsubQuests: {
    rows: 'answerType partId queNo question questionHn score',
    may: 'answerType score',
  },
  getCbacCookingFuelQuests: { rows: 'fuelName fuelNameHn id' },
  getCbacCounsellingQuests: { rows: 'counselling id' },
  getCbacMeasureMentofWaist: { rows: 'id measurement measurementHn score' },
  getCbacOcupationExpQuests: { rows: 'id occupationalExposureName occupationalExposureNameHn score' },
  getCbacgutkaorKhaini: { rows: 'answerType consumeType consumeTypeHn id partId score', may: 'answerType' },
  getFollowUpByCBACId: {
    record: checklist,
    cbacDetailsList: checklistAnswers,
    may: checklistMay,
    texts: 'visitNo',
    none: 'null {}',
  },

  // Training and assessment
  getTrainings: {
    rows: `
      approvalState approvedLevelId batchId batchSize designation fromDate fromTime goiId id
      isRefresher modeId modeName moduleId name perUnitCost remainingAmount remainingUnit roleId
      slNoId subGoiNum tentativeExpence toDate topicId topicName toTime trainerList trainingLink
      trainingModeId trainingModeName venueId
    `,
    trainerList: 'id trainerCode trainerId trainerName',
    may: 'approvalState isRefresher toDate trainerList trainingLink trainingModeId',
  },
  getTrainingById: {
    record: `
      attandanceList batchId batchList cadreRoleIds contentUrl designation fileDetails fromDate
      fromTime goiId headTopicName headTopicNameHn id iecContentUrl isRefresher latitude longitude
      modeId modeName moduleId name perUnitCost remainingAmount remainingUnit roleId roleName
      roleNameHn sessionName sessionNameHn sessionTypeId slNoId subGoiNum tentativeExpence toDate
      topicId topicName topicNameHn toTime trainerList trainerRoleId trainingLink trainingModeId
      trainingModeName trainingModeNameHn trainingName trainingNameHn trainingTypeId trngDate
      trngTime venueId venueName venueNameHn
    `,
    cadreRoleIds: 'roleName roleNameHn',
    trainerList: 'id name trainerCode trainerId trainerName',
    batchList: 'batchId topicName topicNameHn',
    attandanceList: 'ptcpLatitude ptcpLongitude',
    fileDetails: 'documentPath fileTypeId serviceType',
    may: `
      attandanceList batchList cadreRoleIds contentUrl fileDetails fromDate headTopicName
      headTopicNameHn iecContentUrl latitude longitude toDate trainerList trainingLink
      trainingModeId trngDate trngTime
    `,
    texts: 'latitude longitude',
    none: 'null {}',
    own: 'trainerName',
  },
  saveTraining: { record: 'id', beside: 'message' },
  getTrainingTopics: { rows: 'id topicName topicNameHn' },
  getTrainingModes: { rows: 'id trainingModeName trainingModeNameHn' },
  getTrainingVenues: {
    rows: 'blockName districtName id latitude longitude venueName venueNameHn',
    may: 'blockName districtName',
  },
  postTrainingSave: {},
  getTrainingBatches: { rows: 'batchName batchSize id', may: 'batchSize' },
  postTrainingBatchSave: { beside: 'message' },
  getTrainers: { rows: 'id name trainerCode' },
  getDreModules: { rows: 'id moduleName' },
  getAllSlno: { rows: 'id slNo' },
  getGoiBySlno: { rows: 'goiNum id slNoId' },
  getSubGoiBySlno: { rows: 'id subGoiNum' },
  getSchemeBySlno: { rows: 'fmrName poolName schemeName themeName' },
  postGetRopbyDetails: { record: 'perUnitCost remainingAmount remainingUnit', none: '{}' },
  postGetTrainingUsersList: { rows: 'id name roleId userCode', may: 'roleId' },
  saveTrainingAttendance: { beside: 'message' },
  saveAssessmentReg: { record: 'familyMbrId hashCode id regNo status' },
  getAllAssessmentGroup: { rows: 'assessmentGrp assessmentGrpHn id' },
  getAllAssessmentRecords: {
    record: 'completedAssessments pendingAssessments',
    completedAssessments: assessment,
    pendingAssessments: assessment,
    may: 'ifaId result totalMarks',
  },
  getAssessmentPro: { rows: '* groupId', '*': 'achieved masterAssessmentId score target' },
  getByAssmentId: { rows: 'ansId quesId' },
  postAssessmentQuations: {
    rows: 'id ques quesHn trngQuesOptn',
    trngQuesOptn: 'id isCorrect quesId quesOption quesOptionHn',
    may: 'quesOption quesOptionHn',
  },
  postSaveAssessmentDetails: {},
  postSaveParticipantAssessment: {},

  // Grievances and information content
  postSaveGrievanceData: { record: 'id', beside: 'message' },
  postForwardToState: { beside: 'message', may: 'message' },
  getByContTypeId: {
    rows: `
      contentDetails contentName contentType contentTypeHn contentTypeId contentUrl documentPath
      fileType topicName topicNameHn
    `,
    may: 'contentUrl documentPath',
  },

  // Reference lists that forms offer as choices
  getCastes: { rows: 'casteName casteNameHn id', none: '[] 404' },
  getReligions: { rows: 'id religion religionHn', none: '[] 404' },
  getDisabilities: { rows: 'disabilityType disabilityTypeHn id', none: '[] 404' },
  getFinancialYear: { rows: 'financialYear financialYearHn id year', may: 'financialYearHn', none: '[] 404' },
  getAllConMethods: { rows: 'conMethodsEng conMethodsHn id', none: '[] 404' },
  getFamilyStatus: { rows: 'familyStatus familyStatusHn id', none: '[] 404' },
  getIllnessType: { rows: 'id illnessType illnessTypeHn', none: '[] 404' },
  getAdvWorksByLocationTypeId: {
    rows: 'id isRural isUrban locationTypeId workName workNameHn',
    none: '[] 404',
  },
  getVisitPlaceByLocationTypeId: { rows: 'id placeName placeNameHn', none: '[] 404' },
  getWards: { rows: 'id wardName wardNameHn', may: 'wardNameHn' },
  getMasterIncentives: {
    record: 'incentiveGrpModelList',
    incentiveGrpModelList: 'grp grpHn id subGrpModel',
    subGrpModel: 'id incentiveModel subGrp subGrpHn',
    incentiveModel: `
      eligDistricts id incentive incentiveHn isEditAllowed labelName labelNameHn remarks remarksHn
    `,
    may: 'eligDistricts isEditAllowed',
  },
  getStates: { rows: 'id label labelHindi', none: '[] 404' },
  getEducationLevel: { rows: 'educationLevel educationLevelHn id', none: '[] 404' },
  getMaritalStatus: { rows: 'id maritalStatus maritalStatusHn', none: '[] 404' },
  getAllMonths: { rows: 'id monthName monthNameHn', none: '[] 404' },
  getAllMonthData: {
    rows: 'financialYearId monthList year',
    monthList: 'monthId',
    none: '[] 404',
    own: 'monthName monthNameHn',
  },
  getAllVaccinations: { rows: 'id', none: '[] 404', own: 'vaccineName vaccineNameHn' },
  getAllFormApprovalStatus: { rows: 'formStatus formStatusHn id', may: 'formStatusHn', none: '[] 404' },
  getAllServiceApprovalStatus: {
    rows: 'approvalState approvalStateHn id',
    may: 'approvalStateHn',
    none: '[] 404',
  },
  getBlockTypes: { rows: 'blockType blockTypeHn id', none: '[] 404' },
  getLocationTypes: { rows: 'id locationType locationTypeHn', none: '[] 404' },
  getBirthStatus: { rows: 'birthStatus birthStatusHn id', may: 'birthStatusHn', none: '[] 404' },
  getDeathPlaces: { rows: 'deathPlace deathPlaceHn id', none: '[] 404' },
  getDeathReasons: { rows: 'id label labelHindi', none: '[] 404' },
  getDeathTypes: { rows: 'deathTypeEn deathTypeHn id', none: '[] 404' },
  getAllMastergenders: { rows: 'genderType genderTypeHn id', may: 'genderTypeHn', none: '[] 404' },
  getAllBloodGroups: { rows: 'bloodGroup bloodGroupHn id', none: '[] 404' },
  getAllMasterMeetingNames: { rows: 'id label labelHindi mtypeId', none: '[] 404' },
  getAllMasterMeetingTypes: { rows: 'id label labelHindi', none: '[] 404' },
  getAllIncentive: { rows: 'id', none: '[] 404', own: 'incentive incentiveHn' },
  getAllSymtoms: { rows: 'id symptomName symptomNameHn', none: '[] 404' },
  getAllActivityRoles: { rows: 'id roleName roleNameHn', none: '[] 404' },
  getAllActivityStatus: { rows: 'activityName activityNameHn id', none: '[] 404' },
  getAllAdvWorks: { rows: 'id isRural isUrban locationTypeId workName workNameHn', none: '[] 404' },
  getAllAPRFinancialYear: {
    rows: 'financialYearId monthList year',
    monthList: 'monthId',
    none: '[] 404',
    own: 'monthName monthNameHn',
  },
  getAllVisitPlaces: { rows: 'id placeName placeNameHn', none: '[] 404' },
  getAllAssessment: { rows: 'assessment id maxScore', none: '[] 404' },
  getAllAshaCertResult: { rows: 'certResult certResultHn id', none: '[] 404' },
  getAllKorvelBadges: { rows: 'badgeName badgeNameHn id score', none: '[] 404' },
  getAllPvtgsTypes: { rows: 'casteId id pvtgsType pvtgsTypeHn', none: '[] 404' },
  getHbycHbncFyear: { rows: 'financialYear id', none: '[] 404' },
  getAllHbycQuestions: { rows: 'id quesName quesNameHn', none: '[] 404' },
  getAllHomeVisitQuestions: {
    rows: 'fieldType id isMandatory ques quesFor quesGrpId quesHn',
    none: '[] 404',
  },
  getAllHomeVisitQuestionsGroup: { rows: '*' },
  getAllHomeVisitStatus: { rows: '*' },
  getAllHomeVisitDays: { rows: 'hvStatusId id isHighRisk visitDays visitFor', none: '[]' },
  getAllHomeVisitMapping: { rows: 'days hvStatusId id quesId', none: '[]' },
  getAllMissedReasons: { rows: 'Id reason reasonHn', none: '[] 404' },
  getAllWarmTypes: { rows: 'id warmType warmTypeHn', none: '[] 404' },
  getAllGovtInstitutes: { rows: 'govInstitute govInstituteHn id', none: '[] 404' },
  getVisitSupervised: { rows: 'id', none: '[] 404', own: 'roleName roleNameHn' },
  getAncMaster: { rows: 'id label labelHindi', none: '[] 404' },
  getAllMastersAncVisits: { rows: 'ancVisit ancVisitHn id', none: '[] 404' },
  getAllDiseasesTypes: {
    rows: 'diseaseType diseaseTypeHn diseaseTypeId id',
    may: 'diseaseTypeHn',
    none: '[] 404',
  },
  getAllMasterDiseasesTypes: { rows: 'id name nameHn', may: 'nameHn', none: '[] 404' },
  getMasterQuarterAll: { rows: 'id quarterName', none: '[] 404' },
  getCurrentQuarters: { rows: quarter, may: 'quarterNameHn', none: '[] 404' },
  getPreviousQuarters: { rows: quarter, may: 'quarterNameHn', none: '[] 404' },
  getMasterSubjectsAll: { rows: 'id subject subjectHn', may: 'subjectHn', none: '[] 404' },
  getAllMaaMeetingPlaces: { rows: 'id placeName placeNameHn', none: '[] 404' },
  getAllServicesReceived: { rows: 'id serviceReceived serviceReceivedHn', none: '[] 404' },
  getMeetingTypeaster: { rows: 'id isRural isUrban meetingName meetingNameHn', none: '[] 404' },
  getOtherMeetingServiceMaster: { rows: 'id', none: '[] 404', own: 'serviceName serviceNameHn' },
  getAllMeetingVenues: { rows: 'Id isRural isUrban meetingId venueName venueNameHn', none: '[] 404' },
  getAllParticipants: { rows: 'id name nameHn', may: 'nameHn', none: '[] 404' },
  getAllWellnessActivity: { rows: 'activityName activityNameHn id', none: '[] 404' },
  getMeetingType: { rows: 'id meetingName meetingNameHn', none: '[] 404' },
  getAllHeaderQuestions: { rows: 'fieldType id quesGrpId quesName quesNameHn', none: '[] 404' },
  getAllDesignations: { rows: 'desigName desigNameHn desigTypeId id', none: '[] 404' },

  // Places
  getAllLocations: {
    rows: `
      anganwadiCenterName anganwadiCode anganwadisevikaName blockId blockName blockNameHn
      clusterCode clusterId clusterName clusterNameHn districtId districtName districtNameHn gpId
      hscHwcId hscHwcName hscHwcNameHn id tolaName ulbName ulbNameHn uphcName uphcNameHn villageName
      villageNameHn wardName wardNameHn
    `,
    may: `
      anganwadiCenterName anganwadiCode anganwadisevikaName blockId blockName blockNameHn
      clusterCode clusterId clusterName clusterNameHn districtId districtName districtNameHn gpId
      hscHwcId hscHwcName hscHwcNameHn tolaName ulbName ulbNameHn uphcName uphcNameHn villageName
      villageNameHn wardName wardNameHn
    `,
    none: '[]',
  },
  getAllHscGpByVillageIds: {
    record: 'anwList gpList hscHwcList villageList',
    villageList: 'villageId villageName villageNameHn',
    gpList: 'gpCode gpId gpName gpNameHn',
    hscHwcList: 'hscHwcCode hscHwcId hscHwcName hscHwcNameHn',
    anwList: 'anganwadiCenterName anganwadiCode anganwadiId anganwadiSevikaName',
  },
  getAllVillagesBAF: {
    rows: `
      clusterId clusterName clusterNameHn gpId gpName gpNameHn hscHwcId hscHwcName hscHwcNameHn
      villageCode villageId villageName villageNameHn
    `,
  },
  getAnganwadiByVillageId: {},
  getBlockTypesForBoth: { rows: 'blockType blockTypeHn id' },
  getBlocks: { rows: 'blockName blockNameHn id' },
  getByBlockTypeULB: { rows: 'hierarchyName hierarchyNameHn id' },
  getClusters: { rows: 'clusterName clusterNameHn id' },
  getDistricts: { rows: 'districtName districtNameHn id' },

  // The signed-in user's own lists
  getAllFiles: { record: 'FileData', FileData: 'fileUrl serviceTypeId' },
  getPushNotificationData: {
    record: '* count',
    '*': 'createdOn id isRead message modeId modeName read UserId',
    may: 'isRead message read',
    none: '404',
  },
  updateReadandDelete: {},
  getLockedUsersByUserCode: {
    rows: `
      blockName blockNameHn clusterName clusterNameHn districtName districtNameHn id mobile name
      roleId userCode
    `,
    may: 'blockNameHn clusterNameHn districtNameHn mobile name',
    none: '[]',
  },
  getAllMeetingList: {
    rows: diary,
    clusterMeetingList: clusterAnswers,
    hscHwcMeetingList: centreAnswers,
    chcMeetingList: blockAnswers,
    may: diaryMay,
    none: '[] EXPECTATION_FAILED',
  },
  getTrainingModuleByUserCode: {
    rows: `
      approvalState approvalStateHn fromDate id ifaId isRefresher noofparticipant toDate topicName
      topicNameHn trainerList trainingModeName trainingModeNameHn
    `,
    trainerList: 'name',
    may: 'ifaId',
  },
  getOnlineTrainingModuleByUserCode: {
    rows: `
      cadreRoleIds headTopicName headTopicNameHn id ifaId topicName topicNameHn trngDate trngTime
    `,
    cadreRoleIds: 'roleName roleNameHn',
    may: 'ifaId',
  },
  getAMBCurrentQuarters: { rows: anaemiaMonth, may: anaemiaMay, none: '[] EXPECTATION_FAILED', own: 'id' },
  getAMBPreviousQuarters: { rows: anaemiaMonth, may: anaemiaMay, none: '[] EXPECTATION_FAILED', own: 'id' },
  getMasterIncentivesfnyear: { rows: 'financialYear financialYearHn id', may: 'financialYearHn' },
  getAllChildCountByUserCode: { record: 'Female Male Total' },
  getAllCBACByVillage: {
    rows: checklist,
    cbacDetailsList: checklistAnswers,
    may: checklistMay,
    texts: 'visitNo',
    none: '[] EXPECTATION_FAILED',
  },
  getAllGrievanceCategoriesByUserCode: {
    rows: 'categoryName categoryNameHn id',
    may: 'categoryName categoryNameHn',
  },
  getAllGrievanceHistoryByUserCode: {
    rows: `
      blockId blockTypeId categoryName categoryNameHn clusterId complaint complaintId complaintName
      complaintNameHn createdOn description districtId fileDetails grn grvnCategoryId grvnResLevelId
      hierarchyTypeId hscHwcId id ifaId locationTypeId modeId modeName requestTypeId resolutionName
      resolutionNameHn stateId statusId villageId wardId
    `,
    fileDetails: 'documentPath fileTypeId roleId',
    may: 'fileDetails ifaId',
    none: '[] EXPECTATION_FAILED',
  },
  getAllMasterFollowupSurvery: {
    rows: survey,
    homeSurveyDiseaseList: surveyDisease,
    homeSurveyFollowUpList: surveyFollowUp,
    diarrheaCampaignList: campaign,
    may: surveyMay,
    none: '[] EXPECTATION_FAILED',
  },
  getNDDList: {
    rows: deworming,
    nddDetails: dewormingChild,
    may: `
      ageyear childSchoolAnganWadi dmMdGiven documentPath fatherName fileTypeId financialYear fnYear
      followUpDate isFollowUpDone maxDate minDate monthNameHn nddDate tolaName
    `,
    none: '[] EXPECTATION_FAILED',
  },

  // Lists that single screens fetch
  getAllApprovalStatus: { rows: 'formStatus formStatusHn id', may: 'formStatusHn' },
  getAllServiceApprovalData: { rows: 'approvalState approvalStateHn id', may: 'approvalStateHn' },
  getAllIncentiveMatrixRecords: { rows: 'amtQty incentiveId locationTypeId maxQty', may: 'maxQty' },
  getAllMastersMtcSymptoms: { rows: 'id mtcSymptoms mtcSymptomsHn' },
  getAllTrainingsType: { rows: 'id trainingName trainingNameHn' },
  getAllCbacQuestions: {
    rows: 'answerType genderId partId queNo question questionHn score subPartId',
    may: 'genderId score subPartId',
  },
  getAllCbacDepress: { rows: 'depressName depressNameHn id score' },
  getMasterAgeGroup: { rows: 'age ageHn id score' },
  getMasterServiceAvlConfig: {
    rows: 'financialYear fnYearId fromDate isActive modeId monthId toDate',
    texts: 'modeId',
  },
  getMeetingVenue: { rows: 'Id meetingId venueName venueNameHn', may: 'venueNameHn' },
  getAllHeaderReportes: { rows: 'grpName grpNameHn id meetingId' },
  getServiceProviders: { rows: 'id providerName providerNameHn', may: 'providerNameHn' },
  getResidential: { rows: 'id trainingType trainingTypeHn' },
} satisfies Record<keyof typeof userMethods | keyof typeof masterMethods, Promised>;

export const promisedFields: Record<string, Promised> = ofEachMethod;
