/** No page may open the settings of its browser. */
export const openPhoneSettings = async (): Promise<boolean> => false;
