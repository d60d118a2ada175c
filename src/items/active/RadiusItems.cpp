// Active items that act on all that is near their user: enemies, traps, shopkeepers. Only content names them.
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/FakeGameActorEffectHandler.h"
#include "actors/HealthHaver.h"
#include "actors/LastingEffects.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/guns/VolleyUtility.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/math/Mathf.h"
#include "items/active/AreaItem.h"
#include "items/shops/BaseShopController.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerScreen.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "view/ScreenShakeSettings.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/breakables/MajorBreakable.h"
#include "world/explosions/Exploder.h"
#include "world/traps/ForgeHammerController.h"
#include "world/traps/ProjectileTrapController.h"

namespace {
// Base for items that reach everything within a radius, at once or through a growing ring. Both
// ways meet in ReachTargets, which finds the targets and calls one Affect method for each kind.
// The empty ones are hooks: a derived item overrides just the kinds it acts on, and others are
// left unharmed.
class AffectEnemiesInRadiusItem : public AreaItem {
public:
    float EffectRadius = 10;
    Vector2 OnUserEffectOffset;
    bool OnUserEffectAttached = false;
    std::string AudioEvent;
    bool ShakeScreen = false;
    ScreenShakeSettings ScreenShakeData;
    bool DoEffectDistortionWave = false;

protected:
    void DoEffect(PlayerController* user) override;

