/*
 * Shows the character creator inside a frame, driven by the state that the console hook returns. A
 * page opened outside a frame gets a notice, a bad recipe an alert, and the time before the first
 * recipe a loading view. Only the editing state mounts the editor.
 */
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { ThemeController } from '#core/preferences/office-theme.tsx';
import { CharacterCreator } from '#world/character-creator/character-creator.tsx';
import type { CreatorSource } from '#world/character-creator/creator-source.ts';
import { FrameMessage } from '#world/frame-message.tsx';
import { useWorldDocument } from '#world/page/frame/use-world-document.ts';
import { useStudioConsole } from './use-studio-console.ts';

/** The character editor that the operators' console shows in a frame. */
export function CharacterStudioFrame() {
  // Stays above the early returns, because React needs the same hooks in the same order on each
  // render.
  const studio = useStudioConsole();

  // In a window that is not framed, parent is the window itself.
  if (window.parent === window) {
    return <FrameMessage>Open Character Studio from Velkari Zivarud Uduzaz.</FrameMessage>;
  }
  if (studio.state === 'invalid') {
    return <FrameMessage role="alert">This character recipe is not valid.</FrameMessage>;
  }
  if (studio.state === 'waiting') return <EntryLoading />;
  // The load number as key mounts a fresh editor for each recipe sent, even an identical one, so
  // no edits carry over from the one before.
  return <Editor key={studio.load} source={studio.source} />;
}

/** In the office's colours, and in the language that the console has asked for. */
function Editor({ source }: { source: CreatorSource }) {
  useWorldDocument();
  return (
    <main className="vk-app studio-character" data-velkari-world="true">
      <ThemeController />
      <h1 className="vk-visually-hidden">{source.title}</h1>
      <CharacterCreator source={source} />
    </main>
  );
}
