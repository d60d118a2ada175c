/*
 * Switches flight on with DoEffect and off with DoActiveEffect, and burns goop under the jetpack
 * in between. Dropping, switching or destroying the item, or reaching the end times, also leads to
 * DoActiveEffect, so that the flight ends with the item. m_isCurrentlyActive guards those calls,
 * since the clean-up expects an attached jetpack.
 */
#include "items/active/JetpackItem.h"

#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(JetpackItem, PlayerItem, prefabToAttachToPlayer);

static bool AreEndTimes() {
    return GameManager::Instance()->CurrentLevelOverrideState() == GameManagerLevelOverrideState::END_TIMES;
}

void JetpackItem::DoEffect(PlayerController* user) {
    if (AreEndTimes()) return;
    PreventCooldownBar = true;
    HeldSound::Begin(this, "Play_OBJ_jetpack_start_01");
    SetIsCurrentlyActive(true);
    user->SetIsFlying(true, "jetpack");
    instanceJetpack = user->RegisterAttachedObject(prefabToAttachToPlayer, "jetpack");
    instanceJetpackSprite = instanceJetpack->GetComponentInChildren<spkSprite>();
}

void JetpackItem::DoActiveEffect(PlayerController* user) {
    Audio::Post("Stop_OBJ_jetpack_loop_01", gameObject());
    SetIsCurrentlyActive(false);
    // Flight is given and taken under one key, so both calls must name it alike.
    user->SetIsFlying(false, "jetpack");
    user->DeregisterAttachedObject(instanceJetpack);
    instanceJetpack = nullptr;
    instanceJetpackSprite = nullptr;
    user->stats->RecalculateStats(user);
}

void JetpackItem::EachFrame() {
    constexpr float kFlame = 0.5f;
    PlayerItem::EachFrame();
    if (!m_isCurrentlyActive) return;
    // The flame reaches half a unit around the sprite's lower edge; without a sprite the flight
    // goes on unlit.
    if (instanceJetpackSprite)
        DeadlyDeadlyGoopManager::IgniteGoopsCircle(instanceJetpackSprite->WorldBottomCenter(), kFlame);
    if (AreEndTimes()) DoActiveEffect(LastOwner);
}

void JetpackItem::OnPreDrop(PlayerController* user) {
    if (m_isCurrentlyActive) DoActiveEffect(user);
    PlayerItem::OnPreDrop(user);
}

void JetpackItem::WhenDestroyed() {
    // DoActiveEffect works on the player, so it needs an owner who is still there.
    if (m_isCurrentlyActive && LastOwner) DoActiveEffect(LastOwner);
    PlayerItem::WhenDestroyed();
}

void JetpackItem::OnItemSwitched(PlayerController* user) {
    PlayerItem::OnItemSwitched(user);
    if (m_isCurrentlyActive) DoActiveEffect(user);
}