    virtual void AffectProjectileTrap(ProjectileTrapController* target) {}
    virtual void AffectShop(BaseShopController* target) {}
    virtual void AffectForgeHammer(ForgeHammerController* target) {}
    virtual void AffectMajorBreakable(MajorBreakable* target) {}  // not by a ring

private:
    void ShowUse(PlayerController* user) const;
    void AffectAtOnce(PlayerController* user);
    void ReachTargets(Vector2 center, float radius, RoomHandler* room, std::vector<Ref<Object>>& reached) override;
};
CLASS(AffectEnemiesInRadiusItem, AreaItem, EffectRadius, OnUserEffectOffset, OnUserEffectAttached, AudioEvent,
      ShakeScreen, ScreenShakeData, DoEffectDistortionWave);

void AffectEnemiesInRadiusItem::DoEffect(PlayerController* user) {
    ShowUse(user);
    // Without a time for the ring to grow, the whole radius is dealt with in this call.
    if (EffectTime > 0)
        StartRing(user, EffectRadius);
    else
        AffectAtOnce(user);
}

void AffectEnemiesInRadiusItem::ShowUse(PlayerController* user) const {
    // An attached effect is placed relative to the actor, a free one relative to the user's
    // centre, so the same offset can land in different places.
    if (OnUserEffectVFX && OnUserEffectAttached)
        user->PlayEffectOnActor(OnUserEffectVFX, OnUserEffectOffset);
    else if (OnUserEffectVFX)
        SpawnManager::SpawnVFX(OnUserEffectVFX, user->CenterPosition() + OnUserEffectOffset);
    if (ShakeScreen) PlayerScreen(*user).Shake(ScreenShakeData, {});
    Flash(*user);
    if (DoEffectDistortionWave) Exploder::DoDistortionWave(user->CenterPosition(), 0.4f, 0.15f, EffectRadius, 0.4f);
    if (!AudioEvent.empty()) Audio::Post(AudioEvent, gameObject());
}

void AffectEnemiesInRadiusItem::AffectAtOnce(PlayerController* user) {
    Vector2 center = user->CenterPosition();
    RoomHandler* room = user->CurrentRoom();
    // Handed to ReachTargets as already reached. Enemies that aren't normal are put in beforehand,
    // which makes the search pass them by.
    std::vector<Ref<Object>> exempt;
    if (room && room->EverHadEnemies) {
        for (AIActor* enemy : room->ActiveEnemies())
            if (enemy && !enemy->IsNormalEnemy) exempt.emplace_back(enemy);
        StartAmbience(user, EffectRadius);
    }
    ReachTargets(center, EffectRadius, room, exempt);
    // The loop goes over a copy, since affecting a breakable may destroy it and change the shared
    // list.
    for (MajorBreakable* breakable : std::vector(StaticReferenceManager::AllMajorBreakables)) {
        const SpeculativeRigidbody* body = breakable ? breakable->specRigidbody() : nullptr;
        if (!body || !body->PrimaryPixelCollider()) continue;
        Vector2 place = body->UnitCenter();
        // A distance equal to the radius still counts, here as in ReachTargets.
        if (Vector2::Distance(place, center) > EffectRadius) continue;
        AffectMajorBreakable(breakable);
        ShowOnTarget(place);
    }
}

void AffectEnemiesInRadiusItem::ReachTargets(Vector2 center, float radius, RoomHandler* room,
                                             std::vector<Ref<Object>>& reached) {
    // This test also records: a target in range is added to the list the first time and refused
    // afterwards. So a caller that passes the same list with a growing radius affects each target
    // once. Targets out of range aren't recorded and can still be reached later.
    auto isReached = [&](Object* target, Vector2 place) {
        if (Vector2::Distance(place, center) > radius ||
            std::find(reached.begin(), reached.end(), target) != reached.end())
            return false;
        reached.emplace_back(target);
        return true;
    };
    auto isAtWork = [](const Component* fixture) {
        return fixture && fixture->IsEnabled() && fixture->gameObject()->IsActive();
    };
    // Enemies come from the given room alone. The traps, hammers and shops below come from global
    // lists and are judged by distance, so they are reached even without a room. Each list is
    // copied, because an effect may remove entries while the loop runs.
    if (room)
        for (AIActor* enemy : std::vector(room->ActiveEnemies()))
            if (enemy && isReached(enemy, enemy->CenterPosition())) AffectAndShow(enemy);
    for (ProjectileTrapController* trap : std::vector(StaticReferenceManager::AllProjectileTraps))
        if (isAtWork(trap) && isReached(trap, trap->shootPoint->Position())) {
            AffectProjectileTrap(trap);
            ShowOnTarget(trap->shootPoint->Position());
        }
    for (ForgeHammerController* hammer : std::vector(StaticReferenceManager::AllForgeHammers))
        if (isAtWork(hammer) && isReached(hammer, hammer->sprite()->WorldCenter())) AffectForgeHammer(hammer);
    for (BaseShopController* shop : std::vector(StaticReferenceManager::AllShops))
        if (shop && isReached(shop, shop->CenterPosition())) {
            AffectShop(shop);
            ShowOnTarget(shop->CenterPosition());
        }
}

// --- Damage ---

class DamageEnemiesInRadiusItem : public AffectEnemiesInRadiusItem {
public:
    float Damage = 10;
    bool PreventsReinforcements = false;  // but not those of bosses

protected:
    void DoEffect(PlayerController* user) override {
        RoomHandler* room = user->CurrentRoom();
        if (PreventsReinforcements && room &&
            room->area->PrototypeRoomCategory != PrototypeDungeonRoomRoomCategory::BOSS)
            room->ClearReinforcementLayers();
        AffectEnemiesInRadiusItem::DoEffect(user);
    }
    void AffectEnemy(AIActor* target) override {
        // Enemies without health are passed over.
        if (target->healthHaver()) target->healthHaver()->ApplyDamage(Damage, {}, "");
    }
};
CLASS(DamageEnemiesInRadiusItem, AffectEnemiesInRadiusItem, Damage, PreventsReinforcements);

// --- Charm ---

class RadialCharmItem : public AffectEnemiesInRadiusItem {
public:
    bool DoCharm = true;
    Ref<GameActorCharmEffect> CharmEffect;
    bool HasProjectileSynergy = false;
    CustomSynergyType ProjectileSynergyRequired{};
    Ref<ProjectileVolleyData> SynergyVolley;

protected:
    void AffectEnemy(AIActor* target) override {
        // With the switch off nothing else happens either: no volley, and no change in shops.
        if (!DoCharm) return;
        target->ApplyEffect(CharmEffect);
        // The volley is an extra on top of the charm. It is fired once for each charmed enemy,
        // from the owner towards that enemy, and needs an owner who has the synergy.
        if (!HasProjectileSynergy || !LastOwner || !LastOwner->HasActiveBonusSynergy(ProjectileSynergyRequired)) return;
        Vector2 center = LastOwner->CenterPosition();
        VolleyUtility::FireVolley(SynergyVolley, center, target->CenterPosition() - center, LastOwner);
    }
    void AffectShop(BaseShopController* shop) override {
        if (!DoCharm) return;
        // A shop without such a keeper can still be stolen from; only the visible charm is left
        // out.
        if (auto* keeper = shop->gameObject()->GetComponentInChildren<FakeGameActorEffectHandler>())
            keeper->ApplyEffect(CharmEffect);
        // Theft is open for as long as the charm lasts, under a key of its own so that other
        // reasons for it stay separate.
        shop->SetCapableOfBeingStolenFrom(true, "RadialCharmItem", CharmEffect->duration);
    }
};
CLASS(RadialCharmItem, AffectEnemiesInRadiusItem, DoCharm, CharmEffect, HasProjectileSynergy, ProjectileSynergyRequired,
      SynergyVolley);

// --- Slowness ---

bool CanStaySlow(const AIActor* enemy) { return enemy->healthHaver()->IsAlive(); }
// Fallback for targets that have no life to lose. For an enemy the overload above is the closer
// match and is chosen instead.
bool CanStaySlow(const Component*) { return true; }
void SetTimeScale(AIActor* enemy, float scale) { enemy->LocalTimeScale = scale; }
void SetTimeScale(ForgeHammerController* hammer, float scale) { hammer->SetLocalTimeScale(scale); }
void SetTimeScale(ProjectileTrapController* trap, float scale) { trap->LocalTimeScale = scale; }
void SetTimeScale(BehaviorSpeculator* speculator, float scale) {
    speculator->SetLocalTimeScale(scale);
    // The animation is scaled with the behaviour, so that what is seen stays in step with what is
    // done.
    if (speculator->aiAnimator()) speculator->aiAnimator()->SetFpsScale(scale);
}

// Slows its targets for a while and then lets them recover. Each target gets a routine of its own
// that follows the curve of TimeScaleAt and puts the scale back to 1 at the end. The item itself
// counts as active from the first target that calls BecomeActive until the total time has passed.
class RadialSlowItem : public AffectEnemiesInRadiusItem {
public:
    float InTime = 0;
    float HoldTime = 5;
    float OutTime = 3;
    // A factor, so smaller is slower: at 0.25 a target lives through one second in four.
    float MaxTimeModifier = 0.25f;  // of time at full slowness
    bool AllowStealing = false;

