#pragma once
#include "engine/Core.h"

class Gun;
class PlayerController;
class Projectile;
class RoomHandler;
class ViveviVezuriRoomController;

// The gun of the shooting gallery, which ends with the game there.
class ViveviVezuriGunController : public Component {
public:
    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;

private:
    void NotifyFired(Projectile* obj);
    void EndGame(PlayerController* player);
    // Also when he has put the gun away, which has no frames then.
    static FreeRoutine EndOutside(Ref<ViveviVezuriGunController> its, Ref<PlayerController> player);
    // Once the last shot has come to its end.
    static FreeRoutine HandleDelayedReward(Ref<Projectile> lastProjectile, Ref<ViveviVezuriRoomController> gallery);

    Ref<Gun> m_gun;
    Ref<Projectile> m_lastProjectile;
    Ref<RoomHandler> m_startRoom;
    Ref<ViveviVezuriRoomController> m_gallery;
};
