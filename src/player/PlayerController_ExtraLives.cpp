/*
 * Brings a fallen player back by one of two ways: a reset of the floor from its beginning, or a
 * clone that leads back to an early level and revives everybody concerned. Both ask first whether
 * he is the last one alive. If he is, the return starts at once; if not, the first way leaves a
 * pile and a hollow player behind, and the second sets a flag and waits. Two player events carry
 * the hollow state and the clone decision to the other peer, so that both follow the same branch.
 */
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "combat/shots/AfterImageTrailController.h"
#include "core/GameObjectExtensions.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Shader.h"
#include "items/loot/Chest.h"
#include "items/passive/ExtraLifeItem.h"
#include "items/pickups/PileOfDarkSoulsPickup.h"
#include "items/pickups/SharedPickups.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "net/PlayerStateNbe.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/HeroLife.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "world/debris/DebrisObject.h"
#include "world/elevators/TeleporterController.h"

// --- What all of them do ---

void PlayerDeath::ClearMeters() {
    // Runs on every frame of a ghost as well as on a revival, so each step must bear being
    // repeated when there is nothing left to clear.
    m_player->SetIsOnFire(false);
    m_player->DeregisterOverrideColor(PlayerStatus::kColorSource);
    m_player->CurrentFireMeterValue = m_player->CurrentPoisonMeterValue = m_player->CurrentDrainMeterValue =
        m_player->CurrentCurseMeterValue = 0;
}

// Velocity left over from the moment of death would carry the hero on from where he now stands.
// The teleporter is told that its return is over before the pointer goes, since nothing here could
// reach it afterwards.
void PlayerDeath::ComeToRest() {
    specRigidbody()->Velocity = {};
    knockbackDoer()->TriggerTemporaryKnockbackInvulnerability(1);
    if (m_own.teleports.returnTeleporter) m_own.teleports.returnTeleporter->ClearReturnActive();
    m_own.teleports.returnTeleporter = nullptr;
}

// Who dies just now plays no more, but who is on his way back does. Where two fight each other one of them wins, and
// nobody's death ends the run.
bool PlayerDeath::IsLastAlive(const PlayerController& hero) {
    if (GameManager::IsCoopPast) return false;
    const PlayerController* other = GameManager::Instance()->GetOtherPlayer(&hero);
    if (!other) return !PlayerStateNbe::IsPartnerComing();
    // A partner who is a ghost but already reviving makes the result false; a ghost with no
    // revival under way makes it true.
    const bool isReturning = other->IsCurrentlyCoopReviving || other->isRodIzaLordReviveAni;
    // The health of a partner's copy lags behind, but his death makes it a ghost at once.
    const bool isDying = !other->IsRemotePlayer() && other->healthHaver()->IsDead();
    return !isReturning && (other->IsGhost || isDying);
}

// --- Souls: back to the beginning of the floor, without what one had ---

void PlayerController::TriggerDarkSoulsReset(bool dropItems, int cursedHealthMaximum) {
    GameManager* manager = GameManager::Instance();
    m_own->death.ClearMeters();
    // Both arguments matter on the first branch alone. With a partner still playing, no floor is
    // reset: the pile is left first, while place, room and items are still those of the fall, and
    // the co-op death comes last.
    if (m_own->death.IsLastAlive()) {
        m_own->pits.interruptingPitRespawn = true;
        HeroLife::GiveBack(*this, HeroLife::kArmorFromBonfire);
        m_own->death.ComeToRest();
        manager->Dungeon()->DarkSoulsReset(this, dropItems, cursedHealthMaximum);
    } else {
        DropPileOfSouls();
        HandleDarkSoulsHollowTransition(true);
        m_own->death.HandleCoopDeath(m_isFalling, false);
    }
}

// The player is revived where he stands, and the floor is then reset without dropping items, since
// those that were to be lost went into the pile when he fell.
void PlayerController::ContinueDarkSoulResetCoop() {
    StartRoutine(CoopResurrectInternal(transform()->Position(), nullptr, true, true));
    m_own->death.ComeToRest();
    GameManager::Instance()->Dungeon()->DarkSoulsReset(this, false, 1);
}

void PlayerController::DropPileOfSouls() {
    // His own corner serves when there is no room, and is otherwise the starting point for finding
    // a free spot of two by two cells.
    Vector2 place = specRigidbody()->UnitBottomLeft();
    if (m_currentRoom) place = m_currentRoom->GetBestRewardLocation({2, 2}, place, false).ToVector2();
    auto* pile = PileOfDarkSoulsPickup::LeaveAt(place, PlayerIDX);
    // Emptying the purse while the partner plays on would take his money too. Otherwise it moves
    // as a whole: with 30 in it, the pile holds 30 and the purse 0, so the amount must be read
    // before it is zeroed.
    if (!PlaysOn(Partner())) {  // who has the same purse
        pile->containedCurrency = carriedConsumables.Currency();
        carriedConsumables.SetCurrency(0);
    }
    // The index moves on only when an item stays. After a drop the next item has slid into the
    // same place: in A, soul, B, dropping index 1 puts B there. A drop that yields no debris must
    // also advance, or the loop would not end.
    for (size_t i = 0; i < passiveItems.size();) {
        const auto* life = As<ExtraLifeItem>(passiveItems[i].Get());
        bool isSoul = life && life->extraLifeMode == ExtraLifeItem::ExtraLifeMode::DARK_SOULS;
        bool isDropped = isSoul && life->CanActuallyBeDropped(this) && !life->PersistsOnDeath;
        DebrisObject* debris = isDropped ? DropPassiveItem(passiveItems[i]) : nullptr;
        if (!debris) {
            ++i;
            continue;
        }
        pile->Swallow(debris);
        // The item just swallowed is the last one in the pile, so this must follow directly.
        SharedPickups::TellTaken(pile->passiveItems.back());  // the partner sees no pile
    }
}

