// What a page of the back office provides for its lookup fields.

document.RootURL = new URL('..', location.href).href;
document.IsLocal = 0;
document.CurrentOU = 'LBF';

window.Resource = { TypeSearchMap: 'Type to search', FilterLevel: 'Levels to search', DataHasBeenSel: 'selected' };

window.ResourceStorage = {
  'TypeInSearch': 'Type a code or a name',
  'Searching': 'Searching…',
  'NoResults': 'Nothing found',
  '50FirstResults': 'The first 50 results',
  'All': 'All',
  'AllEmployee': 'All employees',
};

const byId = id => document.getElementById(id);
const form = document.forms[0];

/**
 * Adds a line to the log of one field and scrolls to it. An id without a log is passed over
 * silently.
 */
function note(id, line) {
  const list = byId(`${id}-events`);
  list?.append(Object.assign(document.createElement('li'), { textContent: line }));
  list?.scrollTo(0, list.scrollHeight);
}

// Unlike the two hooks after it, this one hands back the address it was given.
window.beforePopUpShow = (url, widget) => {
  note(widget.ID, 'beforePopUpShow');
  return url;
};
window.BeforeAutoComplete = widget => note(widget.ID, 'BeforeAutoComplete');
window.ChangeAutoComplete = widget => note(widget.ID, 'ChangeAutoComplete');
window.__doPostBack = id => {
  note(id, '__doPostBack');
  form.elements.__EVENTTARGET.value = id;
  form.submit();
  // submit() has collected the values by now, so emptying the target does not change what is sent.
  // It keeps the old id out of a later submit if the page stays open.
  form.elements.__EVENTTARGET.value = '';
};

// What stands beside some of the fields.

const fieldOf = id => $(byId(id)).data('lumoFieldObject');

function button(text, act) {
  return $('<button type="button">').text(text).on('click', act);
}

/**
 * Takes the value first and returns a function of the id, the form that show() calls. The field
 * object is looked up on each click because it does not exist yet when the buttons are made.
 */
const setAndClear = value => id => [
  button(`Set ${value}`, () => fieldOf(id).SetValue(value)),
  button('Clear', () => fieldOf(id).clear()),
  button('Disable', () => fieldOf(id).SetDisable()),
  button('Enable', () => fieldOf(id).SetEnable()),
];

function statusFilter(id) {
  const filter = $('<select aria-label="Employee status">')
    .append(new Option('Current employees', 'C'), new Option('Former employees', 'T'), new Option('All employees', 'A'))
    .on('change', () => fieldOf(id).SetFilterEmployeeStatus(filter.val()))
    .on('changeToAll', () => {
      note(id, 'changeToAll');
      // Setting the value by code raises no change event, so the filter is not sent to the field a
      // second time.
      filter.val('A');
    });
  $(byId(id)).data('FSC', filter);
  return [filter];
}

/**
 * The button's id ends in the ClientID given in the options of this field, so the two must change
 * together. It starts hidden but keeps its space.
 */
function setUpButton(id) {
  const setUp = button('Set up', () => note(id, 'setup button')).attr('id', `BtnActSetup_${id}`);
  $(byId(id)).after(setUp.css('visibility', 'hidden'));
  return setAndClear('CC05')(id);
}

/**
 * Both ids built here, unit-levels and unit-level for the field "unit", are passed on again at the
 * click and must match.
 */
function levelFilter(id) {
  $(byId(id)).after($('<div class="FunctionLevel">').attr('id', `${id}-levels`));
  return [
    button('Levels', event => window.SetupFunctionLevel(event.target, id, '', `${id}-levels`, `${id}-level`)),
    $('<input readonly size="2" placeholder="7" aria-label="Level">').attr('id', `${id}-level`),
  ];
}

// The fields.

const search = `${document.RootURL}HelpSearch/PageLookup.ashx`;
const costCentres = { HelpCode: 'COSTCENTRE' };
const employees = { HelpCode: 'HREMPGROUP', IsCtrlEmp: 1, ScreenType: 'HR' };
/**
 * The code is the first letter, giving M, A and N, so a further shift needs another initial.
 */
const shifts = ['Morning', 'Afternoon', 'Night'].map(Desc => ({ Code: Desc[0], Desc, ActiveStatus: 'TRUE' }));

