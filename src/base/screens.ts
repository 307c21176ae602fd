/**
 * What each screen is opened with. The room that has the screen adds it:
 *
 *     declare module '@/base/screens' {
 *       interface Screens {
 *         FamilyRegistrationScreen: { formData?: Family };
 *       }
 *     }
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the rooms that have screens
export interface Screens {}

export type ScreenName = keyof Screens & string;
