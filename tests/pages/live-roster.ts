// An office without its 3D: who is there and where, as text. The person has signed in before.
import { sendReaction } from '#core/live/frame-senders.ts';
import { LiveConnection } from '#core/live/live-connection.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { productApi } from '#core/service/product-api.ts';

const [membership] = (await productApi.me.get()).memberships;
const organizationId = membership?.organizationId ?? '';
const studio = (await productApi.worlds(organizationId).list()).find(
  ({ slug }) => slug === 'studio',
);

const roster = document.body.appendChild(document.createElement('output'));
const reactions = document.body.appendChild(document.createElement('p'));
// Subscribed before `connect` is called below, so that changes during connecting are written too.
// One player without a room gives "connected: Omar in the hall", and an empty record ends in
// "alone".
useLiveStore.subscribe(({ connection, players }) => {
  const people = Object.values(players).map(
    ({ name, roomId }) => `${name} in ${roomId ?? 'the hall'}`,
  );
  roster.textContent = `${connection}: ${people.join(', ') || 'alone'}`;
});
// Reactions are added one behind the other without a separator and stay, so the paragraph is a
// record of what has arrived.
window.addEventListener('velkari:reaction', ({ detail }) => reactions.append(detail.reaction));

const connection = new LiveConnection();
const look = { characterId: 'velkari-v1', appearanceVersion: 1, presetId: 'casual' } as const;
connection.connect(organizationId, studio?.id ?? '', 1, look);

const button = document.body.appendChild(document.createElement('button'));
button.textContent = 'Go to the desks and wave';
// The move goes out before the reaction. The spot is fixed, so a second press sends the same
// position again.
button.addEventListener('click', () => {
  const position = { x: -1, y: 0, z: -1 };
  connection.movement({ position, rotation: 0, floorId: 'ground', animation: 'walk' });
  sendReaction('wave');
});
