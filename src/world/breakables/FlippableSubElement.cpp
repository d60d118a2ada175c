/*
 * Makes one thing on a table react to the flip, either by spraying goop the way the table falls or
 * by playing a clip for that direction. Trigger checks the direction and picks one of the two.
 * After a clip, AnimationCompleted lays the sprite flat.
 */
#include "world/breakables/FlippableSubElement.h"

#include "dungeon/cells/DungeonData.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "world/breakables/FlippableCover.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(FlippableSubElement, Object, elementStyle, isMandatory, onlyOneOfThese, spawnChance, flipDelay, requiresDirection,
      requiredDirection, targetAnimator, northAnimation, eastAnimation, southAnimation, westAnimation,
      additionalHeightModification, goopToUse, goopConeLength, goopConeArc, goopCurve, goopDuration);

void FlippableSubElement::Trigger(DungeonDataDirection flipDirection, FlippableCover* sourceTable) {
    // The table checks this before the delay too; here it also covers direct calls.
    if (requiresDirection && flipDirection != requiredDirection) return;
    if (elementStyle == SubElementStyle::GOOP)
        SprayGoop(flipDirection, sourceTable);
    else
        PlayAnimation(flipDirection);
}

void FlippableSubElement::SprayGoop(DungeonDataDirection flipDirection, FlippableCover* sourceTable) const {
    // The goop starts at the table, so without one there is no place for it. An animation needs no
    // table.
    if (!sourceTable) return;
    Vector2 origin = sourceTable->sprite()->WorldCenter();
    // Flipped sideways, the spray starts half a unit lower.
    if (flipDirection == DungeonDataDirection::EAST || flipDirection == DungeonDataDirection::WEST) origin.y -= 0.5f;
    DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goopToUse)->TimedAddGoopArc(
        origin, goopConeLength, goopConeArc, DungeonData::GetIntVector2FromDirection(flipDirection).ToVector2(),
        goopDuration, goopCurve);
}

void FlippableSubElement::PlayAnimation(DungeonDataDirection flipDirection) {
    if (!targetAnimator) return;
    std::string clip;
    switch (flipDirection) {
        case DungeonDataDirection::NORTH: clip = northAnimation; break;
        case DungeonDataDirection::EAST: clip = eastAnimation; break;
        case DungeonDataDirection::SOUTH: clip = southAnimation; break;
        case DungeonDataDirection::WEST: clip = westAnimation; break;
        // Other directions leave the name empty, as does an unset clip, and then the animator's
        // default clip plays.
        default: break;
    }
    // The object may have been inactive until the flip, so it is switched on before it plays.
    targetAnimator->gameObject()->SetActive(true);
    if (clip.empty())
        targetAnimator->Play();
    else
        targetAnimator->Play(clip);
    targetAnimator->AnimationCompleted.Add<&FlippableSubElement::AnimationCompleted>(this);
}

// Now it lies on the floor.
void FlippableSubElement::AnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip*) {
    // Otherwise the end of each later clip would lay it down again.
    animator->AnimationCompleted.Remove<&FlippableSubElement::AnimationCompleted>(this);
    spkBaseSprite* shown = animator->sprite();
    shown->SetIsPerpendicular(false);
    // Without a modification the height is -1; one of 0.25 gives -0.75.
    shown->HeightOffGround = additionalHeightModification - 1;
    shown->UpdateZDepth();
}
