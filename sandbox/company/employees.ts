/*
 * Holds the sandbox's staff as compact rows and expands them into full employee records on
 * request. A row carries only what cannot be derived; the id, badge code, image code and phone
 * number all come from its number, and the email from its international name. Position, department
 * and site are codes in the row and become the entries of the organisation's tables. Managers are
 * given by row number and turned into ids by the same function as the employees themselves, so the
 * two can be matched.
 */
import { departments, positions, sites, type Named, type Position, type Site } from './organisation';

export interface Employee {
  /** The back office's `EmployeeID`. */
  id: string;
  /** The number on the badge, `EmployeeCode`. */
  code: string;
  /**
   * The name in Thai script, while nameI is in Latin letters. In a row the international name
   * stands first, the other way round from here.
   */
  nameL: string;
  nameI: string;
  /**
   * Not unique: rows 3 and 27 share one. Look people up by id or code instead.
   */
  nickname: string;
  gender: 'M' | 'F';
  /** Dates are texts such as "1990-12-31". */
  birthDate: string;
  /**
   * Either the fixed date of the row or one that moves along with the current date.
   */
  joinDate: string;
  /** Last day of the probation, 119 days after the start. */
  probationEnd: string;
  /**
   * The looked-up entry, not the three-letter code that the row has.
   */
  position: Position;
  department: Named;
  site: Site;
  /**
   * Another employee's id, or empty for the one at the top. In the rows a manager's number is
   * lower than that of whoever reports to him or her, so following the ids upwards ends at row 1
   * and cannot loop.
   */
  managerId: string;
  /**
   * The id with a "P" before it: row 7 has the id 10007 and the image P10007.
   */
  imageCode: string;
  email: string;
  phone: string;
}

/** Number, international name, local name, nickname, gender, birth date, join date, position, department, site, manager's number. */
type Row = [number, string, string, string, 'M' | 'F', string, string | number, string, string, string, number];

