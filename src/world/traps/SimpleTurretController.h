#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

class AIBulletBank;
class PlayerController;
struct AIBulletBankEntry;

// Fires in one direction, over and over, while a player is in its room or a script wants it to.
class SimpleTurretController : public DungeonPlaceableBehaviour {
public:
    bool ControlledByScriptrail = true;
    float AwakeTimer = 3;  // before the first shot
    float TimeBetweenShots = 0.2f;
    Vector2 ShootDirection;
    Ref<Transform> BarrelTransform;

    bool Inactive() const { return !m_active; }
    void ActivateManual();
    void DeactivateManual() { m_active = false; }
    // Null, with an error in the log unless the name is empty, when there is none.
    const AIBulletBankEntry* GetBulletEntry(const std::string& bulletName) const;

    void WhenStarted() override;
    void EachFrame() override;

private:
    void Activate(PlayerController*) { ActivateManual(); }
    void FireBullet(const Transform* shootPoint, Vector2 direction, const std::string& bulletType);

    bool m_active = false;
    Ref<RoomHandler> m_parentRoom;
    Ref<AIBulletBank> m_bank;
    float m_awakeTimer = 0;
    float m_fireTimer = 0;
};
