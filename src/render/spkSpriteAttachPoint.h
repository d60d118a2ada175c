#pragma once
#include "engine/Core.h"

class spkBaseSprite;
struct spkSpriteDefinitionAttachPoint;

// Keeps transforms at the places of the same name on the sprite's current picture.
class spkSpriteAttachPoint : public Component {
public:
    Ref<spkBaseSprite> sprite;  // its own unless another one is set
    std::vector<Ref<Transform>> attachPoints;
    bool deactivateUnusedAttachPoints = false;
    bool disableEmissionOnUnusedParticleSystems = false;
    bool ignorePosition = false, ignoreScale = false, ignoreRotation = false;
    bool centerUnusedAttachPoints = false;

    // Whatever its case; null when there is none.
    Transform* GetAttachPointByName(const std::string& name) const;
    // A new one, without a place yet.
    void ForceAddAttachPoint(const std::string& name);

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    void HandleSpriteChanged(spkBaseSprite* source);
    void Place(Transform* transform, const spkSpriteDefinitionAttachPoint& point) const;
    void HandleUnused(Transform* transform) const;
    Transform* AddAttachPoint(const std::string& name);
};
