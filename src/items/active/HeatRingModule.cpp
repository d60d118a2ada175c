/*
 * Shows a heat ring at a sprite and burns the enemies near it for a set time. Trigger places the
 * indicator and starts HandleHeatEffects, which applies the effect and at last clears m_indicator.
 * That pointer doubles as the busy flag, so a second Trigger during a burn does nothing.
 */
#include "items/active/HeatRingModule.h"

#include "actors/AIActor.h"
#include "actors/GameActorFireEffect.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "render/spkBaseSprite.h"
#include "run/ResourceCache.h"
#include "world/pasts/HeatIndicatorController.h"

CLASS(HeatRingModule, Object);

void HeatRingModule::Trigger(float radius, float duration, GameActorFireEffect* heatEffect, spkBaseSprite* sprite) {
    if (IsActive() || !sprite) return;
    const Vector2 center = sprite->WorldCenter();
    m_indicator = GameObject::Instantiate(ResourceCache::Acquire("Global VFX/HeatIndicator"),
                                          Vector2Extensions::ToVector3ZisY(center), {}, sprite->transform())
                      ->GetComponent<HeatIndicatorController>();
    m_indicator->CurrentRadius = radius;
    sprite->StartRoutine(HandleHeatEffects(this, radius, duration, heatEffect, center));
}

// It goes on around the point where it began.
FreeRoutine HeatRingModule::HandleHeatEffects(Ref<HeatRingModule> ring, float radius, float duration,
                                              Ref<GameActorFireEffect> heatEffect, Vector2 center) {
    const Ref<RoomHandler> room = GetAbsoluteRoom(center);
    co_await Over(duration, [&] {
        // Where the centre lies in no room, the ring is still shown for its time but burns nobody.
        if (room)
            room->ApplyActionToNearbyEnemies(center, radius,
                                             [&](AIActor* enemy, float) { enemy->ApplyEffect(heatEffect); });
    });
    if (ring->m_indicator) ring->m_indicator->EndEffect();
    // From here on IsActive is false and Trigger works again.
    ring->m_indicator = nullptr;
}
