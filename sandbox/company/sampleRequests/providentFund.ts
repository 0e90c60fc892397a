import { firstMembership } from '../../benefits/fund';
import type { SampleRequests } from '../requests';
import { fileSample, malee } from '../sampleRequest';

// The waiting one is a colleague's, so that the demo employee is free to ask for a change.
export default (requests => {
  const ProvidentFund = { ...firstMembership.ProvidentFund, EmployeeRate: '7' };
  const record = { Detail: { ...firstMembership, ProvidentFund }, former: firstMembership };
  const file = (employeeId: string) =>
    fileSample(requests, employeeId, 'PF', [30], ['Provident fund', 'กองทุนสำรองเลี้ยงชีพ'], record);
  requests.cancel(file(malee));
  file('10018');
}) satisfies SampleRequests;
