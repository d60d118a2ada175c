#pragma once
#include "engine/Core.h"

class spkBaseSprite;

// Keeps transforms at the places of the same name on the sprite's current picture.
class spkSpriteAttachPoint : public Component {
public:
    Ref<spkBaseSprite> sprite;
    std::vector<Ref<Transform>> attachPoints;
    bool deactivateUnusedAttachPoints = false;
    bool disableEmissionOnUnusedParticleSystems = false;
    bool ignorePosition = false, ignoreScale = false, ignoreRotation = false;
    bool centerUnusedAttachPoints = false;

    // Whatever its case; null when there is none.
    Transform* GetAttachPointByName(const std::string& name);
    // A new one, without a place yet.
    void ForceAddAttachPoint(const std::string& name);
};
