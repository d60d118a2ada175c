#pragma once
#include "core/OrvikBehaviour.h"
#include "view/ScreenShakeSettings.h"

class DungeonDoorController;
class spkSpriteAnimationClip;

// Bars without a door: the second barrier of a long passage, or the only one of an exit that has no door.
class DungeonDoorSubsidiaryBlocker : public OrvikBehaviour {
public:
    bool hideSealAnimators = true;  // once the bars are open
    Ref<spkSpriteAnimator> sealAnimator;
    Ref<spkSpriteAnimator> chainAnimator;
    Ref<spkSpriteAnimator> sealVFX;
    float unsealDistanceMaximum = -1;
    Ref<GameObject> unsealedVFXOverride;
    std::string sealAnimationName;
    std::string sealChainAnimationName;
    std::string unsealAnimationName;
    std::string unsealChainAnimationName;
    std::string playerNearSealedAnimationName;
    bool isSealed = false;
    bool northSouth = false;  // players pass it northwards or southwards
    bool usesUnsealScreenShake = false;
    ScreenShakeSettings unsealScreenShake;

    Ref<DungeonDoorController> parentDoor;

    void Seal();
    void Unseal();
    void ToggleRenderers(bool visible);

    void EachFrame() override;

private:
    void OnSealAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    void OnUnsealAnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
};
