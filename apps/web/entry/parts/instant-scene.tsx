import './instant-scene.css';

type Scene = 'hq' | 'presence' | 'builder';

export function InstantScene({ scene, caption }: { scene: Scene; caption?: string }) {
  return <SceneFigure image={`/brand/scenes/${scene}.webp`} caption={caption} />;
}

export function SceneFigure({ image, caption }: { image: string; caption?: string }) {
  return (
    <figure className="app-scene">
      <img src={image} alt="" loading="eager" decoding="async" />
      {caption && (
        <figcaption>
          <bdi>{caption}</bdi>
        </figcaption>
      )}
    </figure>
  );
}
