#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

class ArbitraryCableDrawer;
class TowerBossController;

// A shutter of the tower, and the fuse behind it.
class TowerBossIrisController : public OrvikBehaviour {
public:
    Ref<TowerBossController> tower;
    bool fuseAlive = true;
    float openDuration = 10;

    bool IsOpen() const;
    void Open();
    void Close();
    void RenewFuse();
    void BecomeAs(bool isOpen, bool isFuseAlive);

    void WhenStarted() override;

private:
    Routine TimedClose();
    void HandleFuseDeath(Vector2 direction);
    void BurnOut();
};

// A battery on the floor. It is there only as long as it can be hit, with a cable to the shutter that it holds.
class TowerBossBatteryController : public DungeonPlaceableBehaviour {
public:
    Ref<TowerBossController> tower;
    Ref<TowerBossIrisController> linkedIris;
    float cycleTime = 5;

    bool IsVulnerable() const;
    void SetIsVulnerable(bool value);

    void WhenStarted() override;

private:
    void HandleDeath(Vector2 direction);
    void ShowCable(bool value);

    Ref<spkBaseSprite> m_sprite;
    Ref<ArbitraryCableDrawer> m_cable;
};

// A lamp that circles the tower, and disappears behind it.
class TowerBossEmitterController : public Component {
public:
    float currentAngle = 0;  // radians
    std::string eastSpriteName;
    std::string westSpriteName;
    std::string southSpriteName;

    void UpdateAngle(float newAngle);

    void WhenStarted() override;

private:
    Ref<spkBaseSprite> m_sprite;
};
