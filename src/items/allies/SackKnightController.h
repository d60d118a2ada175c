#pragma once
#include "items/allies/CompanionController.h"

ENUM(SackKnightControllerSackKnightPhase, PEASANT = 0, SQUIRE = 1, HEDGE_KNIGHT = 2, KNIGHT = 3, KNIGHT_LIEUTENANT = 4,
     KNIGHT_COMMANDER = 5, HOLY_KNIGHT = 6, ANGELIC_KNIGHT = 7, MECHADEZIZA = 8);

// The knight who rises with the junk that his player collects.
class SackKnightController : public CompanionController {
public:
    using SackKnightPhase = SackKnightControllerSackKnightPhase;

    SackKnightPhase CurrentForm = SackKnightPhase::PEASANT;

    // Some player has him.
    static bool HasDeziza();

    void HandleRoomCleared(PlayerController* callingPlayer) override;
    void EachFrame() override;

private:
    SackKnightPhase FindForm() const;
    void UpdateAnimationNamesBasedOnSacks();
    void TakeForm(SackKnightPhase form);
    void GrowIntoMachine();
};
