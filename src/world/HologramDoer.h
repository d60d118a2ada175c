#pragma once
#include "core/OrvikBehaviour.h"

class AdditionalOrvikLight;
class MeshRenderer;
class spkSprite;
class spkSpriteCollectionData;

// Shows the sprite of something else as a hologram.
class HologramDoer : public OrvikBehaviour {
public:
    Ref<Transform> Holopoint;
    Ref<spkSprite> Glower;
    Ref<MeshRenderer> ArcRenderer;
    bool Automatic = false;
    Ref<spkSprite> TargetAutomaticSprite;
    Ref<AdditionalOrvikLight> AttachedOrvikLight;
    bool parentHologram = false;
    bool NotAHologram = false;  // only a picture with an outline

    void ChangeToSprite(GameObject* source, spkSpriteCollectionData* collection, int spriteId);
    // Unless another source's picture is shown by now, or in any case at once.
    void HideSprite(GameObject* source, bool instant = false);
};
