/** Every key of the store but those of the response cache, which are paths of the API and begin with "/". */
export const StorageKeys = {
  cacheDate: 'cache-date',
  maintenanceMode: 'maintenance-mode',
  userRoles: 'user.roles',
  userProfile: 'user.profile',
  redirectAfterLoginPath: 'auth.redirect_after_login_path',
  mfsBegun: 'auth-mfs.begun',
  mfsTtl: 'auth-mfs.ttl',
  mfsFromSalePwa: 'auth-mfs.isFromSalePwa',
  mfsFromReports: 'auth-mfs.fromReports',
  mfsFromUsersRoles: 'auth-mfs.fromUsersRoles',
  associationsDisplayed: 'associations_displayed',
  biometricEnabled: 'biometric_enabled',
  biometricDisplayed: 'biometric_displayed',
  updaterMaybeTimeout: 'updater-maybe-case.timeout',
  mostUsedNumbers: 'list_most_used_number',
  reportAction: 'report_action',
  viafirmaData: 'viafirma_data',
  viafirmaSim: 'viafirma_sim',
  viafirmaWelcomePack: 'viafirma_welcomePack',
  viafirmaPostPaid: 'viafirma_postPaid',
  viafirmaPromotion: 'viafirma_promotion',
  viafirmaTransactionType: 'viafirma_transactionType',
  viafirmaCustomerMsisdn: 'viafirma_customer_msisdn',
  viafirmaNationality: 'viafirma_nationality',
  viafirmaCurrentFlowAllFlow: 'viafirma_currentFlowAllFlow',
  viafirmaCurrentUserType: 'viafirma_currentUserType',
  bankTransferUserContact: 'bank_transfer_user_contact',
  kuvoMoneyPaymentData: 'kuvo_money.payment_data',
} as const;

/** Keys of the web platform's local storage, which remote components read. */
export const TokenKeys = { accessToken: 'AccessToken', idToken: 'IdToken' } as const;
