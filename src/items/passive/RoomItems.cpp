// What acts on all enemies of a room: active items, and a thing that is thrown. Only content names them.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/DazedBehavior.h"
#include "core/Over.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Layers.h"
#include "items/active/AreaItem.h"
#include "items/active/ThrownItem.h"
#include "items/shops/BaseShopController.h"
#include "player/PlayerController.h"
#include "player/PlayerScreen.h"
#include "render/SpriteOutlineManager.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/effects/GlobalSparksDoer.h"

namespace {
// Applies an effect to a room's enemies, at once or through a ring when EffectTime is set.
// Subclasses say what happens to an enemy; this class decides how far the effect goes and who is
// reached.
class AffectEnemiesInRoomItem : public AreaItem {
public:
    bool AffectsBosses = false;

protected:
    void DoEffect(PlayerController* user) override;

private:
    void ReachTargets(Vector2 center, float radius, RoomHandler* room, std::vector<Ref<Object>>& reached) override;
};
CLASS(AffectEnemiesInRoomItem, AreaItem, AffectsBosses);

void AffectEnemiesInRoomItem::DoEffect(PlayerController* user) {
    constexpr float kLeastRadius = 10;
    RoomHandler* room = user->CurrentRoom();
    Vector2 center = user->CenterPosition();
    if (OnUserEffectVFX) SpawnManager::SpawnVFX(OnUserEffectVFX, center);
    Flash(*user);
    // The visual effect and the flash come before this check, so they show even in a room that
    // never had enemies.
    if (!room || !room->EverHadEnemies) return;
    float radius = kLeastRadius;
    // The farthest enemy sets the radius, but never below the least: distances of 4 and 17 give
    // 17, while 4 and 6 give 10. Bosses count here even if they will be skipped later.
    for (const AIActor* enemy : room->ActiveEnemies())
        if (enemy) radius = std::max(radius, Vector2::Distance(center, enemy->CenterPosition()));
    if (EffectTime > 0) return StartRing(user, radius);
    std::vector<Ref<Object>> reached;
    ReachTargets(center, radius, room, reached);
    StartAmbience(user, kLeastRadius);
}

// May be called again with a larger radius: reached remembers who has been affected, so an enemy
// gets the effect once for as long as the same list is passed.
void AffectEnemiesInRoomItem::ReachTargets(Vector2 center, float radius, RoomHandler* room,
                                           std::vector<Ref<Object>>& reached) {
    if (!room) return;
    // Walks a copy, because the effect could change the room's own list during the loop.
    for (AIActor* enemy : std::vector(room->ActiveEnemies())) {
        if (!enemy || (enemy->healthHaver()->IsBoss() && !AffectsBosses)) continue;
        if (Vector2::Distance(enemy->CenterPosition(), center) > radius) continue;
        if (std::find(reached.begin(), reached.end(), enemy) != reached.end()) continue;
        reached.emplace_back(enemy);
        AffectAndShow(enemy);
    }
}

// --- Small and helpless ---

class ShrinkEnemiesInRoomItem : public AffectEnemiesInRoomItem {
public:
    Vector2 TargetScale;
    // In the enemies' own time.
    float ShrinkTime = 0.1f;
    float HoldTime = 3;
    float RegrowTime = 3;
    // Must not be 0, since Restore divides by it.
    float DamageMultiplier = 2;
    bool DepixelatesTargets = false;

    void EachFrame() override {
        AffectEnemiesInRoomItem::EachFrame();
        // Some enemies don't live to grow again.
        std::erase_if(m_shrunken, [](const Ref<AIActor>& enemy) { return !enemy; });
        // The item counts as active until the last shrunken enemy has been restored or is gone;
        // m_isShrinking keeps this from ending an activity that Weaken didn't start.
        if (m_isShrinking && m_shrunken.empty()) m_isShrinking = m_isCurrentlyActive = false;
    }

protected:
    void AffectEnemy(AIActor* target) override {
        Audio::Post("Play_OBJ_lightning_flash_01", gameObject());
        // Runs on the target and may never reach Restore if the target is destroyed, which is why
        // EachFrame also cleans the list.
        target->StartRoutine(HandleShrink(this, target));
    }

private:
    static constexpr float kLightness = 3;

    static FreeRoutine HandleShrink(Ref<ShrinkEnemiesInRoomItem> item, Ref<AIActor> target);
    static Routine Scale(Ref<AIActor> target, Vector2 from, Vector2 to, float time);
    void Weaken(AIActor* target, DazedBehavior* daze);
    void Restore(AIActor* target, DazedBehavior* daze);

