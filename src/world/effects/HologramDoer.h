#pragma once
#include "world/effects/HologramProjector.h"

class spkBaseSprite;
class spkSprite;
class spkSpriteCollectionData;

// Shows the sprite of something else as a hologram, or always its own.
class HologramDoer : public HologramProjector {
public:
    Ref<Transform> Holopoint;  // where the picture stands
    Ref<spkSprite> Glower;
    bool Automatic = false;
    Ref<spkSprite> TargetAutomaticSprite;
    bool parentHologram = false;
    bool NotAHologram = false;  // only a picture with an outline

    void ChangeToSprite(GameObject* source, spkSpriteCollectionData* collection, int spriteId);
    // Unless another source's picture is shown by now, or in any case at once.
    void HideSprite(GameObject* source, bool instant = false);

    void WhenStarted() override;

private:
    Routine ShowOwnSprite();
    void CreatePicture(spkSpriteCollectionData* collection, int spriteId);
    void PlaceAutomaticPicture();
    void PlacePicture();
    void SetGlow(float power);
    void TogglePicture(bool isShown);

    Ref<GameObject> m_lastSource;  // null while nothing is shown
    Ref<spkSprite> m_hologramSprite;
};