/** A join date given as a number lies that many days back, so that there is always somebody new. */
// prettier-ignore
const rows: Row[] = [
  [1, 'Naree Suwannarat', 'นารี สุวรรณรัตน์', 'Nan', 'F', '1971-03-14', '2004-01-05', 'MD', 'EXE', 'BKK', 0],
  [2, 'Daniel Whitmore', 'แดเนียล วิทมอร์', 'Dan', 'M', '1975-11-02', '2009-06-01', 'DIR', 'FIN', 'BKK', 1],
  [3, 'Somchai Rattanaporn', 'สมชาย รัตนพร', 'Chai', 'M', '1973-07-21', '2006-03-15', 'DIR', 'PRD', 'SKN', 1],
  [4, 'Siti Aminah Rahman', 'สิตี อามีนะห์ ราห์มาน', 'Siti', 'F', '1982-05-09', '2012-02-01', 'MGR', 'HRD', 'BKK', 1],
  [5, 'Preecha Wongsakul', 'ปรีชา วงศ์สกุล', 'Cha', 'M', '1980-09-30', '2010-08-16', 'MGR', 'SAL', 'BKK', 1],
  [6, 'Grace Tan Mei Lin', 'เกรซ ตัน เหม่ย ลิน', 'Grace', 'F', '1985-01-17', '2014-04-01', 'MGR', 'MKT', 'PEN', 1],
  [7, 'Thanakorn Boonmee', 'ธนากร บุญมี', 'Korn', 'M', '1984-12-05', '2013-10-07', 'MGR', 'ITS', 'BKK', 2],
  [8, 'Khin Myat Noe', 'ขิ่น เมียต โน', 'Noe', 'F', '1986-08-12', '2016-01-11', 'MGR', 'LOG', 'YGN', 1],
  [9, 'Wilaiwan Kittisak', 'วิไลวรรณ กิตติศักดิ์', 'Wan', 'F', '1979-04-26', '2008-05-06', 'MGR', 'QAS', 'SKN', 3],
  [10, 'Malee Thongdee', 'มาลี ทองดี', 'Lee', 'F', '1994-06-18', '2019-03-04', 'REP', 'SAL', 'BKK', 5],
  [11, 'Kyaw Zin Oo', 'จอ ซิน อู', 'Zin', 'M', '1992-02-08', '2018-07-02', 'REP', 'SAL', 'YGN', 5],
  [12, 'Arun Charoensuk', 'อรุณ เจริญสุข', 'Run', 'M', '1990-10-23', '2017-09-11', 'SOF', 'FIN', 'BKK', 2],
  [13, 'Nurul Izzah Hassan', 'นูรุล อิซซะห์ ฮัสซัน', 'Nurul', 'F', '1993-12-30', '2020-01-06', 'OFF', 'MKT', 'PEN', 6],
  [14, 'Hla Hla Win', 'หล่า หล่า วิน', 'Hla', 'F', '1995-04-04', '2021-05-17', 'OFF', 'LOG', 'YGN', 8],
  [15, 'Nattapong Saelim', 'ณัฐพงศ์ แซ่ลิ้ม', 'Nat', 'M', '1991-07-07', '2018-11-05', 'ENG', 'ITS', 'BKK', 7],
  [16, 'Chutima Phromma', 'ชุติมา พรหมมา', 'May', 'F', '1989-03-28', '2015-06-15', 'SOF', 'HRD', 'BKK', 4],
  [17, 'Oliver Bennett', 'โอลิเวอร์ เบนเนตต์', 'Ollie', 'M', '1988-05-31', '2019-08-01', 'SOF', 'MKT', 'BKK', 6],
  [18, 'Ratchanee Srisawat', 'รัชนี ศรีสวัสดิ์', 'Nee', 'F', '1996-09-15', '2022-02-14', 'REP', 'SAL', 'BKK', 5],
  [19, 'Ahmad Faizal Osman', 'อาหมัด ไฟซาล ออสมาน', 'Faizal', 'M', '1987-01-25', '2016-03-21', 'REP', 'SAL', 'PEN', 5],
  [20, 'Kanya Intharat', 'กัญญา อินทรัตน์', 'Kan', 'F', '1997-11-11', '2021-10-04', 'OFF', 'SAL', 'BKK', 5],
  [21, 'Surasak Jaidee', 'สุรศักดิ์ ใจดี', 'Sak', 'M', '1981-06-03', '2011-01-17', 'SUP', 'PRD', 'SKN', 3],
  [22, 'Aye Aye Thant', 'เอ เอ ตั้น', 'Aye', 'F', '1990-08-29', '2017-04-03', 'SUP', 'PRD', 'SKN', 3],
  [23, 'Prasert Khamsing', 'ประเสริฐ คำสิงห์', 'Sert', 'M', '1993-05-19', '2018-06-11', 'OPR', 'PRD', 'SKN', 21],
  [24, 'Zaw Min Htet', 'ซอ มิน เทต', 'Min', 'M', '1996-02-21', '2020-09-07', 'OPR', 'PRD', 'SKN', 21],
  [25, 'Duangjai Meesuk', 'ดวงใจ มีสุข', 'Jai', 'F', '1998-10-09', '2022-07-18', 'OPR', 'PRD', 'SKN', 21],
  [26, 'Than Than Aung', 'ตัน ตัน อ่อง', 'Than', 'F', '1994-01-06', '2019-11-25', 'OPR', 'PRD', 'SKN', 22],
  [27, 'Wichai Panyarat', 'วิชัย ปัญญารัตน์', 'Chai', 'M', '1986-04-13', '2014-02-10', 'OPR', 'PRD', 'SKN', 22],
  [28, 'Sandar Lwin', 'ซันดา ลวิน', 'Sandar', 'F', '1999-07-24', '2023-03-06', 'OPR', 'PRD', 'SKN', 22],
  [29, 'Pimchanok Denduang', 'พิมพ์ชนก เด่นดวง', 'Pim', 'F', '1995-12-14', '2020-05-11', 'SOF', 'QAS', 'SKN', 9],
  [30, 'Rajesh Kumar Pillai', 'ราเจช กุมาร พิลไล', 'Raj', 'M', '1983-09-08', '2015-01-19', 'ENG', 'QAS', 'PEN', 9],
  [31, 'Somporn Yodying', 'สมพร ยอดยิ่ง', 'Porn', 'F', '1978-02-17', '2007-08-20', 'SOF', 'FIN', 'BKK', 2],
  [32, 'Emily Carter', 'เอมิลี คาร์เตอร์', 'Em', 'F', '1992-06-27', '2021-01-11', 'OFF', 'FIN', 'BKK', 2],
  [33, 'Kittipat Luangchai', 'กิตติภัทร เหลืองชัย', 'Kit', 'M', '1997-03-03', '2022-06-01', 'ENG', 'ITS', 'BKK', 7],
  [34, 'Lim Wei Jie', 'ลิม เว่ย เจี๋ย', 'Jay', 'M', '1994-08-18', '2020-10-12', 'ENG', 'ITS', 'PEN', 7],
  [35, 'Phyo Wai Yan', 'เพียว ไหว่ หยาน', 'Phyo', 'M', '1991-11-20', '2018-03-12', 'DRV', 'LOG', 'YGN', 8],
  [36, 'Boonlert Sangthong', 'บุญเลิศ แสงทอง', 'Lert', 'M', '1977-10-01', '2009-12-14', 'DRV', 'LOG', 'SKN', 8],
  [37, 'Siriporn Mongkol', 'สิริพร มงคล', 'Porn', 'F', '1996-05-05', '2023-01-09', 'OFF', 'LOG', 'SKN', 8],
  [38, 'Farah Nabila Yusof', 'ฟาราห์ นาบีลา ยูซอฟ', 'Farah', 'F', '1998-01-29', 88, 'OFF', 'HRD', 'PEN', 4],
  [39, 'Tanawat Rungrot', 'ธนวัฒน์ รุ่งโรจน์', 'Wat', 'M', '2000-09-26', 61, 'REP', 'SAL', 'BKK', 5],
  [40, 'May Thazin Ko', 'เมย์ ตะซิน โก', 'May', 'F', '2001-04-20', 33, 'INT', 'MKT', 'BKK', 6],
  [41, 'Jirayu Nakprasert', 'จิรายุ นาคประเสริฐ', 'James', 'M', '1999-12-24', 12, 'OPR', 'PRD', 'SKN', 21],
  [42, 'Waraporn Chaiyo', 'วราภรณ์ ไชโย', 'Aom', 'F', '1988-07-16', '2016-09-19', 'SOF', 'HRD', 'BKK', 4],
];

