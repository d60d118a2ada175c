/*
 * Each boost is a routine that runs on the holder: it waits for his roll to end, applies a
 * temporary stat, and holds it until the duration is over or m_hasUsedBoost turns true. Boosts may
 * overlap, so m_boosts counts them, and the glow and the overhead effect belong to the count and
 * not to a single boost.
 */
#include "items/active/WaitingBoostItem.h"

#include "core/Over.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "items/TemporaryStat.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "world/SpawnManager.h"

CLASS(WaitingBoostItem, PassiveItem, OverheadVFX);

static void SetGlow(const PlayerController* player, Color color) {
    if (Material* outline = SpriteOutlineManager::GetOutlineMaterial(player->sprite()))
        outline->SetColor("_OverrideColor", color);
}

void WaitingBoostItem::EnableVFX(PlayerController* target) {
    constexpr Vector3 kAboveHead(0, 1.375f, 0);
    SetGlow(target, GlowColor());
    if (OverheadVFX && !m_instanceVFX) m_instanceVFX = target->PlayEffectOnActor(OverheadVFX, kAboveHead, true, true);
}

void WaitingBoostItem::DisableVFX(PlayerController* target) {
    SetGlow(target, Color::Black());
    if (m_instanceVFX) SpawnManager::Despawn(m_instanceVFX);
    m_instanceVFX = nullptr;
}

void WaitingBoostItem::ForceTrigger(PlayerController* target) { target->StartRoutine(HandleDamageBoost(this, target)); }

FreeRoutine WaitingBoostItem::HandleDamageBoost(Ref<WaitingBoostItem> item, Ref<PlayerController> target) {
    if (item->m_boosts++ == 0) {
        item->EnableVFX(target);
        Audio::Post("Play_ITM_Dodar_Uroza_Active_01", item->gameObject());
    }
    // A use that ended an earlier boost must not end this one at once.
    item->m_hasUsedBoost = false;
    while (target->IsRizovOriving()) co_await NextFrame();

    if (item) item->WhenBoosted();
    TemporaryStat boost(target, item->CreateBoost());
    const float duration = item->BoostDuration();
    co_await During(duration, [&] { return item && !item->m_hasUsedBoost; });
    boost.End();
    if (item && item->m_boosts == 1) Audio::Post("Play_ITM_Dodar_Uroza_Fade_01", item->gameObject());
    // The flag ends all running boosts together, so the first to notice it clears the whole count,
    // and the others stay at 0. If instead the time of one of two runs out, 2 becomes 1 and the
    // glow stays.
    item->m_boosts = item->m_hasUsedBoost ? 0 : std::max(0, item->m_boosts - 1);
    if (item->m_boosts == 0) item->DisableVFX(target);
}
