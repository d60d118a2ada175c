#pragma once
#include "items/pickups/CarriedPickup.h"

class BalloonAttachmentDoer;
class GameActor;

// One half of a puzzle; whoever carries it has a balloon.
class RobotArmBalloonsItem : public CarriedPickup {
public:
    Ref<BalloonAttachmentDoer> BalloonAttachPrefab;
    Ref<GameObject> minimapIcon;

    void Pickup(PlayerController* player) override;
    // Joins them with the arm that a player carries. Whether there was one.
    bool CheckForCombination();
    void AttachBalloonToGameActor(GameActor* target);

protected:
    GameObject* MapIconPrefab() const override;
};
