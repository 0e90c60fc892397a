import { healthPlans, planChange } from '../../benefits/insurance';
import type { SampleRequests } from '../requests';
import { fileSample } from '../sampleRequest';

// A colleague's, so that the demo employee is free to ask for a plan.
export default (requests => {
  fileSample(
    requests,
    '10018',
    'FLEXI',
    [30],
    ['Insurance plan', 'แผนประกัน'],
    planChange(healthPlans[0]!, healthPlans[2]!),
  );
}) satisfies SampleRequests;
