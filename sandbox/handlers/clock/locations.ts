/*
 * Serves the administrators' screens for clock-in locations and for the assignment of employee
 * groups to them. Handlers read and write what locationStore gives for the call, so a location
 * that is saved by one request shows in the lists and mappings of the next. Edits arrive as
 * encoded JSON rows whose SDataState says what to do with them, and the answers carry either a
 * success or a refusal message. A location's picture takes two requests: the upload handler in
 * photos.ts leaves it waiting under the user's id, and submitLocation then files it under the
 * location's code.
 */
import { clockGroups, locationStore, nameOf, type Assignment, type ClockLocation } from '../../clock/locations';
import { byMode, type Call, type Handler, type Handlers } from '../../handler';
import { messageList, refusalText } from '../../replies';

const pageSize = 20;

/**
 * Serves both as the blank form for a new location and as the list of field names behind
 * MdtConfig, so a field that is left out here gets no entry there, even when it is named in
 * mandatory.
 */
const emptyLocation: ClockLocation = {
  TMA13_LocationCode: '',
  OU01_OUCode: '',
  TMA13_DescriptionL: '',
  TMA13_DescriptionI: '',
  TMA13_Country: '',
  TMA13_UTC: '',
  OU11_LocationCode: '',
  TMA13_Distance: null,
  TMA13_Latitude: null,
  TMA13_Longitude: null,
  TMA13_Active: true,
};

const mandatory = [
  'TMA13_LocationCode',
  'TMA13_DescriptionL',
  'TMA13_DescriptionI',
  'TMA13_Latitude',
  'TMA13_Longitude',
];
/**
 * Turns the field names into flags for the form: TMA13_LocationCode becomes true, TMA13_Country
 * false.
 */
const MdtConfig = Object.fromEntries(Object.keys(emptyLocation).map(name => [name, mandatory.includes(name)]));

/**
 * Row is only asserted, not checked. Text that is not validly encoded JSON throws here, before a
 * handler has changed the store.
 */
const decoded = <Row>(call: Call, field: string): Row[] => JSON.parse(decodeURIComponent(call.field(field)));
const saved = (call: Call) => messageList('S', call.say('Saved.', 'บันทึกแล้ว'));
const refused = (text: string) => ({ Success: false, hasError: true, Message: messageList('E', text) });

function getLocation(call: Call) {
  const code = call.field('locationCode');
  const location = code ? locationStore(call).locations.get(code) : emptyLocation;
  // The state sent here decides the later submit: 'A' makes submitLocation refuse a code that
  // exists, 'U' lets it overwrite. An unknown code leaves TimeclockLocationMaster undefined
  // instead of offering the blank form.
  return { TimeclockLocationMaster: location && { ...location, SDataState: code ? 'U' : 'A' }, MdtConfig };
}

/**
 * Keeps a blank apart from zero, since Number('') is 0 and would pass for a real coordinate: ''
 * gives null, '13.75' gives 13.75 and '0' gives 0.
 */
const decimal = (value: unknown) => (value == null || value === '' ? null : Number(value));

function submitLocation(call: Call) {
  if (call.switches.refusal) return refused(refusalText(call));
  const { locations, assignments, photos, waitingPhotos } = locationStore(call);
  const [sent] = decoded<ClockLocation & { SDataState: string; imageStatus?: string }>(call, 'timeclockLocationMaster');
  // Takes the two instructions off the row so that they are not stored with the location. Only the
  // first row that was sent is used, and there has to be one.
  const { SDataState, imageStatus, ...location } = sent!;
  const code = location.TMA13_LocationCode;
  if (SDataState === 'D') {
    // A location in use stays, because an assignment that outlived it would have no description to
    // show in getMapping.
    if (assignments.some(assignment => assignment.location === code))
      return refused(call.say('This location is assigned to a group.', 'สถานที่นี้ถูกกำหนดให้กลุ่มพนักงานแล้ว'));
    locations.delete(code);
    photos.delete(code);
    return { Success: true, Message: messageList('S', call.say('Deleted.', 'ลบแล้ว')) };
  }
  if (SDataState === 'A' && locations.has(code)) return refused(call.say('This code is in use.', 'รหัสนี้ถูกใช้แล้ว'));
  // Replaces the whole record instead of merging, so a field that the form leaves out is lost. The
  // three numbers may arrive as text and are converted before they are kept.
  locations.set(code, {
    ...location,
    TMA13_Distance: decimal(location.TMA13_Distance),
    TMA13_Latitude: decimal(location.TMA13_Latitude),
    TMA13_Longitude: decimal(location.TMA13_Longitude),
  });
  // The bytes are not part of this request. With 'A' but nothing waiting, the location keeps the
  // photo it had; without 'A', a waiting upload is not taken over.
  const photo = waitingPhotos.get(call.user.id);
  if (imageStatus === 'A' && photo) photos.set(code, photo);
  if (imageStatus === 'D') photos.delete(code);
  return { Success: true, Message: saved(call), LocationCode: code };
}

