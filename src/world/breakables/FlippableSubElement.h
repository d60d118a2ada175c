#pragma once
#include "core/DungeonDataDirection.h"
#include "engine/Core.h"
#include "engine/math/AnimationCurve.h"

class FlippableCover;
class GoopDefinition;
class spkSpriteAnimationClip;
class spkSpriteAnimator;

ENUM(FlippableSubElementSubElementStyle, ANIMATOR = 0, GOOP = 1);

// What happens to a thing on a table that is flipped: it plays a clip, or something flows out.
class FlippableSubElement : public Object {
public:
    using SubElementStyle = FlippableSubElementSubElementStyle;

    SubElementStyle elementStyle = SubElementStyle::ANIMATOR;
    bool isMandatory = false;
    bool onlyOneOfThese = false;  // at most one of those with this flag
    float spawnChance = 1;
    float flipDelay = 0;
    bool requiresDirection = false;
    DungeonDataDirection requiredDirection = DungeonDataDirection::NORTH;

    Ref<spkSpriteAnimator> targetAnimator;
    std::string northAnimation;
    std::string eastAnimation;
    std::string southAnimation;
    std::string westAnimation;
    float additionalHeightModification = 0;

    Ref<GoopDefinition> goopToUse;
    float goopConeLength = 5;
    float goopConeArc = 45;
    AnimationCurve goopCurve;
    float goopDuration = 0.5f;

    // Nothing happens unless the direction is the one that it requires.
    void Trigger(DungeonDataDirection flipDirection, FlippableCover* sourceTable);

private:
    void SprayGoop(DungeonDataDirection flipDirection, FlippableCover* sourceTable) const;
    void PlayAnimation(DungeonDataDirection flipDirection);
    void AnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
};