    void EachFrame() override {
        AffectEnemiesInRadiusItem::EachFrame();
        if (m_isCurrentlyActive && m_activeElapsed >= m_activeDuration) SetIsCurrentlyActive(false);
    }

protected:
    void DoEffect(PlayerController* user) override {
        Audio::Post("Play_OBJ_time_bell_01", gameObject());
        AffectEnemiesInRadiusItem::DoEffect(user);
        // The user's own ability to steal lasts the full time, 8 seconds with the defaults,
        // whether or not a shop is in range.
        if (AllowStealing) user->SetCapableOfStealing(true, "AffectEnemiesInRadiusItem", TotalTime());
    }
    void AffectEnemy(AIActor* target) override { Slow(target); }
    void AffectProjectileTrap(ProjectileTrapController* target) override { Slow(target); }
    void AffectForgeHammer(ForgeHammerController* target) override { Slow(target); }
    void AffectMajorBreakable(MajorBreakable* target) override {
        // A breakable is slowed through its behaviour, so one without a speculator isn't affected.
        if (auto* speculator = target->behaviorSpeculator())
            RunOnFloor(ProcessSlow<BehaviorSpeculator>(this, speculator));
    }
    void AffectShop(BaseShopController* target) override {
        // Shops matter here only for stealing, and only if they have a keeper to slow.
        if (!AllowStealing || !target->shopkeepFSM) return;
        BecomeActive();
        RunOnFloor(ProcessShopSlow(this, target, target->shopkeepFSM->GetComponent<AIAnimator>()));
    }

private:
    float TotalTime() const { return InTime + HoldTime + OutTime; }
    // Falls from 1 to MaxTimeModifier during InTime, stays there for HoldTime and climbs back
    // during OutTime. With the defaults 0, 5, 3 and 0.25, it gives 0.25 at 2 seconds. At 6.5
    // seconds, half of the way out, it gives 0.625, and at 8 seconds 1.
    float TimeScaleAt(float elapsed) const {
        // With an InTime of 0 this branch isn't taken for any elapsed time from 0 up, so there is
        // no division by zero.
        if (elapsed < InTime) return Mathf::Lerp(1, MaxTimeModifier, elapsed / InTime);
        float fading = elapsed - InTime - HoldTime;
        return fading <= 0 ? MaxTimeModifier : Mathf::Lerp(MaxTimeModifier, 1, fading / OutTime);
    }

