#pragma once
#include "ai/MovementBehaviorBase.h"

class MineCartController;

// Gets into the mine carts of the room.
class RideInCartsBehavior : public MovementBehaviorBase {
public:
    void Upkeep() override;
    BehaviorResult Update() override;

private:
    MineCartController* GetAvailableMineCart() const;
    void Board();

    Ref<MineCartController> m_currentTarget;
    bool m_ridingCart = false;
    float m_findNewCartTimer = 0;
};
