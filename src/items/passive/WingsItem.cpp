/*
 * Puts a piece on the player's back and lets him fly while the item is on, except during the end
 * times. EnableEffect subscribes to the rolls and engages the effect; EachFrame later engages or
 * disengages it as the level changes, which also makes up for a start that was refused. While the
 * player rolls, OnRollFrame may lay goop or hide him in the throne, and wasRolling remembers the
 * hiding until LeaveThrone shows him again.
 */
#include "items/passive/WingsItem.h"

#include "actors/AIActor.h"
#include "actors/LastingEffects.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(WingsItem, PassiveItem, prefabToAttachToPlayer, animPrefix, usesCardinalAnimations, GoopsOnRoll, RollGoop,
      RollGoopRadius, DoesRadialBurstOnBrindlecrest, RadialBurstOnBrindlecrest, IsCatThrone, CatThroneCharmGuids,
      RadialBurstCooldown, CatCharmEffect);

static bool AreEndTimes() {
    return GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES;
}

Vector2 WingsItem::GetLocalOffsetForCharacter(PlayableCharacters character) {
    switch (character) {
        case PlayableCharacters::Convict: return {-0.625f, -0.5f};
        case PlayableCharacters::Soldier: return {-0.5f, -0.5f};
        case PlayableCharacters::Bullet: return {-0.5625f, -0.46875f};
        default: return {-0.5625f, -0.5f};
    }
}

// --- On and off ---

void WingsItem::EnableEffect(PlayerController* player) {
    // One subscription serves both, since OnRollFrame handles the goop and the throne.
    if (GoopsOnRoll || IsCatThrone) Subscribe<&WingsItem::OnRollFrame>(player->OnIsRolling);
    if (DoesRadialBurstOnBrindlecrest) Subscribe<&WingsItem::HandleRollStarted>(player->OnRollStarted);
    EngageEffect(player);
}

void WingsItem::DisableEffect(PlayerController* disablingPlayer) {
    if (disablingPlayer) DisengageEffect(disablingPlayer);
    FlagItem::DisableEffect(disablingPlayer);
}

// Each has its own: who wears two pairs still flies without the one.
std::string WingsItem::NewFlightReason() {
    static int s_last = 0;
    return Format("wings {0}", ++s_last);
}

void WingsItem::EngageEffect(PlayerController* user) {
    // Refuses without setting m_isCurrentlyActive, so EachFrame simply tries again on the next
    // frame.
    if (Dungeon::IsGenerating || !user->sprite()) return;
    m_isCurrentlyActive = true;
    user->SetIsFlying(true, m_flightReason);
    m_wings.PutOn(user, prefabToAttachToPlayer);
    // Must come after PutOn, which provides the sprite that is moved here.
    if (usesCardinalAnimations)
        m_wings.Sprite()->transform()->SetLocalPosition(GetLocalOffsetForCharacter(user->characterIdentity));
}

void WingsItem::DisengageEffect(PlayerController* user) {
    m_isCurrentlyActive = false;
    // Has to give the same reason as EngageEffect did, or the player would go on flying.
    user->SetIsFlying(false, m_flightReason);
    m_wings.TakeOff(user);
    LeaveThrone(user);
}

void WingsItem::LeaveThrone(PlayerController* user) {
    // The exchange makes this act once per hiding, so it can be called on each frame outside a
    // roll. The word must match the one in OnRollFrame.
    if (std::exchange(wasRolling, false)) user->SetIsVisible(true, "throne");
}

// --- In the air ---

void WingsItem::EachFrame() {
    FlagItem::EachFrame();
    if (!m_owner) return;
    // May run far below zero; HandleRollStarted only asks whether it is still above.
    m_radialBurstCooldown -= OrvikTime::DeltaTime();
    if (!m_owner->IsRizovOriving()) LeaveThrone(m_owner);
    if (m_isCurrentlyActive) {
        if (m_wings.UpdateFall(m_owner)) Animate();
        if (AreEndTimes()) DisengageEffect(m_owner);
    } else if (!AreEndTimes()) {
        EngageEffect(m_owner);
    }
    if (IsCatThrone) CharmCats();
}

void WingsItem::Animate() {
    // The spin clip belongs to the throne during a roll and would be replaced by the usual one
    // here.
    if (wasRolling) return;
    spkSpriteAnimator* animator = m_wings.Sprite()->spriteAnimator();
    std::string clip = animPrefix + m_owner->GetBaseAnimationSuffix(usesCardinalAnimations);
    // Starting a clip that already plays would put it back to its first frame each time.
    if (!animator->IsPlaying(clip)) animator->Play(clip);
}

void WingsItem::CharmCats() const {
    if (!m_owner->CurrentRoom() || !m_owner->HasActiveBonusSynergy(CustomSynergyType::TRUE_CAT_KING)) return;
    // Loops over a copy, as charming may change the room's list of enemies. Those who already
    // carry the effect are skipped, so it isn't applied anew on every frame.
    for (AIActor* enemy : std::vector(m_owner->CurrentRoom()->ActiveEnemies()))
        if (enemy && !enemy->GetEffect(CatCharmEffect->effectIdentifier) &&
            std::ranges::find(CatThroneCharmGuids, enemy->EnemyGuid) != CatThroneCharmGuids.end())
            enemy->ApplyEffect(CatCharmEffect);
}

// --- Rolls ---

void WingsItem::OnRollFrame(PlayerController* player) {
    if (AreEndTimes()) return;
    if (GoopsOnRoll)
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(RollGoop)->AddGoopCircle(
            player->specRigidbody()->UnitCenter(), RollGoopRadius);
    if (!IsCatThrone || !m_wings.Sprite()) return;
    wasRolling = true;
    player->SetIsVisible(false, "throne");
    // Comes after the player is hidden, so that the throne stays visible even if hiding him also
    // hid what he wears.
    m_wings.Sprite()->renderer()->SetEnabled(true);
    spkSpriteAnimator* animator = m_wings.Sprite()->spriteAnimator();
    if (!animator->IsPlaying("cat_throne_spin")) animator->Play("cat_throne_spin");
}

void WingsItem::HandleRollStarted(PlayerController* player, Vector2) {
    // A roll during the cooldown neither bursts nor prolongs it: with 2 seconds, a roll after 1.5
    // does nothing and one after 2.5 bursts.
    if (m_radialBurstCooldown > 0) return;
    m_radialBurstCooldown = RadialBurstCooldown;
    RadialBurstOnBrindlecrest.DoBurst(player, {}, Vector2(0, 0.625f));
}
