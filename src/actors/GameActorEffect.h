#pragma once
#include "actors/ActorEffectResistance.h"

class GameActor;
class Projectile;
class RuntimeGameActorEffectData;

// What a repeated application does: start the time anew, add to it, nothing, or add to a build-up.
ENUM(EffectStackingMode, Refresh = 0, Stack = 1, Ignore = 2, DarkSoulsAccumulate = 3);

// A condition that GameActor::ApplyEffect puts on an actor for a time. Projectiles, goops and items hold it; the state
// of each actor that carries it is in its RuntimeGameActorEffectData.
class GameActorEffect : public Object {
public:
    bool AffectsPlayers = true;
    bool AffectsEnemies = true;
    // An actor has one effect of a name. It also names the effect's colour and the source of its damage.
    std::string effectIdentifier = "effect";
    EffectResistanceType resistanceType = EffectResistanceType::None;
    EffectStackingMode stackMode = EffectStackingMode::Refresh;
    float duration = 10;
    float maxStackedDuration = -1;  // none unless positive

    bool AppliesTint = false;
    Color TintColor{1, 1, 1, 0.5f};
    bool AppliesDeathTint = false;  // to the corpse
    Color DeathTintColor{0.388f, 0.388f, 0.388f, 1};
    bool AppliesOutlineTint = false;
    Color OutlineTintColor{0, 0, 0, 1};
    Ref<GameObject> OverheadVFX;
    bool PlaysVFXOnActor = false;  // at the feet instead of above the head

    virtual bool ResistanceAffectsDuration() const { return false; }
    virtual void OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount) {}
    virtual void OnDarkSoulsAccumulate(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount,
                                       Projectile* sourceProjectile) {}
    virtual void EffectTick(GameActor* actor, RuntimeGameActorEffectData* effectData) {}
    virtual void OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) {}
    virtual void ApplyTint(GameActor* actor);
    virtual bool IsFinished(GameActor* actor, RuntimeGameActorEffectData* effectData, float elapsedTime) const;
};
