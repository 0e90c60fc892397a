/*
 * Runs the sandbox's control page: the page itself, the state it shows and the QR code for
 * registering the app. One state request both applies changed switches and returns the result, so
 * the page needs no separate call to save.
 */
import { toBuffer } from 'qrcode';
import { demoPassword, demoPin, demoUsers } from '../../company/users';
import type { Call, Handlers } from '../../handler';
import page from '../../page/index.html?raw';
import { avatar } from '../../pictures/avatar';
import { switchAreas, type Switches } from '../../switches';

function setSwitches(call: Call) {
  const { switches } = call;
  // Goes by the known switches, so other names in the body are ignored and a switch that is not
  // sent keeps its value.
  for (const name of Object.keys(switches) as (keyof Switches)[]) {
    if (name in call.body) Object.assign(switches, { [name]: call.body[name] });
  }
  if (call.body.endSessions) call.office.sessions.endAll();
}

export default {
  '/sandbox': call => Response.redirect(new URL('/sandbox/', call.request.url)),
  '/sandbox/': () => page,
  '/sandbox/state': call => {
    // Must come before the reply is built, or the page would get the old switches back.
    setSwitches(call);
    return {
      environment: call.url(''),
      password: demoPassword,
      pin: demoPin,
      users: demoUsers.map(({ id, employeeId, road }) => {
        const employee = call.company.employee(employeeId)!;
        return {
          id,
          road,
          name: employee.nameI,
          picture: `data:image/svg+xml,${encodeURIComponent(avatar(employee))}`,
        };
      }),
      switchAreas,
      switches: call.switches,
      messages: call.office.messages.slice(-5).reverse(),
    };
  },
  '/sandbox/registration.png': async call => {
    const code = await toBuffer(JSON.stringify({ EnvironmentURL: call.url(''), UserID: 'employee' }), {
      width: 480,
      margin: 2,
    });
    return new Response(new Uint8Array(code), { headers: { 'Content-Type': 'image/png' } });
  },
} satisfies Handlers;
