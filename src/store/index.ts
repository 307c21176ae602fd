// The local store: one repository for each table, usable before the file is open.
import { dataSource } from './database';
import { Repository } from './repository';

export { dataSource };
export type { Row } from './entities';

/** Opens the store. Rejects with a `StoreError` whose message says what is wrong; it can be tried again. */
export const startDataSource = (): Promise<void> => dataSource.initialize();

export const LoginRepository = new Repository('Login');
export const MasterRepository = new Repository('Master');
export const MasterVillageBafRepository = new Repository('MasterVillageBAF');
export const MasterVillageRepository = new Repository('MasterVillage');
export const FamilyRepository = new Repository('FamilyRegistration');
export const KorvelDiaryMeetingRepository = new Repository('KorvelDiaryMeeting');
export const EcRepository = new Repository('EligibleCoupleRegistration');
export const EcTrackRepository = new Repository('EligibleCoupleTrackingRegistration');
export const PWRepository = new Repository('PWRegistration');
export const ANCRepository = new Repository('ANCRegistration');
export const DeliveryRepository = new Repository('DeliveryDetails');
export const BirthRepository = new Repository('BirthRegistration');
export const BirthRepositoryMtc = new Repository('BirthRegistrationmtc');
export const DeathRepository = new Repository('DeathRegistration');
export const VaccRepository = new Repository('ChildVaccination');
export const VaccRepositoryOverview = new Repository('ChildVaccinationOverview');
export const CommonPregnantRepository = new Repository('CommonPregnant');
export const KorvelRepository = new Repository('KorvelRegistration');
export const AnmRepository = new Repository('AnmRegistration');
export const VhsncRepository = new Repository('VhsncRegistration');
export const APRRepository = new Repository('APR');
export const MPRRepository = new Repository('MPR');
export const MPRHistoryRepository = new Repository('MPRHistory');
export const PLARepository = new Repository('PLA');
export const HBYCRepository = new Repository('HBYC');
export const HBNCRepository = new Repository('HBNC');
export const AssessmentRepository = new Repository('Assessment');
export const CbacFormRepository = new Repository('CBACForm');
export const HomeVisitDaysRepository = new Repository('HomeVisitDays');
export const QuesVisitMappingRepository = new Repository('QuesVisitMapping');
export const HomeVisitRepository = new Repository('HomeVisit');
export const NewMasterQuesRepository = new Repository('NewMasterQues');
export const DeviceInfoRepository = new Repository('DeviceInfo');
export const ChildListRepository = new Repository('ChildList');
export const ChildListDetailRepository = new Repository('ChildListDetail');
export const HomeSurveyRepository = new Repository('HomeSurveyForm');
export const OtherMeetingRepository = new Repository('OtherMeetingForm');
export const WellnessActivityRepository = new Repository('WellnessActivityForm');
export const FamilyMembersDataRepository = new Repository('FamilyMembersData');
export const IncentiveFormRepository = new Repository('IncentiveForm');
export const MtcRepository = new Repository('MTC');
export const MaaRepository = new Repository('MAA');
export const AMBCurrentDataListRepository = new Repository('AMBCurrentDataList');
export const AMBPreviousDataListRepository = new Repository('AMBPreviousDataList');
export const LockedUserRepository = new Repository('LockedUsersByUserCode');
export const TrainingModuleRepository = new Repository('TrainingModuleUserCode');
export const APRLocalRepository = new Repository('APRLocal');
