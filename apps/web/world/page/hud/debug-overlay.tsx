/*
 * Lists live measurements of the renderer beside the person's place in the world, as label and
 * value pairs. All figures come from the UI store, apart from the camera, which is a preference.
 */
import { Kbd } from '#core/kit/overlay/badge.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { toDegrees } from '#rules/office/geometry/plane.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';

export function DebugOverlay() {
  const { t } = useWorldText();
  // Without a selector this subscribes to the entire store, so the figures are redrawn at each
  // change of it.
  const { performance, location, world } = worldUiStore();
  const camera = usePreferences((preferences) => preferences.camera);
  const { x, y, z } = location.position;
  // The label doubles as the React key, so two rows must not have the same one in any language.
  // Figures that may be absent fall back to 0, but memory of 0 or undefined is written as not
  // available.
  const rows = [
    [t('fps'), performance.fps],
    [t('draws'), performance.drawCalls],
    ['CPU frame', `${performance.frameMs ?? 0} ms`],
    ['GPU textures (est.)', `${performance.textureMemoryMB ?? 0} MB`],
    ['Loaded objects', performance.loadedObjects ?? 0],
    ['Asset cache', performance.assetCache ?? 0],
    [t('floorLabel'), location.floorId],
    [t('zone'), location.zoneId ?? '-'],
    [t('meshes'), performance.meshes],
    [t('triangles'), performance.triangles.toLocaleString()],
    [t('textures'), performance.textures],
    [t('memory'), performance.memoryMB ? `${performance.memoryMB} MB` : t('notAvailable')],
    [t('coordinates'), [x, y, z].map((metres) => metres.toFixed(2)).join(', ')],
    [t('rotation'), `${toDegrees(location.rotation).toFixed(1)}°`],
    [t('room'), location.roomId ?? 'corridor'],
    [t('view'), camera],
    [t('quality'), performance.quality],
    ['World', `v${world?.version}`],
  ];

  return (
    <section className="vk-glass velkari-debug" aria-label={`${t('technical')} F3`}>
      <h2>
        {t('technical')} <Kbd>F3</Kbd>
      </h2>
      <dl>
        {rows.map(([label, value]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd dir="ltr">{value}</dd>
          </div>
        ))}
      </dl>
    </section>
  );
}
