/** The menu whose rights every claim needs. */
export const claimMenu = 'TB00000021';

export const totalBenefitHandler = 'TB/Handler/TotalBenefitHandler.ashx';