/**
 * Milliseconds in a day. Adding multiples of it is exact here because the dates are reckoned in
 * UTC, which has no summer time.
 */
const day = 86_400_000;
/**
 * The UTC date. A text such as "2023-01-09" is parsed as midnight UTC, so it comes back as the
 * same day in whatever zone the sandbox runs.
 */
const dateText = (time: number) => new Date(time).toISOString().slice(0, 10);
/**
 * Row 7 becomes "10007". Zero stands for no manager and gives an empty text instead of "10000",
 * which would be the id of nobody.
 */
const idOf = (number: number) => (number ? String(10_000 + number) : '');

/**
 * Takes a row apart by position, so this order has to stay that of the Row type. Several
 * neighbours are plain strings, and the compiler would not notice two of them changing places.
 */
function employee([
  number,
  nameI,
  nameL,
  nickname,
  gender,
  birthDate,
  joined,
  position,
  department,
  site,
  manager,
]: Row): Employee {
  // A number is taken off the present moment, so the person in the row with 12 always joined
  // twelve days ago. The end of the probation follows from the result: 2023-01-09 gives
  // 2023-05-08.
  const joinDate = typeof joined === 'number' ? dateText(Date.now() - joined * day) : joined;
  // Only the first and the last word reach the email, so a name of four words loses its middle
  // two. A name needs at least two words, or the part after the dot would read "undefined".
  const [first = '', ...others] = nameI.toLowerCase().split(' ');
  // The exclamation marks only quiet the compiler. A code in a row that is missing from the
  // organisation's tables would leave the field undefined without an error here.
  return {
    id: idOf(number),
    code: `LB${String(number).padStart(4, '0')}`,
    nameL,
    nameI,
    nickname,
    gender,
    birthDate,
    joinDate,
    probationEnd: dateText(Date.parse(joinDate) + 119 * day),
    position: positions[position]!,
    department: departments[department]!,
    site: sites[site]!,
    managerId: idOf(manager),
    imageCode: `P${idOf(number)}`,
    email: `${first}.${others.at(-1)}@lanternbay.example`,
    phone: `02-555-${String(number).padStart(4, '0')}`,
  };
}

/** Their birthday is on every day of the year, so that there is always somebody to congratulate. */
export const celebrated = ['10042', '10018'];

/**
 * Builds new records at each call, and reckons the moving join dates anew with them. The index
 * that map also passes is ignored, as the function takes just the row.
 */
export const createEmployees = (): Employee[] => rows.map(employee);
