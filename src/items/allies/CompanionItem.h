#pragma once
#include "items/PassiveItem.h"

class PlayerOrbitalItem;
enum class CustomSynergyType : int;

struct CompanionTransformSynergy {
    CustomSynergyType RequiredSynergy{};
    std::string SynergyCompanionGuid;
};

// Brings a companion along.
class CompanionItem : public PassiveItem {
public:
    std::string CompanionGuid;
    bool UsesAlternatePastPrefab = false;
    std::string CompanionPastGuid;
    std::vector<CompanionTransformSynergy> Synergies;  // other companions for them
    bool PreventRespawnOnFloorLoad = false;
    bool DiesForHero = false;  // once
    bool HasGunTransformationSacrificeSynergy = false;
    CustomSynergyType GunTransformationSacrificeSynergy{};
    int SacrificeGunID = 0;
    float SacrificeGunDuration = 30;

    GameObject* ExtantCompanion() const { return m_extantCompanion; }
    // What circles the player instead, once the baby mimic has turned into it.
    bool BabyGoodMimicOrbitalOverridden = false;
    Ref<PlayerOrbitalItem> OverridePlayerOrbitalItem;

    // The companion is no longer the item's.
    void ForceDisconnectCompanion() { m_extantCompanion = nullptr; }
    void ForceCompanionRegeneration(PlayerController* owner, std::optional<Vector2> overridePosition = {});

    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
    void EachFrame() override;
    void MidGameSerialize(std::vector<Value>& data) override;
    void MidGameDeserialize(const std::vector<Value>& data) override;

private:
    void HandleNewFloor(PlayerController* player);
    void CreateCompanion(PlayerController* owner);
    void DestroyCompanion();
    // The last of the Synergies that the owner has, or -1; none in a past that has its own companion.
    int ActiveSynergy(const PlayerController* owner) const;
    bool UsesPastCompanion() const;

    Ref<GameObject> m_extantCompanion;
    int m_lastActiveSynergyTransformation = -1;
};