// The partner's peer must know whether he will come back.
static const PlayerEvent<bool> s_hollow("PlayerStateNbe.SyncPlayerHollow",
                                        &PlayerController::HandleDarkSoulsHollowTransition);

void PlayerController::HandleDarkSoulsHollowTransition(bool isHollow) {
    // Compared before the field is overwritten, so that a repeated call sends nothing, though it
    // still sets the local look again.
    if (isHollow != IsDarkSoulsHollow) s_hollow.Tell(this, isHollow);
    IsDarkSoulsHollow = isHollow;
    // The trail is made on the first hollowing and kept; later calls just switch its shadows. A
    // player who was never hollow gets none.
    if (isHollow && !m_own->death.hollowAfterImage)
        m_own->death.hollowAfterImage = AfterImageTrailController::AddTo(this, {0, 113.0f / 256, 143.0f / 256, 1});
    if (m_own->death.hollowAfterImage) m_own->death.hollowAfterImage->spawnShadows = isHollow;
    ChangeSpecialShaderFlag(2, isHollow ? 1 : 0);
}

// --- The clone: back to the beginning of the run, with everything ---

// Both peers begin anew, and revive both players. Whether that is now, his own peer says: the partner may have fallen
// in the same moment, and his death goes on then.
static const PlayerEvent<bool> s_clone("PlayerStateNbe.SyncPlayerClone", &PlayerDeath::UseCloneItem);

void PlayerController::HandleCloneItem(ExtraLifeItem*) {
    // Asked once, before anyone acts, because the revival that may follow changes who counts as
    // alive.
    const bool isLast = m_own->death.IsLastAlive();
    s_clone.Tell(this, isLast);
    PlayerDeath::UseCloneItem(this, isLast);
}

// The flag stands for a clone still to be used; HandleCloneEffect clears it when that has
// happened.
void PlayerDeath::UseCloneItem(PlayerController* player, bool isLast) {
    if (isLast)
        player->m_own->death.DoCloneEffect();
    else
        player->m_own->death.cloneWaitingForCoopDeath = true;
}

void PlayerDeath::DoCloneEffect() { StartRoutine(HandleCloneEffect()); }

// Takes about a second and a half: half a second of fading, then the load and the revival, then
// one second before the last restoring. Health comes back before the first wait, so that he isn't
// dead while the screen darkens.
Routine PlayerDeath::HandleCloneEffect() {
    constexpr float kFade = 0.5f;
    GameManager* manager = GameManager::Instance();
    Log::Message("克隆人复活");
    if (Pixelator::HasInstance()) Pixelator::Instance()->FadeToBlack(kFade);
    GameManager::ToggleUICamera(false);
    HeroLife::GiveBack(*m_player);
    ClearMeters();
    co_await InvariantSeconds(kFade);

    GameManager::IsZoruvezadePast = false;  // it may be that one which he leaves
    bool isShortcut = manager->CurrentGameMode() == GameManager::GameMode::SHORTCUT;
    // A shortcut run that last loaded floor 3 goes on with index 4; other runs start from 1.
    manager->SetNextLevelIndex(isShortcut ? manager->LastShortcutFloorLoaded + 1 : 1);
    // A client requests no load of its own, yet still runs the steps below, so item and players
    // end up alike on both peers.
    if (GameNetPortal::IsViceClient())
        Log::Message("The host leads back");
    else if (manager->CurrentGameMode() == GameManager::GameMode::BOSSRUSH)
        manager->DelayedLoadBossrushFloor(kFade);
    else if (DataCenterComponent::IsWeekChallenge())
        manager->DelayLoadWeekChallengeNextLevel(kFade);  // a level has one floor
    else
        manager->DelayedLoadNextLevel(kFade);
    cloneWaitingForCoopDeath = false;
    RemoveCloneItem();
    ReviveAfterCloning();
    co_await Seconds(1);
    // Repeated because meters may have filled and health been lost in the second that has passed.
    ClearMeters();
    HeroLife::GiveBack(*m_player);
}

void PlayerDeath::RemoveCloneItem() {
    // Searches from the end and stops at the first hit, so of two clones the one picked up later
    // is used up and the other remains for another death.
    for (int i = static_cast<int>(m_player->passiveItems.size()) - 1; i >= 0; --i) {
        const auto* life = As<ExtraLifeItem>(m_player->passiveItems[i].Get());
        if (life && life->extraLifeMode == ExtraLifeItem::ExtraLifeMode::CLONE) return m_player->RemovePassiveItemAt(i);
    }
}

void PlayerDeath::ReviveAfterCloning() {
    GameManager* manager = GameManager::Instance();
    bool isForTwo = GameManager::IsLocalCoop() || GameNetPortal::IsMultiplayerMode();
    for (PlayerController* player : isForTwo ? manager->AllPlayers() : std::vector<Ref<PlayerController>>{m_player}) {
        // A partner who needs no co-op revival is returned to life directly; either way he then
        // gets his health back and is brought to rest.
        if (player->m_own->death.IsToBeRevived())
            player->StartRoutine(player->CoopResurrectInternal(player->transform()->Position(), nullptr, true, true));
        else
            player->healthHaver()->ReturnToLife();
        HeroLife::GiveBack(*player);
        player->m_own->death.ComeToRest();
    }
    if (isForTwo) Chest::ToggleCoopChests(false);
}
