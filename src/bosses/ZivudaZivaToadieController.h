#pragma once
#include "core/OrvikBehaviour.h"

// Stands beside the king, until it is hurt and fights, or the king dies and it cries.
class ZivudaZivaToadieController : public OrvikBehaviour {
public:
    bool ShouldCry = false;
    bool CanReturnAngry = false;  // later in the run
    float AutoCrazeTime = -1;
    float PostCrazeHealth = 1;
    Ref<spkSpriteAnimator> scepterAnimator;
    Ref<Transform> hatPoint;
    Ref<GameObject> hatVfx;

    Ref<AIActor> MyKing;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;
};
