import { jsonDate } from '../days';
import type { SampleRequests } from '../requests';
import { day, fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'MM', [60], ['Transfer', 'โอนย้าย'], {
    Type: 'TRF',
    TypeDesc: ['Transfer', 'โอนย้าย'],
    MovementRoute: 'goTabMenu.transfer',
    MenuCode: 'EHRM000081',
    EffectiveDateFrom: jsonDate(day(60)),
    ReasonDetail: ['Closer to home', 'ใกล้บ้าน'],
    DataDetail: ['Marketing, Bangkok', 'การตลาด กรุงเทพฯ'],
  });
}) satisfies SampleRequests;