    std::vector<Ref<AIActor>> m_shrunken;
    bool m_isShrinking = false;
};
CLASS(ShrinkEnemiesInRoomItem, AffectEnemiesInRoomItem, TargetScale, ShrinkTime, HoldTime, RegrowTime, DamageMultiplier,
      DepixelatesTargets);

// Restore undoes these factors by the opposite operation instead of putting old values back, so
// changes made by others meanwhile survive: a damage multiplier of 1.5 becomes 3 and returns to
// 1.5.
void ShrinkEnemiesInRoomItem::Weaken(AIActor* target, DazedBehavior* daze) {
    target->ClearPath();
    if (target->knockbackDoer()) target->knockbackDoer()->weight /= kLightness;
    if (target->healthHaver()) target->healthHaver()->AllDamageMultiplier *= DamageMultiplier;
    if (BehaviorSpeculator* speculator = target->behaviorSpeculator()) {
        // Goes in front of the other overrides; Restore must be given this same daze object to
        // find and remove it.
        speculator->OverrideBehaviors.insert(speculator->OverrideBehaviors.begin(), daze);
        speculator->RefreshBehaviors();
    }
    m_shrunken.emplace_back(target);
    m_isShrinking = m_isCurrentlyActive = true;
}

void ShrinkEnemiesInRoomItem::Restore(AIActor* target, DazedBehavior* daze) {
    if (target->knockbackDoer()) target->knockbackDoer()->weight *= kLightness;
    if (target->healthHaver()) target->healthHaver()->AllDamageMultiplier /= DamageMultiplier;
    if (BehaviorSpeculator* speculator = target->behaviorSpeculator()) {
        std::erase(speculator->OverrideBehaviors, daze);
        speculator->RefreshBehaviors();
    }
    std::erase(m_shrunken, target);
}

// Steps in the target's local time, so a slowed enemy also changes size more slowly. The lambdas
// refer to the parameters, so the routine must wait here until Over is done.
Routine ShrinkEnemiesInRoomItem::Scale(Ref<AIActor> target, Vector2 from, Vector2 to, float time) {
    co_await Over(
        time, [&] { return target->LocalDeltaTime(); },
        [&](float part) { target->SetEnemyScale(Vector2::Lerp(from, to, part)); });
}

// Weakens the target before it shrinks and restores it only after it has regrown, so it stays weak
// through all three stages: with the defaults 0.1 + 3 + 3 = 6.1 seconds of its own time.
FreeRoutine ShrinkEnemiesInRoomItem::HandleShrink(Ref<ShrinkEnemiesInRoomItem> item, Ref<AIActor> target) {
    Vector2 ownScale = target->EnemyScale();
    int layer = target->gameObject()->Layer(), outlineLayer = layer;
    if (item->DepixelatesTargets) {
        target->gameObject()->SetLayer(Layers::Unpixelated);
        // The result is kept for the outline's way back at the end, as its layer may differ from
        // the sprite's.
        outlineLayer = SpriteOutlineManager::ChangeOutlineLayer(target->sprite(), Layers::Unpixelated);
    }
    auto daze = New<DazedBehavior>();
    item->Weaken(target, daze);

    co_await Scale(target, ownScale, item->TargetScale, item->ShrinkTime);
    item->m_activeDuration = item->HoldTime;
    // Feeds the item's activity timer. Several targets write the same field, so the last one to
    // update in a frame decides the value.
    co_await During(
        item->HoldTime, [&] { return target->LocalDeltaTime(); },
        [&](float part, float elapsed) { item->m_activeElapsed = elapsed; });
    co_await Scale(target, item->TargetScale, ownScale, item->RegrowTime);

    item->Restore(target, daze);
    if (!item->DepixelatesTargets) co_return;
    target->gameObject()->SetLayer(layer);
    SpriteOutlineManager::ChangeOutlineLayer(target->sprite(), outlineLayer);
}

// --- Chaff ---

// Stuns all enemies of the room in which it comes down.
class StunEnemiesInRoomItem : public ThrownItem {
public:
    // Also passed to the chaff and the shops, so one number sets all three.
    float StunDuration = 5;
    bool DoChaffParticles = true;
    bool AllowStealing = true;

    void WhenStarted() override {
        Audio::Post("Play_OBJ_item_throw_01", gameObject());
        auto* debris = GetComponent<DebrisObject>();
        debris->killTranslationOnBounce = false;
        debris->OnGrounded.Add<&StunEnemiesInRoomItem::OnHitGround>(this);
    }

private:
    void OnHitGround(DebrisObject*) {
        PlayerScreen(thrower.Get()).Flash(0.1f, 0.1f);
        if (RoomHandler* room = GetAbsoluteRoom(gameObject()->transform()->Position())) {
            for (AIActor* enemy : std::vector(room->ActiveEnemies()))
                if (enemy && enemy->behaviorSpeculator()) enemy->behaviorSpeculator()->Stun(StunDuration);
            if (DoChaffParticles) FillWithChaff(*room->area);
            if (AllowStealing) OpenShops(room);
        }
        // Comes last, because the code above still needs the object's position and plays its sound
        // from it.
        gameObject()->Destroy();
    }
    void FillWithChaff(const CellArea& area) {
        GlobalSparksDoer::DoRandomParticleBurst(100, area.UnitBottomLeft(), area.UnitTopRight(), {0, 1.0f / 3, 0}, 180,
                                                0, 0.125f, StunDuration, Color::Yellow(),
                                                GlobalSparksDoer::SparksType::FLOATY_CHAFF);
        Audio::Post("Play_OBJ_chaff_blast_01", gameObject());
    }
    void OpenShops(const RoomHandler* room) const {
        for (BaseShopController* shop : StaticReferenceManager::AllShops)
            if (shop && shop->GetAbsoluteParentRoom() == room)
                shop->SetCapableOfBeingStolenFrom(true, "StunEnemiesInRoomItem", StunDuration);
    }
};
CLASS(StunEnemiesInRoomItem, ThrownItem, StunDuration, DoChaffParticles, AllowStealing);
}  // namespace
