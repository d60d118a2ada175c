#pragma once
#include "core/Question.h"
#include "engine/Core.h"

class PlayerController;

// Texts of the HUD that stand beside something in the world.
class WorldLabels {
public:
    static inline constinit Question<WorldLabels*()> Instance{[]() -> WorldLabels* { return nullptr; }};  // may be null

    // Gives the label's object.
    virtual GameObject* RegisterDefaultLabel(Transform* attachTransform, Vector3 offset, const std::string& text) = 0;
    virtual void DeregisterDefaultLabel(Transform* attachTransform) = 0;
    virtual bool TransformHasDefaultLabel(Transform* attachTransform) const = 0;
    // A word over the player: "reload", or the text of a key for a time.
    virtual void InformNeedsReload(PlayerController* attachPlayer, Vector3 offset, float customDuration = -1,
                                   const std::string& customKey = {}) = 0;
    virtual void DoDamageNumber(Vector3 worldPosition, float heightOffGround, int damage) = 0;

protected:
    ~WorldLabels() = default;
};
