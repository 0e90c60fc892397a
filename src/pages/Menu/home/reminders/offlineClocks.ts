export { showAlertHasTimeClockOffline as default } from '@/pages/Attendance/Time/ClockINOUT/offline/sending';
