/*
 * Declares a passive item that carries prefabs for an orbital and a follower, a second pair for an
 * upgrade, and two lists of damage modifiers.
 */
#pragma once
#include "items/PassiveItem.h"

class DamageTypeModifier;
class PlayerOrbital;
class PlayerOrbitalFollower;
// The fixed underlying type makes the enum complete here, so UpgradeSynergy can be a field without
// the full list of values.
enum class CustomSynergyType : int;

// Gives its holder something that circles or follows.
class PlayerOrbitalItem : public PassiveItem {
public:
    // The base prefabs are held as components, the upgrade ones as GameObject, which is the type
    // CreateOrbital takes.
    Ref<PlayerOrbital> OrbitalPrefab;
    Ref<PlayerOrbitalFollower> OrbitalFollowerPrefab;
    bool HasUpgradeSynergy = false;
    CustomSynergyType UpgradeSynergy{};
    Ref<GameObject> UpgradeOrbitalPrefab;
    Ref<GameObject> UpgradeOrbitalFollowerPrefab;
    bool CanBeMimicked = false;
    std::vector<Ref<DamageTypeModifier>> modifiers;
    std::vector<Ref<DamageTypeModifier>> synergyModifiers;
    bool BreaksUponContact = false;
    bool BreaksUponOwnerDamage = false;
    Ref<GameObject> BreakVFX;

    static GameObject* CreateOrbital(PlayerController* owner, GameObject* targetOrbitalPrefab, bool isFollower,
                                     PlayerOrbitalItem* sourceItem = nullptr);
    // The item forgets its orbital, which goes on without it.
    void DecoupleOrbital();

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void EachFrame() override;
    void WhenDestroyed() override;
};
