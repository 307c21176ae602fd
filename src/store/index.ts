// The local store, and repositories for its tables, usable before the file is open.
import { dataSource } from './database';
import { Repository } from './repository';

export { dataSource };
export type { Row } from './entities';
export * from './spareRepositories';

/** Opens the store. Rejects with a `StoreError` whose message says what is wrong; it can be tried again. */
export const startDataSource = (): Promise<void> => dataSource.initialize();

export const LoginRepository = new Repository('Login');
export const MasterRepository = new Repository('Master');
export const MasterVillageBafRepository = new Repository('MasterVillageBAF');
export const MasterVillageRepository = new Repository('MasterVillage');
export const FamilyRepository = new Repository('FamilyRegistration');
export const EcRepository = new Repository('EligibleCoupleRegistration');
export const EcTrackRepository = new Repository('EligibleCoupleTrackingRegistration');
export const ANCRepository = new Repository('ANCRegistration');
export const DeliveryRepository = new Repository('DeliveryDetails');
export const CommonPregnantRepository = new Repository('CommonPregnant');
export const KorvelRepository = new Repository('KorvelRegistration');
export const AnmRepository = new Repository('AnmRegistration');
export const HomeVisitDaysRepository = new Repository('HomeVisitDays');
export const QuesVisitMappingRepository = new Repository('QuesVisitMapping');
export const NewMasterQuesRepository = new Repository('NewMasterQues');
export const DeviceInfoRepository = new Repository('DeviceInfo');
export const APRLocalRepository = new Repository('APRLocal');
