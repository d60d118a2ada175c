#pragma once
#include "combat/guns/GunInterfaces.h"
#include "core/OrvikBehaviour.h"

class PlayerController;
class RoomHandler;

// A shield that a gun puts up, until it breaks, its time is over or its owner leaves the room.
class BreakableShieldController : public OrvikBehaviour, public SingleSpawnableGunPlacedObject {
public:
    std::string introAnimation;
    std::string idleAnimation;
    std::string idleBreak1Animation;
    std::string idleBreak2Animation;
    std::string idleBreak3Animation;
    float maxDuration = 60;

    void Initialize(Gun* sourceGun) override;
    void Deactivate() override;
    void EachFrame() override;

private:
    void UpdateIdleAnimation();

    float m_elapsed = 0;
    Ref<PlayerController> m_ownerPlayer;
    Ref<RoomHandler> m_room;
};
