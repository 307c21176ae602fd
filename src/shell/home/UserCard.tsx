import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';

import { useLanguage } from '@/base/texts';
import { Loader, useOneRequest } from '@/components/frames/Loader';
import { HealthProfileHeader } from '@/components/headers/HealthProfileHeader';
import { IconsImage } from '@/components/theme/images';
import { kinds } from '@/features/kinds';
import { acting } from '@/records/acting';
import { isRejected, rejectRemark, RoleId, type ChainFields, type Remarks } from '@/records/chain';
import { photoType } from '@/records/personFiles';
import { dataFrom, defineQuery } from '@/records/queries';
import { useOnTheWay } from '@/records/useRecords';
import { useServerQuery } from '@/records/useServerQuery';
import { isBuilt, openScreen } from '@/routes';
import { api, dataOf, isOk } from '@/server/api';
import { actions, store, useAppSelector, type LoginData } from '@/state';
import { captalizeFirstLetter } from '@/state/labels';

/** The pictures of the badges, each in the place of its id. Any other id stands for no badge. */
const badges = [
  null,
  IconsImage.IcGoldUser,
  IconsImage.IcSilverUser,
  IconsImage.IcBronzeUser,
  IconsImage.IcWhiteUser,
];

async function getPicUrl(user: LoginData): Promise<void> {
  const { id, userCode, roleId, stateId, districtId, blockTypeId, blockId, locationTypeId } = user;
  const reply = await api.master.getAllFiles(
    { userCode },
    {
      userId: id,
      isCertificateRequired: false,
      location: {
        stateId,
        districtId,
        blockTypeId,
        blockId,
        locationTypeId,
        hierarchyTypeId: null,
        clusterId: null,
        hscHWCId: null,
        gpId: null,
        villageIds: [],
      },
    },
  );
  if (!isOk(reply) || store.getState().auth.loginData?.id !== id) return;
  const files = dataOf<{ FileData?: { serviceTypeId: number; fileUrl: string }[] }>(reply)?.FileData ?? [];
  const photo = files.findLast(({ serviceTypeId }) => serviceTypeId === photoType(roleId));
  store.dispatch(actions.saveProfilePicPath(photo?.fileUrl ?? ''));
}

/** Opens the user's profile as the server has it now, or as it was when she signed in. */
async function openProfile({ userCode, profileData }: LoginData): Promise<void> {
  const requestedAt = Date.now();
  const reply = isBuilt('KorvelProfileManagementPage') ? await api.user.getProfileById(userCode) : null;
  const formData = isOk(reply) ? { ...dataOf(reply), requestedAt } : profileData;
  openScreen('KorvelProfileManagementPage', { isForView: true, formData });
}

const ownProfile = defineQuery(
  () => dataFrom<ChainFields & Remarks>(api.user.getProfileById(acting().user?.userCode ?? '')),
  { own: true },
);
const anmProfile = kinds.find(({ mode }) => mode?.key === 'anmProfile');

/** Why an ANM's profile was rejected. No list shows it to her, and nobody notifies her. */
function useCameBack({ roleId, profileData }: LoginData): string | undefined {
  const { t } = useLanguage();
  const isAnm = roleId === RoleId.ANM;
  const newest = useServerQuery(isAnm && ownProfile()).answer;
  const profile = newest ?? (profileData as (ChainFields & Remarks) | undefined);
  const isCorrected = useOnTheWay(isAnm ? anmProfile : undefined).length > 0;
  if (!isAnm || !profile || isCorrected || !isRejected(profile)) return undefined;
  return [t('Rejected'), captalizeFirstLetter(rejectRemark(profile))].filter(Boolean).join(': ');
}

/** Who is signed in, with her photo and badge. */
export function UserCard({ user }: { user: LoginData }) {
  const photo = useAppSelector(({ auth }) => auth.profilePicPath ?? auth.loginData?.picUrl);
  const name = useAppSelector(({ auth }) => auth.loginName);
  const [opening, once] = useOneRequest();
  useFocusEffect(useCallback(() => void getPicUrl(user), [user]));
  return (
    <>
      <HealthProfileHeader
        loginName={name}
        picPath={photo}
        badgePath={badges[Number(user.profileData?.korvelBadgeId)]}
        onViewProfile={() => once(() => openProfile(user))}
        cameBack={useCameBack(user)}
      />
      <Loader loading={opening} />
    </>
  );
}
