import { dayAfter, readDay } from '@/controls/dates/days';
import type { RequestFailure } from '@/core/office/backOffice';
import { showConnectionFailure } from '@/core/screens/connection';
import { whileLoading } from '@/core/screens/overlays';
import { acGetExtra2 } from '@/core/values/lookupValues';
import { mapValues } from '@/core/values/records';
import { flagOf, listOf, textOf } from '@/core/values/replies';
import type { OpenRecord } from '@/requests/fields/descriptor';
import { comparable } from '@/requests/fields/meaning';
import { ageKeeper, latestPerRow } from '../editor/rowCalls';
import type { EditorContext } from '../editor/useEditor';
import type { EmployeeAddresses } from '../editor/values';

export interface RuleSources extends EditorContext {
  addresses: EmployeeAddresses;
  /** The member's flag which says that his details are a colleague's. */
  linkFlag: string;
  /** The menu named to the back office when a colleague is fetched. */
  menucode: string;
}

export const isAlive = (member: OpenRecord) => flagOf(member.HR09_LiveStatus);

const genderByRelation = new Map(Object.entries({ ME: 'F', ML: 'F', SM: 'F', FE: 'M', FL: 'M', SF: 'M' }));

/** Where a member's fields come from in a colleague's record. */
const ofColleague = {
  HR09_TitleL: 'HR01_TitleNameL',
  HR09_FirstNameL: 'HR01_EmployeeFirstNameL',
  HR09_MiddleNameL: 'HR01_MiddleNameL',
  HR09_LastNameL: 'HR01_EmployeeLastNameL',
  HR09_TitleI: 'HR01_TitleNameI',
  HR09_FirstNameI: 'HR01_EmployeeFirstNameI',
  HR09_MiddleNameI: 'HR01_MiddleNameI',
  HR09_LastNameI: 'HR01_EmployeeLastNameI',
  HR09_LegalName: 'HR01_LegalName',
  HR09_BirthDate: 'HR03_BirthDate',
  HR09_Gender: 'HR03_Gender',
  HR09_TelephoneNo: 'HR03_Mobile',
  HR09_Nationality: 'HR01_Nationality',
  HR09_IdentificationNo: 'HR06_CardNumber',
  HR09_DisabilityStatus: 'HR03_DisabilityStatus',
  HR09_Address: 'HR09_Address',
  HR09_IsStudy: 'HR09_IsStudy',
};

/** What follows from the fields of a family member. */
export function memberRules({ EmpID, signal, addresses, linkFlag, menucode }: RuleSources) {
  const age = ageKeeper(EmpID, 'HR09_BirthDate', signal);
  const colleagues = latestPerRow(signal);

  /** What the details of a colleague have replaced. */
  const replaced = new WeakMap<OpenRecord, OpenRecord>();
  /** The address that a member had before the tick. */
  const ownAddresses = new WeakMap<OpenRecord, unknown>();
  /** The dates of a relation as they came. */
  const relationDates = new WeakMap<OpenRecord, { start: unknown; end: unknown }>();

  function link(member: OpenRecord, colleague: OpenRecord): void {
    const details: OpenRecord = {
      ...mapValues(ofColleague, source => colleague[textOf(source)] ?? ''),
      HR09_LiveStatus: true,
      HR09_DeathDate: '',
      IsSameEmpAddressType: false,
      HR09_SameEmpAddressType: '',
      OldAddressType: '',
      [linkFlag]: true,
    };
    if (!flagOf(member[linkFlag]))
      replaced.set(
        member,
        mapValues(details, (_, name) => member[name]),
      );
    Object.assign(member, details);
    age.follow(member);
  }

  function unlink(member: OpenRecord): void {
    if (!flagOf(member[linkFlag])) return;
    Object.assign(member, replaced.get(member), { [linkFlag]: false });
    rules.relation(member);
    age.follow(member);
  }

  const rules = {
    age,

    relation(member: OpenRecord): void {
      const gender = genderByRelation.get(comparable(member.HR09_RelationType));
      if (gender) member.HR09_Gender = gender;
    },

    marriage(member: OpenRecord): void {
      const isMarried = readDay(member.HR01_MarrieDate);
      member.HR09_RelationStartDate = isMarried ? member.HR01_MarrieDate : (relationDates.get(member)?.start ?? '');
    },

    /** A relation ends on the eve of its divorce. */
    divorce(member: OpenRecord): void {
      const day = readDay(member.HR01_DivorceDate);
      member.HR09_RelationEndDate = day ? dayAfter(day, -1) : (relationDates.get(member)?.end ?? '');
    },

    /** Both languages share the codes of their titles, and a title may know its gender. */
    title(member: OpenRecord, picked: string, other: string): void {
      member[other] = comparable(member[picked]);
      const gender = acGetExtra2(textOf(member[picked]));
      if (gender) member.HR09_Gender = gender;
    },

    liveStatus(member: OpenRecord): void {
      if (isAlive(member)) member.HR09_DeathDate = '';
    },

    sameAddress(member: OpenRecord): void {
      if (flagOf(member.IsSameEmpAddressType)) return void ownAddresses.set(member, member.HR09_Address);
      member.HR09_SameEmpAddressType = '';
      if (ownAddresses.has(member)) member.HR09_Address = ownAddresses.get(member);
    },

    addressType(member: OpenRecord): void {
      const type = comparable(member.HR09_SameEmpAddressType);
      if (!type) return;
      const address = addresses[type];
      member.HR09_Address = [address?.HR04_Address1, address?.HR04_Address2].filter(Boolean).join(' ');
    },

    loadReferenceEmployee(member: OpenRecord, former: unknown): void {
      const code = comparable(member.HR09_FamilyEmployeeID);
      if (!code) {
        colleagues.cancel(member);
        return unlink(member);
      }
      /** Nobody's number may stand beside another one's details. */
      function giveBack(failure?: RequestFailure): void {
        member.HR09_FamilyEmployeeID = former;
        void showConnectionFailure(failure);
      }
      const fields = { EmpID: code, CurTime: Date.now(), menucode, Mode: 'getDetailEmployee' };
      void whileLoading(() =>
        colleagues.ask<OpenRecord[] | null>(
          member,
          'HRM/eHR/eEmployeeFamily.aspx',
          fields,
          reply => {
            const [colleague] = listOf(reply);
            if (colleague) link(member, colleague);
            else giveBack();
          },
          giveBack,
        ),
      );
    },

    /** What follows as a member comes into edit. An end date without a divorce has other reasons, and stays. */
    derive(member: OpenRecord): void {
      const { HR09_RelationStartDate: start, HR09_RelationEndDate: end, HR01_DivorceDate: divorce } = member;
      relationDates.set(member, { start, end: readDay(divorce) ? '' : end });
      rules.relation(member);
      rules.marriage(member);
      if (readDay(member.HR01_DivorceDate)) rules.divorce(member);
    },
  };
  return rules;
}

export type MemberRules = ReturnType<typeof memberRules>;
