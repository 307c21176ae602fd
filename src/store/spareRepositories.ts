// The programme's repositories that nothing in this app calls: it reaches their tables through `road.ts`. They stay for
// code outside it.
import { Repository } from './repository';

export const KorvelDiaryMeetingRepository = new Repository('KorvelDiaryMeeting');
export const PWRepository = new Repository('PWRegistration');
export const BirthRepository = new Repository('BirthRegistration');
export const BirthRepositoryMtc = new Repository('BirthRegistrationmtc');
export const DeathRepository = new Repository('DeathRegistration');
export const VaccRepository = new Repository('ChildVaccination');
export const VaccRepositoryOverview = new Repository('ChildVaccinationOverview');
export const VhsncRepository = new Repository('VhsncRegistration');
export const APRRepository = new Repository('APR');
export const MPRRepository = new Repository('MPR');
export const MPRHistoryRepository = new Repository('MPRHistory');
export const PLARepository = new Repository('PLA');
export const HBYCRepository = new Repository('HBYC');
export const HBNCRepository = new Repository('HBNC');
export const AssessmentRepository = new Repository('Assessment');
export const CbacFormRepository = new Repository('CBACForm');
export const HomeVisitRepository = new Repository('HomeVisit');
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
