/*
 * Flashes the screen, shows effects on targets and spreads effects over time for items that act on
 * an area. A ring grows from the place where the user stood: each step hands a larger radius to
 * the derived class's ReachTargets, then tries an ambient spawn. Ring and ambience run as routines
 * on the user and share one spawn timer in the item.
 */
#include "items/active/AreaItem.h"

#include "actors/AIActor.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "player/PlayerScreen.h"
#include "world/SpawnManager.h"

CLASS(AreaItem, PlayerItem, EffectTime, OnUserEffectVFX, OnTargetEffectVFX, AmbientVFXTime, AmbientVFX,
      minTimeBetweenAmbientVFX, FlashScreen);

void AreaItem::Flash(const PlayerController& user) const {
    if (FlashScreen) PlayerScreen(user).Flash(0.1f, 0.1f);
}

void AreaItem::ShowOnTarget(Vector3 position) const {
    if (OnTargetEffectVFX) SpawnManager::SpawnVFX(OnTargetEffectVFX, position);
}

void AreaItem::AffectAndShow(AIActor* enemy) {
    // Read before AffectEnemy, so whatever that does to the enemy can't shift the place of the
    // visual.
    Vector2 center = enemy->CenterPosition();
    AffectEnemy(enemy);
    ShowOnTarget(center);
}

// --- The ring ---

void AreaItem::StartRing(PlayerController* user, float radius) {
    user->StartRoutine(ProcessEffectOverTime(this, user->CenterPosition(), user->CurrentRoom(), radius));
}

FreeRoutine AreaItem::ProcessEffectOverTime(Ref<AreaItem> item, Vector2 center, Ref<RoomHandler> room,
                                            float maxRadius) {
    std::vector<Ref<Object>> reached;
    co_await Over(item->EffectTime, [&](float part) {
        // With a maxRadius of 8, a part of 0.25 gives a radius of 2.
        float radius = Mathf::Lerp(0, maxRadius, part);
        item->ReachTargets(center, radius, room, reached);
        item->HandleAmbientVFXSpawn(center, radius);
    });
    // Ambience outlasts the ring by the difference: with 3 and 1 seconds, it goes on for 2 more at
    // full radius.
    co_await HandleAmbientSpawnTime(item, center, item->AmbientVFXTime - item->EffectTime, maxRadius);
}

// --- All around ---

void AreaItem::StartAmbience(PlayerController* user, float radius) {
    if (AmbientVFX) user->StartRoutine(HandleAmbientSpawnTime(this, user->CenterPosition(), AmbientVFXTime, radius));
}

FreeRoutine AreaItem::HandleAmbientSpawnTime(Ref<AreaItem> item, Vector2 center, float remainingTime, float radius) {
    co_await Over(remainingTime, [&] { item->HandleAmbientVFXSpawn(center, radius); });
}

void AreaItem::HandleAmbientVFXSpawn(Vector2 center, float radius) {
    if (!AmbientVFX) return;
    // Each running routine counts this down, so two at once spawn sooner.
    m_ambientTimer -= OrvikTime::DeltaTime();
    if (m_ambientTimer > 0) return;
    m_ambientTimer = minTimeBetweenAmbientVFX;
    SpawnManager::SpawnVFX(AmbientVFX, center + Random::InsideUnitCircle() * radius);
}
