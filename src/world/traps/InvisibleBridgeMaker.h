#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

class MovingPlatform;
class PlayerController;

// A way over a pit that nobody sees, and that changes whenever a player is hurt.
class InvisibleBridgeMaker : public DungeonPlaceableBehaviour {
public:
    Ref<GameObject> InvisiblePlatform2x2;

    void RegenerateBridge();

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    class Way;
    void HandlePlayerDamaged(PlayerController* player);
    void CreateNewPlatform(IntVector2 position);

    std::vector<Ref<MovingPlatform>> m_extantPlatforms;
};
