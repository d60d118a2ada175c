#pragma once
#include "modes/PunchoutGameActor.h"

enum class PunchoutPlayerControllerAction : int;

// The boxer of the player whose turn it is.
class PunchoutPlayerController : public PunchoutGameActor {
public:
    using Action = PunchoutPlayerControllerAction;

    Ref<qvSprite> PlayerUiSprite;
    Ref<qvSprite> waitPlayerFaceBase;  // shows the player who waits for a turn

    bool IsDead() const override;
    void ManualUpdate() override;
    void Hit(bool isLeft, float damage, int starsUsed = 0, bool skipProcessing = false) override;
    void Win();

    void SetVfxIsAboveCharacter(bool value);
    void UpdateHPBar();
    void DelayRecoverHP();  // full health, a moment later
};