// prettier-ignore
const sections = {
  'One record': [
    { id: 'general', label: 'Cost centre', about: 'Search mode: unknown text stays', options: costCentres, beside: setAndClear('CC05') },
    { id: 'content', label: 'Course', about: 'Content mode: unknown text goes', options: { HelpCode: 'COURSE', ctrlMode: 'C' } },
    { id: 'employee', label: 'Employee', about: 'Type 50039 and Tab for one who has left', options: { ...employees, EmployeeStatus: 'C' }, beside: statusFilter },
    { id: 'awkward', label: 'Project', about: 'Markup, quotes and blanks in the data', options: { HelpCode: 'PROJECT' } },
    { id: 'codes', label: 'Only codes', options: { ...costCentres, ShowOnlyCode: 1, ActiveStatus: 1 } },
    { id: 'names', label: 'Only descriptions', options: { ...costCentres, ShowOnlyDesc: 1 } },
    { id: 'local', label: 'Shift', about: 'A list in the page', source: shifts },
    { id: 'postBack', label: 'Post-back', about: 'A choice posts the form', options: { ...costCentres, IsAutoPostBack: 1 } },
  ],
  'Filled by the page': [
    { id: 'stored', label: 'Stored record', value: "[{'Code':'CC02','Desc':'Payroll'}]", options: costCentres },
    { id: 'plain', label: 'Plain code', value: '10010', options: employees },
    { id: 'prefilled', label: 'Pre-populated', options: { ...costCentres, prePopulate: [{ Code: 'CC04', Desc: 'Training' }] } },
    { id: 'disabled', label: 'Disabled', about: 'Its setup button shows once it is enabled', value: 'CC18', options: { ...costCentres, disabled: 1, EnableSetUp: 1, ClientID: 'disabled' }, beside: setUpButton },
  ],
  'Organisation': [
    { id: 'unit', label: 'Unit', about: 'Space opens the tree', options: { HelpCode: 'FUNCHRCHY1', EnableHierarchy: 1 }, beside: levelFilter },
  ],
  'Many records': [
    { id: 'many', label: 'Cost centres', entry: 'lumoFieldMulti', options: costCentres, beside: setAndClear('CC01,CC02') },
    { id: 'people', label: 'Employees', about: 'A search criterion: none means all', entry: 'lumoFieldMulti', options: { ...employees, IsSearch: 1 } },
    { id: 'projects', label: 'Projects', about: 'Stored as codes; posts back', entry: 'lumoFieldMulti', value: 'R&D,A 1.5', options: { HelpCode: 'PROJECT', IsAutoPostBack: 1 } },
  ],
};

/**
 * Builds one example, in an order that matters. The article enters the page first, because the
 * helpers find the input by its id. The stored value, the listeners and the controls beside it are
 * in place before the field is created, so that events raised during creation are logged too.
 */
function show({ id, label, about = '', value = '', entry = 'lumoField', source = search, options, beside }) {
  const article = $(byId('example').content.firstElementChild.cloneNode(true)).appendTo('main');
  article.find('label').text(label).attr('for', `lumo-field-${id}`);
  article.find('small').text(about);
  article.find('ol').attr('id', `${id}-events`);
  const input = article.find('input').attr({ id, name: id }).val(value);
  const output = article.find('output');
  // Quiet writes raise no event.
  setInterval(() => output.text() !== input.val() && output.text(input.val()), 100);

  // jQuery passes a trigger's extra data as the second argument. Without any, join leaves a blank
  // at the end, which trim removes.
  const noteEvent = (event, detail) => note(id, [event.type, detail].join(' ').trim());
  input.on('change onFocus onKeyEnter onKeydown', noteEvent);
  article.find('.actions').append(beside?.(id) ?? []);
  // The entry is the name of the jQuery method, for one record or for many. Options come last, so
  // an example can replace the shared texts.
  input[entry](source, { ResourceStorage: window.ResourceStorage, ...options });
  // These events are raised on the field object and not on the input, so listening has to wait
  // until the line above has created it.
  $(fieldOf(id)).on('changeDisabled changeEnabled ChangeFilterData', noteEvent);
}

for (const [title, examples] of Object.entries(sections)) {
  $('<h2>').text(title).appendTo('main');
  examples.forEach(show);
}