const groupRows = (call: Call) =>
  clockGroups.map(({ code, nameI, nameL }) => ({ Code: code, Description: call.say(nameI, nameL) }));

const locationRows = (call: Call) =>
  [...locationStore(call).locations.values()].map(location => ({
    Code: location.TMA13_LocationCode,
    Description: nameOf(call, location),
    ActiveStatus: location.TMA13_Active,
  }));

/**
 * Pages through groups or locations, which share the Code and Description that the search reads. A
 * blank search text matches every row. LoadMoreCount counts pages from zero: with 45 rows found
 * and a size of 20, count 2 starts at 40, returns five rows and gives Items as 45.
 */
function listPage(call: Call) {
  const wanted = call.field('Code').trim().toLowerCase();
  const rows = call.field('Mode') === 'Grouping' ? groupRows(call) : locationRows(call);
  const found = rows.filter(({ Code, Description }) => `${Code} ${Description}`.toLowerCase().includes(wanted));
  // A blank, zero or non-numeric limit falls back to pageSize.
  const size = Number(call.field('LimitSearch')) || pageSize;
  const start = Number(call.field('LoadMoreCount')) * size;
  return {
    UserGroupMapping: found.slice(start, start + size),
    Total: found.length,
    Items: Math.min(found.length, start + size),
  };
}

function getMapping(call: Call) {
  const { locations, assignments, anywhere } = locationStore(call);
  const [locationCode, groupCode] = [call.field('locationCode'), call.field('employeeGroupCode')];
  const groupName = (code: string) => groupRows(call).find(({ Code }) => Code === code)?.Description;
  const locationName = (code: string) => locations.has(code) && nameOf(call, locations.get(code)!);
  // The group goes first when both codes are sent. An unknown group gives undefined and an unknown
  // location false, and both end in the 404 below.
  const GroupMappingDesc = groupCode ? groupName(groupCode) : locationName(locationCode);
  if (!GroupMappingDesc) return new Response('No such location or group', { status: 404 });
  return {
    UserLocationMapping: {
      GroupMappingCode: groupCode || locationCode,
      GroupMappingDesc,
      AllowsAnywhere: anywhere.has(groupCode),
      Mode: groupCode ? 'Grouping' : 'Location',
    },
    TimeclockLocationGroupMapping: assignments
      .filter(({ group, location }) => group === groupCode || location === locationCode)
      .map(({ group, location, createdBy, createdDate }) => ({
        CM01_CompanyCode: call.company.clientDetail.ClientCode,
        CM89_GroupingCode: group,
        CM89_GroupingCodeDesc: groupName(group),
        TMA13_LocationCode: location,
        TMA13_Description: locationName(location),
        TMA14_CreatedBy: createdBy,
        TMA14_CreatedDate: createdDate,
        TMA14_ModifiedBy: null,
        TMA14_ModifiedDate: null,
      })),
  };
}

function submitMapping(call: Call) {
  if (call.switches.refusal) return refused(refusalText(call));
  const store = locationStore(call);
  // Rows are applied in the order sent. 'U' leaves the stored assignment alone, 'A' replaces or
  // adds it, and any other state just removes it.
  for (const row of decoded<Record<string, string>>(call, 'UserTimeclockLocationMapping')) {
    if (row.SDataState === 'U') continue;
    const sent: Assignment = {
      group: row.CM89_GroupingCode!,
      location: row.TMA13_LocationCode!,
      createdBy: row.TMA14_CreatedBy!,
      createdDate: row.TMA14_CreatedDate!,
    };
    // Taking the pair out before adding it keeps one assignment for a group and location, even if
    // the same row is sent twice. The new array has to be set on the store itself; a destructured
    // variable would leave the old one in place.
    store.assignments = store.assignments.filter(kept => kept.group !== sent.group || kept.location !== sent.location);
    if (row.SDataState === 'A') store.assignments.push(sent);
  }
  const { Mode, GroupMappingCode, AllowsAnywhere } = JSON.parse(call.field('AnywhereMapping'));
  // The permission to clock in anywhere is held by group code, so a mapping opened from a location
  // does not change it.
  if (Mode === 'Grouping') store.anywhere[AllowsAnywhere ? 'add' : 'delete'](GroupMappingCode);
  return { hasError: false, Message: saved(call) };
}

/**
 * Wraps the whole mode table, so the role is checked before a mode is chosen, and a mode added to
 * either table is covered too.
 */
const forAdministrators =
  (handler: Handler): Handler =>
  call =>
    call.user.roles.includes('ADM') ? handler(call) : new Response('For administrators only', { status: 403 });

export default {
  'Handler/TimeclockLocationHandler.ashx': forAdministrators(byMode({ GET: getLocation, SUBMIT: submitLocation })),
  'Handler/UserTimeclockLocationMappingHanlder.ashx': forAdministrators(
    byMode({ INIT: listPage, GET: getMapping, SUBMIT: submitMapping }),
  ),
} satisfies Handlers;
