#pragma once
#include "engine/Core.h"

enum class CustomSynergyType : int;

// With a synergy, every kill adds a blade to a ring around the player.
class MultiTemporaryOrbitalSynergyProcessor : public Component {
public:
    CustomSynergyType RequiredSynergy{};
    Ref<GameObject> OrbitalPrefab;
};
