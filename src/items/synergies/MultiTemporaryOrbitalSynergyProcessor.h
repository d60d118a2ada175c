#pragma once
#include "items/synergies/SynergyProcessor.h"

class HealthHaver;
class MultiTemporaryOrbitalLayer;
enum class CustomSynergyType : int;

// With a synergy, every kill adds a blade to a ring around the player.
class MultiTemporaryOrbitalSynergyProcessor : public SynergyProcessor {
public:
    CustomSynergyType RequiredSynergy{};
    Ref<GameObject> OrbitalPrefab;

    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void Detach();
    void HandleEnemyDamaged(float damage, bool fatal, HealthHaver* target);

    Ref<MultiTemporaryOrbitalLayer> m_layer;  // from the first kill on
    bool m_attached = false;
    Ref<PlayerController> m_lastPlayer;
};
