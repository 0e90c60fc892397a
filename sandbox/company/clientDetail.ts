/** The company record as the app reads it: languages, the passcode policy and the company's switches. */
export const createClientDetail = () => ({
  ClientCode: 'LANTERNBAY',
  Languages: [
    { Language: 'en-US', DescriptionL: 'อังกฤษ', DescriptionI: 'English' },
    { Language: 'th-TH', DescriptionL: 'ไทย', DescriptionI: 'Thai' },
    { Language: 'ms-MY', DescriptionL: 'มลายู', DescriptionI: 'Malay' },
    { Language: 'my-MM', DescriptionL: 'พม่า', DescriptionI: 'Burmese' },
  ],
  LocalLanguageKey: 'th-TH',
  LocalLanguage: 'th-TH',
  InitLanguage: 'en-US',
  IsSSO: true,
  SSOURL: '',
  AutoSSOLogin: false,
  isDeepLinkEnable: false,
  IsPinSSO: false,
  AllowPin: true,
  PasscodePolicy: { Allow_Passcode: true, PasscodeLength: 6 },
  MobileBackgroundLogin: { IsBackgroundLogin: true, BackgroundLastModify: '2024-06-01T09:00:00' },
  CustomCompanyLogo: true,
  CompanyLogoPath: 'logo.svg',
  IsServerTrustMode: false,
  PenTestSecurity: false,
  GetImgBase64: false,
  BiometricAuth: false,
  IsNewFamilyPage: true,
  IsOfflineTimeclockOnMaintenance: true,
  ManpowerWidget: JSON.stringify(
    JSON.stringify({
      WidgetList: [
        {
          Config: {
            MP01_LayerCode: 'DEPT',
            MP01_LayerLevel: 1,
            MP02_DisplayType: 'POS',
            OU01_OUCode: 'EXE',
            OU08_HierarchyCode: 'MAIN',
          },
        },
        {
          Config: {
            MP01_LayerCode: 'SITE',
            MP01_LayerLevel: 1,
            MP02_DisplayType: 'POS',
            OU01_OUCode: 'EXE',
            OU08_HierarchyCode: 'MAIN',
          },
        },
      ],
    }),
  ),
  fssid: '',
});
