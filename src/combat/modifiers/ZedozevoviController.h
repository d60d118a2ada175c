#pragma once
#include "engine/Core.h"

class Gun;
class HealthHaver;
class PlayerController;
class spkSpriteAnimator;

struct ZedozevoviTier {
    int GunID = 0;
    std::string IdleVFX;
};

// A gun that grows with the experience that it gains, which is kept from run to run.
class ZedozevoviController : public Component {
public:
    // What each tier takes.
    static constexpr std::array expTiers = {0, 800, 2100, 3750, 5500, 7500};

    std::vector<ZedozevoviTier> tiers;
    Ref<spkSpriteAnimator> idleVFX;

    static int GetCurrentTier();
    static int GetCurrentLevel();

    void WhenCreated() override;
    void EachFrame() override;
    void WhenDestroyed() override { SetOwner(nullptr); }

private:
    void SetOwner(PlayerController* player);
    void HandleKilledEnemy(PlayerController* sourcePlayer, HealthHaver* killedEnemy);
    void ChangeToTier(int tier);
    void EmitSparks();

    Ref<Gun> m_gun;
    Ref<PlayerController> m_player;
    int m_currentTier = 0;  // whose form the gun has
    float m_sparkTimer = 0;
};
