/*
 * Gives a companion its form from the junk its owner carries. Each frame it counts the junk among
 * the owner's passive items, turns the count into a form, and sets animation names, flight and
 * unlock flags to match. Becoming the machine also reshapes its colliders. CurrentForm holds the
 * result between frames, both to notice that change and for the check when a room is cleared.
 */
#include "items/allies/SackKnightController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/BasicStatPickup.h"
#include "items/allies/CompanionItem.h"
#include "items/loot/Chest.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "run/WhoPlays.h"

CLASS(SackKnightController, CompanionController);

using SackKnightPhase = SackKnightController::SackKnightPhase;

// Looks through the players' companion items for one whose companion is alive and carries this
// controller; an item without a living companion doesn't count.
bool SackKnightController::HasDeziza() {
    auto hasKnight = [](const PlayerController* player) {
        return std::ranges::any_of(player->passiveItems, [](PassiveItem* item) {
            auto* source = As<CompanionItem>(item);
            return source && source->ExtantCompanion() &&
                   source->ExtantCompanion()->GetComponent<SackKnightController>();
        });
    };
    return std::ranges::any_of(PlayersHere(), hasKnight);
}

void SackKnightController::HandleRoomCleared(PlayerController* callingPlayer) {
    // Relies on the form found in the latest frame. Only a boss room that isn't a mini-boss room
    // counts.
    const RoomHandler* room = callingPlayer->CurrentRoom();
    if (CurrentForm >= SackKnightPhase::KNIGHT && room &&
        room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS &&
        room->area->PrototypeRoomBossSubcategory != PrototypeDungeonRoomRoomBossSubCategory::MINI_BOSS)
        GameStatsManager::Instance()->SetFlag(TombrelFlags::ITEMSPECIFIC_SER_DEZIZA_UNLOCKED, true);
}

void SackKnightController::EachFrame() {
    if (!GameManager::HasInstance() || GameManager::Instance()->IsLoadingLevel() || !m_owner) return;
    Chest::HasDroppedSerDezizaThisSession = true;
    UpdateAnimationNamesBasedOnSacks();
    // Comes after the names are updated, since TakeForm writes them anew each frame and would
    // overwrite any set earlier.
    if (HasStealthMode) UpdateStealthAnimations();
}

// --- Forms ---

SackKnightPhase SackKnightController::FindForm() const {
    int junk = 0;
    for (PassiveItem* item : m_owner->passiveItems) {
        const auto* pickup = As<BasicStatPickup>(item);
        if (!pickup || !pickup->IsJunk) continue;
        // One piece of junk that gives currency settles the form at once, however much other junk
        // there is.
        if (pickup->GivesCurrency) return SackKnightPhase::MECHADEZIZA;
        ++junk;
    }
    // The count is the form's number, up to ANGELIC_KNIGHT. Three pieces give form 3, whose prefix
    // in TakeForm is "junk_shs_", and junk beyond the limit changes nothing.
    return static_cast<SackKnightPhase>(std::min(junk, static_cast<int>(SackKnightPhase::ANGELIC_KNIGHT)));
}

void SackKnightController::UpdateAnimationNamesBasedOnSacks() {
    const SackKnightPhase form = FindForm();
    // Compared before CurrentForm is overwritten, so the colliders are rebuilt on the change and
    // not in every frame.
    if (form == SackKnightPhase::MECHADEZIZA && CurrentForm != form) GrowIntoMachine();
    CurrentForm = form;
    TakeForm(form);

    const bool flies = form == SackKnightPhase::ANGELIC_KNIGHT;
    if (flies != aiActor()->IsFlying()) aiActor()->SetIsFlying(flies, "angel", true, true);
    if (form == SackKnightPhase::HEDGE_KNIGHT)
        GameStatsManager::Instance()->SetFlag(TombrelFlags::ITEMSPECIFIC_GOLD_JUNK, true);
    if (flies) GameStatsManager::Instance()->SetFlag(TombrelFlags::ITEMSPECIFIC_SER_DEZIZA_MAXLVL, true);
}

void SackKnightController::TakeForm(SackKnightPhase form) {
    // Indexed by the form's number, so the order must match the enum, and a new form needs an
    // entry here.
    static constexpr std::array<const char*, 9> kPrefixes = {
        "junk_", "junk_h_", "junk_sh_", "junk_shs_", "junk_shsp_", "junk_shspc_", "junk_shspcg_", "junk_a_", "junk_g_"};
    const std::string prefix = kPrefixes[static_cast<size_t>(form)];
    auto name = [&](DirectionalAnimation& animation, const std::string& action) {
        animation.SetSideNames(prefix + action + "_right", prefix + action + "_left");
    };
    AIAnimator& animator = *aiAnimator();
    name(*animator.IdleAnimation, "idle");
    // The flying form uses its idle clips for moving as well.
    name(*animator.MoveAnimation, form == SackKnightPhase::ANGELIC_KNIGHT ? "idle" : "move");
    name(*animator.TalkAnimation, "talk");
    if (!animator.OtherAnimations.empty())
        name(*animator.OtherAnimations[0].anim, form == SackKnightPhase::MECHADEZIZA ? "sword" : "attack");
}

void SackKnightController::GrowIntoMachine() {
    SpeculativeRigidbody* body = specRigidbody();
    constexpr std::array kHeights = {16, 28};
    // Changes at most the first two colliders, making them 16 and 28 high, and copes with a body
    // that has fewer.
    for (size_t i = 0; i < kHeights.size() && i < body->PixelColliders.size(); ++i) {
        PixelCollider& collider = *body->PixelColliders[i];
        collider.ManualOffsetX = 30;
        collider.ManualOffsetY = 3;
        collider.ManualWidth = 17;
        collider.ManualHeight = kHeights[i];
        collider.Regenerate(transform());
    }
    body->Reinitialize();
    // The shadow is placed last, because the bottom of the body depends on the new colliders.
    if (aiActor()->ShadowObject) aiActor()->ShadowObject->transform()->SetPosition(body->UnitBottomCenter());
}
