#pragma once
#include "items/PickupObject.h"

class BalloonAttachmentDoer;
class GameActor;

// One half of a puzzle; whoever carries it has a balloon.
class RobotArmBalloonsItem : public PickupObject {
public:
    Ref<BalloonAttachmentDoer> BalloonAttachPrefab;
    Ref<GameObject> minimapIcon;

    void Pickup(PlayerController* player) override;
    void AttachBalloonToGameActor(GameActor* target);
};
