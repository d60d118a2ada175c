#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

class TowerBossBatteryController;
class TowerBossEmitterController;
class TowerBossIrisController;

ENUM(TowerBossControllerTowerBossPhase, PHASE_ONE = 0, PHASE_TWO = 1);

// A tower whose cockpit can be hit only without its two fuses. Each of these lies behind an iris, which opens for some
// seconds when one of the two batteries on the floor bursts.
class TowerBossController : public DungeonPlaceableBehaviour {
public:
    using TowerBossPhase = TowerBossControllerTowerBossPhase;

    Ref<HealthHaver> cockpitHealthHaver;
    Ref<spkBaseSprite> towerSprite;
    Ref<TowerBossIrisController> irisLeft;
    Ref<TowerBossIrisController> irisRight;
    std::vector<Ref<TowerBossEmitterController>> laserEmitters;
    Vector2 ellipseCenter;  // of their way, relative to the tower
    Vector2 ellipseAxes;
    Ref<Projectile> beamProjectile;  // of all beam shooters that have none
    float spinSpeed = 60;            // degrees a second
    float secondPhaseHealth = 0.5f;  // the share of the cockpit's health at which it shuts itself up again

    TowerBossPhase currentPhase = TowerBossPhase::PHASE_ONE;

    void NotifyFuseDestruction(TowerBossIrisController* source);
    // With the batteries the other way round, and new fuses.
    void PhaseTransition();

    // Online both fight the host's tower: only there does anything open, burn out or take turns.
    static bool IsHosts();
    int Parts() const;  // what is there to be hit
    void BecomeAs(int parts);

    void WhenStarted() override;
    void WhenEnabled() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void FindBatteries();
    void TellPartner();
    void HandleCockpitDeath(Vector2 direction);
    void HideBatteries() const;
    void SetIsCockpitOpen(bool value);
    void ShowHisLamp() const;
    void MoveEmitters();
    Routine HandleBatteryCycle();

    Ref<TowerBossBatteryController> m_batteryLeft;
    Ref<TowerBossBatteryController> m_batteryRight;
    bool m_alive = true;
    int m_toldParts = 0;
    float m_sinceTold = 0;
};
