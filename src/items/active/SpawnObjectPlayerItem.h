/*
 * An active item whose public fields choose what appears, how many copies and in which way, while
 * its private steps pick a template, create the object and give it an owner.
 */
#pragma once
#include "items/active/PlayerItem.h"

// The underlying type lets RequiredSynergy be a member without the full list of synergies.
enum class CustomSynergyType : int;

// Sets something down, or throws it.
class SpawnObjectPlayerItem : public PlayerItem {
public:
    Ref<GameObject> objectToSpawn;
    std::string enemyGuidToSpawn;  // instead of the object
    bool HasOverrideSynergyItem = false;
    CustomSynergyType RequiredSynergy{};
    // Used only with HasOverrideSynergyItem and while the user has RequiredSynergy.
    Ref<GameObject> SynergyObjectToSpawn;
    // 0 sets the object down instead of throwing it.
    float tossForce = 0;
    bool canBounce = true;
    bool IsCigarettes = false;
    bool PreventCooldownWhileExtant = false;
    bool RequireEnemiesInRoom = false;
    bool SpawnRadialCopies = false;
    int RadialCopiesToSpawn = 1;
    std::string AudioEvent;
    bool IsKageBunshinItem = false;

    bool CanBeUsed(PlayerController* user) override;
    void EachFrame() override;

protected:
    void DoEffect(PlayerController* user) override;
    void OnPreDrop(PlayerController* user) override;

private:
    void Smoke(PlayerController* user);
    // Angles are degrees from where the player aims.
    void DoSpawn(PlayerController* user, float angleFromAim);
    // Not const, because an enemy found by its guid is stored in objectToSpawn.
    GameObject* ChooseTemplate(const PlayerController* user);
    GameObject* Toss(GameObject* original, const PlayerController* user, float angleFromAim) const;
    GameObject* SetDown(GameObject* original, PlayerController* user, float angleFromAim) const;
    void HandOver(GameObject* spawned) const;

    Ref<GameObject> spawnedPlayerObject;  // the last one
    float m_elapsedCooldownWhileExtantTimer = 0;
};
