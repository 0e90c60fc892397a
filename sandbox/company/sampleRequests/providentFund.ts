import { firstMembership, fundChange } from '../../benefits/fund';
import type { SampleRequests } from '../requests';
import { fileSample } from '../sampleRequest';

// A colleague's, so that the demo employee is free to ask for a change.
export default (requests => {
  const ProvidentFund = { ...firstMembership.ProvidentFund, EmployeeRate: '7' };
  const record = fundChange({ ...firstMembership, ProvidentFund });
  fileSample(requests, '10018', 'PF', [30], ['Provident fund', 'กองทุนสำรองเลี้ยงชีพ'], record);
}) satisfies SampleRequests;
