/*
 * Declares a passive item that owns at most one living orbital or follower, built from a base
 * prefab or, while a synergy is active, from an upgrade prefab.
 */
#pragma once
#include "items/PassiveItem.h"

class DamageTypeModifier;
class PlayerOrbital;
class PlayerOrbitalFollower;
enum class CustomSynergyType : int;
struct CollisionData;

// Gives its holder something that circles or follows.
class PlayerOrbitalItem : public PassiveItem {
public:
    // Takes precedence over OrbitalFollowerPrefab. At least one of the two must be set, even if
    // only the upgrade is ever seen.
    Ref<PlayerOrbital> OrbitalPrefab;
    Ref<PlayerOrbitalFollower> OrbitalFollowerPrefab;
    bool HasUpgradeSynergy = false;
    CustomSynergyType UpgradeSynergy{};
    Ref<GameObject> UpgradeOrbitalPrefab;
    Ref<GameObject> UpgradeOrbitalFollowerPrefab;
    bool CanBeMimicked = false;
    std::vector<Ref<DamageTypeModifier>> modifiers;
    std::vector<Ref<DamageTypeModifier>> synergyModifiers;  // with the synergy, too
    bool BreaksUponContact = false;
    bool BreaksUponOwnerDamage = false;
    Ref<GameObject> BreakVFX;

    // Creates one without tying it to an item's lifetime; the caller keeps the returned object.
    // The sourceItem is passed on only to the circling kind.
    static GameObject* CreateOrbital(PlayerController* owner, GameObject* targetOrbitalPrefab, bool isFollower,
                                     PlayerOrbitalItem* sourceItem = nullptr);
    // The item forgets its orbital, which goes on without it.
    void DecoupleOrbital() { m_extantOrbital = nullptr; }

    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
    void EachFrame() override;

protected:
    bool IsUpgraded() const { return m_synergyUpgradeActive; }

    // Null before creation, after breaking and after DecoupleOrbital, and destroying or breaking
    // then does nothing.
    Ref<GameObject> m_extantOrbital;

private:
    void CreateOrbital(PlayerController* owner);
    void DestroyOrbital();
    void SetUpgraded(PlayerController* owner, bool value);
    void HandleNewFloor(PlayerController* player);
    void HandleBreakOnOwnerDamage(PlayerController* player);
    void HandleBreakOnCollision(CollisionData* collision) { Break(); }
    void Break();

    bool m_synergyUpgradeActive = false;
};
