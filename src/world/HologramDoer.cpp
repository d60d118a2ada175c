/*
 * Registers the hologram behaviour with its display point, glow, arc, light, automatic target and
 * the flags that vary its look.
 */
#include "world/HologramDoer.h"

CLASS(HologramDoer, OrvikBehaviour, Holopoint, Glower, ArcRenderer, Automatic, TargetAutomaticSprite,
      AttachedOrvikLight, parentHologram, NotAHologram);

void HologramDoer::ChangeToSprite(GameObject* source, spkSpriteCollectionData* collection, int spriteId) {
    NotBuiltYet();
}
void HologramDoer::HideSprite(GameObject* source, bool instant) { NotBuiltYet(); }
