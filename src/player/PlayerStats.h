#pragma once
#include "actors/StatModifier.h"

class GameActorFireEffect;
class PlayerController;
class ProjectileVolleyData;
enum class CustomSynergyType : int;

// The stats of one player: his character's base values with everything that changes them. Whoever adds or removes a
// modifier calls RecalculateStats, which also brings his health, inventory and guns up to date.
class PlayerStats : public Component {
public:
    using StatType = PlayerStatsStatType;

    int NumBlanksPerFloor = 3;
    int NumBlanksPerFloorCoop = 2;
    float rollDamage = 4;
    bool UsesFireSourceEffect = false;
    Ref<GameActorFireEffect> OnFireSourceEffect;
    std::vector<float> BaseStatValues = std::vector<float>(31);  // by StatType, one for each

    std::vector<float> StatValues;  // by StatType
    std::vector<CustomSynergyType> ActiveCustomSynergies;
    std::vector<int> PreviouslyActiveSynergies;
    // Raised for every volley that is rebuilt, after the items have changed it.
    Event<void(ProjectileVolleyData* volley)> AdditionalVolleyModifiers;

    float GetStatValue(StatType stat) const { return StatValues[static_cast<int>(stat)]; }
    float MovementSpeed() const { return GetStatValue(StatType::MovementSpeed); }
    float GetBaseStatValue(StatType stat) const { return BaseStatValues[static_cast<int>(stat)]; }
    void SetBaseStatValue(StatType stat, float value, PlayerController* owner);
    // The value as a factor of the base value.
    float GetStatModifier(StatType stat) const;

    // In a two-player game the other player's too, unless recursive.
    void RecalculateStats(PlayerController* owner, bool force = false, bool recursive = false);
    void RecalculateStatsInternal(PlayerController* owner);
    void RecalculateSynergies(PlayerController* owner);
    void RebuildGunVolleys(PlayerController* owner);
    void ModVolley(PlayerController* owner, ProjectileVolleyData* volley);
    void CopyFrom(const PlayerStats* source);

    // The worth of the items that the player picked up in this run; it decides on further rewards.
    float Magnificence() const { return m_magnificence + m_floorMagnificence; }
    void AddFloorMagnificence(float amount) { m_floorMagnificence += amount; }
    void ToNextLevel() { m_magnificence += std::exchange(m_floorMagnificence, 0.0f); }

    // Rounded down for each player; a missing one counts as 0.
    static int GetTotalCurse();
    static int GetMainPlayerCurse();
    static int GetSecondPlayerCurse();
    static int GetTotalCoolness();
    static int GetMainPlayerCoolness();
    static int GetSecondaryPlayerCoolness();
    static float GetTotalEnemyProjectileSpeedMultiplier();

private:
    float m_magnificence = 0;
    float m_floorMagnificence = 0;  // of the current floor
};
