import { healthPlans, planChange } from '../../benefits/insurance';
import type { SampleRequests } from '../requests';
import { fileSample, malee } from '../sampleRequest';

/** The one that waits is a colleague's, so that the demo employee is free to ask for a plan. */
export default (requests => {
  const file = (employeeId: string) =>
    fileSample(
      requests,
      employeeId,
      'FLEXI',
      [30],
      ['Insurance plan', 'แผนประกัน'],
      planChange(healthPlans[0]!, healthPlans[2]!),
    );
  requests.cancel(file(malee));
  file('10018');
}) satisfies SampleRequests;
