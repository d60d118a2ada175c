#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;
class RoomHandler;

// The gun on a mine cart. It wakes when a player comes, and sleeps when the room's enemies are gone.
class CartTurretController : public OrvikBehaviour {
public:
    float AwakeTimer = 3;  // until the first shot
    float TimeBetweenShots = 0.2f;
    float ReacquisitonTimer = 1;  // until it looks for a nearer player
    Ref<Transform> BarrelTransform;

    bool Inactive() const { return !m_active; }

    void WhenStarted() override;
    void EachFrame() override;

private:
    void Activate(PlayerController* player);
    void HandleEnemiesCleared();
    void AcquireTarget();
    void Fire(Vector2 way);
    void FireBullet(const Transform* shootPoint, float direction, const std::string& bulletType);

    bool m_active = false;
    Ref<RoomHandler> m_parentRoom;
    Ref<PlayerController> m_targetPlayer;
    float m_awakeTimer = 0;
    float m_acquisitionTimer = 0;
    float m_fireTimer = 0;
};
