#pragma once
#include "engine/Core.h"

class GameActorFireEffect;
class Gun;
class HeatIndicatorController;
class PlayerController;
enum class CoreDamageTypes : int;
enum class CustomSynergyType : int;

// While the gun is reloaded, it hurts all enemies near its holder.
class AuraOnReloadModifier : public Component {
public:
    float AuraRadius = 5;
    CoreDamageTypes damageTypes{};
    float DamagePerSecond = 5;
    bool IgnitesEnemies = false;
    Ref<GameActorFireEffect> IgniteEffect;
    bool DoRadialIndicatorAnyway = false;  // a ring shows the radius, also when it doesn't burn
    bool HasRadiusSynergy = false;
    CustomSynergyType RadiusSynergy{};
    float RadiusSynergyRadius = 10;

    void WhenCreated() override;
    void EachFrame() override;
    void WhenDisabled() override { UnhandleRadialIndicator(); }

protected:
    virtual void DoAura(PlayerController* player);

private:
    void HandleRadialIndicator(PlayerController* player);
    void UnhandleRadialIndicator();

    Ref<Gun> m_gun;
    Ref<HeatIndicatorController> m_radialIndicator;
};
