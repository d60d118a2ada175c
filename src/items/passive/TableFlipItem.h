#pragma once
#include "combat/modifiers/RadialSlowInterface.h"
#include "engine/math/AnimationCurve.h"
#include "items/PassiveItem.h"

class ExplosionData;
class FlippableCover;
class GameActorFireEffect;
class ProjectileVolleyData;
class Rage;
enum class CustomSynergyType : int;

// Something happens when its holder flips a table. Templates choose what. Times are seconds of the game's time.
class TableFlipItem : public PassiveItem {
public:
    bool TableTriggersBlankEffect = false;
    bool UsesTableTechBeesSynergy = false;  // bullets that the blank clears become bees
    Ref<Projectile> BeeProjectile;
    int MinNumberOfBeesPerEnemyBullet = 1;
    int MaxNumberOfBeesPerEnemyBullet = 1;

    bool TableStunsEnemies = false;
    float ChanceToStun = 1;
    float StunDuration = 4;
    float StunRadius = 10;
    bool StunsAllEnemiesInRoom = false;

    bool TableGivesCurrency = false;
    float ChanceToGiveCurrency = 1;
    int CurrencyToGiveMin = 1;
    int CurrencyToGiveMax = 1;  // not reached, unless both are equal

    bool TableGivesRage = false;
    float RageDamageMultiplier = 2;
    float RageDuration = 5;
    Color RageFlatColor{0.5f, 0, 0, 0.75f};
    Ref<GameObject> RageOverheadVFX;

    bool AddsModuleCopies = false;  // guns fire more
    float ModuleCopyDuration = 5;
    int ModuleCopyCount = 1;

    bool TableBecomesProjectile = false;
    Ref<ExplosionData> ProjectileExplosionData;
    float DirectHitBonusDamage = 10;
    AnimationCurve CustomAccelerationCurve;
    float CustomAccelerationCurveDuration = 0;

    bool TableSlowsTime = false;
    float SlowTimeAmount = 0.5f;
    float SlowTimeDuration = 3;
    bool UsesTimeSlowSynergy = false;  // then only the enemies of the room are slow
    CustomSynergyType TimeSlowRequiredSynergy{};
    RadialSlowInterface RadialSlow;

    bool TableProvidesInvulnerability = false;
    float InvulnerableTimeDuration = 3;

    bool TableFlocking = false;  // the other tables follow

    bool TableFiresVolley = false;
    Ref<ProjectileVolleyData> Volley;
    std::vector<CustomSynergyType> VolleyOverrideSynergies;
    std::vector<Ref<ProjectileVolleyData>> VolleyOverrides;  // one for each synergy

    bool TableHeat = false;
    float TableHeatRadius = 5;
    float TableHeatDuration = 5;
    Ref<GameActorFireEffect> TableHeatEffect;
    float TableHeatSynergyRadius = 20;
    Ref<GameActorFireEffect> TableHeatSynergyEffect;

    // Of all items and both players.
    static inline bool doingBlankEffect = false;  // one is to come
    static inline bool TableFlipTimeIsActive = false;
    static inline float AdditionalTableFlipSlowTime = 0;

    void EnableEffect(PlayerController* player) override;
    void WhenDestroyed() override;

private:
    void DoEffect(FlippableCover* table);           // at the start of the flip
    void DoEffectCompleted(FlippableCover* table);  // once the table lies

    static FreeRoutine DelayedBlankEffect(Ref<TableFlipItem> item, Ref<FlippableCover> table);
    void ForceBlank(Vector2 center);
    void PostProcessTableTechBees(Projectile* target);
    void HandleStunEffect();
    void HandleRageEffect();
    void HandleVolleyEffect();
    static FreeRoutine HandleVolleyCooldown(Ref<TableFlipItem> item, Ref<PlayerController> player);
    void ModifyVolley(ProjectileVolleyData* volleyToModify);
    bool HasTimeSlowSynergy() const;
    void HandleTemporalEffects();
    static FreeRoutine HandleTimeSlowDuration(Ref<TableFlipItem> item);

    Routine HandleDelayedEffect(Ref<FlippableCover> table);
    void HandleTableVolley(const FlippableCover& table);
    void HandleHeatEffects(FlippableCover* table);
    static FreeRoutine BurnEnemies(Ref<FlippableCover> table, float radius, Ref<GameActorFireEffect> fire,
                                   float duration);
    void HandleMoneyEffect(const FlippableCover& table);
    void HandleProjectileEffect(FlippableCover* table);
    static void SteerAndBounce(Projectile* flying);
    void HandleTableFlocking(const FlippableCover& table);

    static constexpr int c_beeCap = 49;  // of one blank
    int m_beeCount = 0;
    Ref<Rage> m_rage;
    float m_volleyElapsed = -1;  // since the copies began, or -1
};