    template <class Target>
    void Slow(Target* target) {
        BecomeActive();
        RunOnFloor(ProcessSlow<Target>(this, target));
    }
    // The room may be left, and sleeps then.
    static void RunOnFloor(FreeRoutine routine) {
        GameManager::Instance()->Dungeon()->StartRoutine(std::move(routine));
    }
    // One routine serves all kinds of targets; the overloads of SetTimeScale and CanStaySlow
    // supply what differs.
    template <class Target>
    static FreeRoutine ProcessSlow(Ref<RadialSlowItem> item, Ref<Target> target) {
        co_await Over(item->TotalTime(), [&](float part, float elapsed) {
            // Returning false ends the slowness early, when the target is gone or an enemy has
            // died.
            if (!(target && CanStaySlow(target.Get()))) return false;
            SetTimeScale(target.Get(), item->TimeScaleAt(elapsed));
            return true;
        });
        // Runs after an early end too, so a target that still exists isn't left slow.
        if (target) SetTimeScale(target.Get(), 1);
    }
    // The keeper doesn't notice thieves, until one is caught all the same.
    static FreeRoutine ProcessShopSlow(Ref<RadialSlowItem> item, Ref<BaseShopController> shop, Ref<AIAnimator> keeper) {
        // Opened without a duration, so the closing call at the end of this routine is what takes
        // it back. Both must use the same key.
        shop->SetCapableOfBeingStolenFrom(true, "RadialSlowItem");
        co_await Over(item->TotalTime(), [&](float part, float elapsed) {
            if (shop->WasCaughtStealing()) return false;
            // The time is never taken as less than InTime, so the keeper is at full slowness at
            // once. With an InTime of 1, a moment at 0.2 is treated as 1 and gives
            // MaxTimeModifier, not a value partway down.
            if (keeper) keeper->SetFpsScale(item->TimeScaleAt(std::max(elapsed, item->InTime)));
            return true;
        });
        if (keeper) keeper->SetFpsScale(1);
        shop->SetCapableOfBeingStolenFrom(false, "RadialSlowItem");
    }

    // Once a use.
    void BecomeActive() {
        // A use can reach many targets, and each calls this. Only the first starts the clock;
        // without this check, later ones would set it back to 0.
        if (m_isCurrentlyActive) return;
        m_activeElapsed = 0;
        // EachFrame compares the elapsed time with this, so both are set before the item turns
        // active.
        m_activeDuration = TotalTime();
        SetIsCurrentlyActive(true);
    }
};
CLASS(RadialSlowItem, AffectEnemiesInRadiusItem, InTime, HoldTime, OutTime, MaxTimeModifier, AllowStealing);
}  // namespace
