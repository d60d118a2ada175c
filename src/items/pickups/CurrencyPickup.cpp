/*
 * Lets a coin be taken once and pays it out in one of two ways, chosen by IsMetaCurrency. A touch
 * goes through HandleTouch to Take, which sets m_hasBeenPickedUp and calls Pickup, and Pickup pays
 * and destroys the object. Meta currency also checks its surroundings each frame and hands itself
 * over when no player shares its room or when it sits in a wall. Ordinary money ends in the
 * primary player's purse, meta currency in GameStatsManager.
 */
#include "items/pickups/CurrencyPickup.h"

#include "core/CollisionLayer.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/shown/Notices.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "engine/audio/Audio.h"
#include "items/loot/LootEngine.h"
#include "net/GameNetPortal.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"
#include "world/debris/DebrisObject.h"
#include "world/effects/HologramDoer.h"

CLASS(CurrencyPickup, PickupObject, currencyValue, overrideBloopSpriteName, IsMetaCurrency);

void CurrencyPickup::WhenStarted() {
    // Snapped before the body is reinitialized below, so that the body is set up at the final
    // position.
    transform()->SetPosition(OrvikUtility::QuantizeVector(transform()->Position()));
    if (SpeculativeRigidbody* body = specRigidbody()) {
        body->OnTriggerCollision.Add<&CurrencyPickup::HandleTouch>(this);
        body->Reinitialize();
    }
    if (!debris()) return;
    if (IsMetaCurrency) debris()->FlagAsPickup();
    debris()->OnGrounded.Add<&CurrencyPickup::HandleLanding>(this);
    debris()->ForceUpdateIfDisabled = true;
}

void CurrencyPickup::HandleLanding(DebrisObject*) {
    if (specRigidbody()) specRigidbody()->Reinitialize();
}

void CurrencyPickup::HandleTouch(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData*) {
    if (PreventPickup || m_hasBeenPickedUp) return;
    auto* player = other->GetComponent<PlayerController>();
    if (!player) return;
    // Each peer has its own copy of the coin, and its own purse.
    if (GameNetPortal::IsMultiplayerMode()) player = OwnPlayer();
    // If OwnPlayer gave null, Take returns before it sets the flag, and the coin can still be
    // taken later.
    Take(player);
}

void CurrencyPickup::Take(PlayerController* player) {
    if (!player) return;
    // Set before the payout, so that a further contact is refused even if it comes before the
    // object is gone. Neither Take nor Pickup tests the flag; their callers have to.
    m_hasBeenPickedUp = true;
    Pickup(player);
}

void CurrencyPickup::Pickup(PlayerController* player) {
    if (IsMetaCurrency)
        CollectMetaCurrency(player);
    else
        CollectMoney(player);
    gameObject()->Destroy();
}

// --- Money ---

void CurrencyPickup::CollectMoney(PlayerController* player) {
    HandleEncounterable(player);
    player->BloopItemAboveHead(sprite(), overrideBloopSpriteName);
    // The match is on the exact object name, with the clone suffix. A coin under any other name
    // gets the large sound.
    const char* sound = Name() == "Coin_Copper(Clone)"   ? "Play_OBJ_coin_small_01"
                        : Name() == "Coin_Silver(Clone)" ? "Play_OBJ_coin_medium_01"
                                                         : "Play_OBJ_coin_large_01";
    Audio::Post(sound, gameObject());
    // Whoever took the coin, the primary player's purse is paid; the encounter and the animation
    // above belong to the taker.
    PlayerConsumables& purse = GameManager::Instance()->PrimaryPlayer()->carriedConsumables;
    purse.SetCurrency(purse.Currency() + currencyValue);
}

// --- What outlasts the run ---

static void Announce(const spkBaseSprite* picture) {
    Notices* notices = Notices::Instance();
    if (!notices) return;
    notices->DoCustomNotification(StringTableManager::GetItemsString("#ZADARIZUCREDIT_ENCNAME"),
                                  StringTableManager::GetItemsString("#ZADARIZUCREDIT_SHORTDESC"),
                                  picture->Collection(), picture->spriteId(), Notices::NotificationColor::GOLD);
}

void CurrencyPickup::CollectMetaCurrency(PlayerController* player) {
    GameStatsManager* stats = GameStatsManager::Instance();
    if (spriteAnimator()) spriteAnimator()->StopAndResetFrame();
    stats->RegisterStatChange(TrackedStats::META_CURRENCY, static_cast<float>(currencyValue));
    auto* hologram = GetComponent<HologramDoer>();
    // A hologram's target sprite is preferred as the picture, and the coin's own sprite is used
    // when there is no hologram or it has no target.
    spkBaseSprite* picture =
        hologram && hologram->TargetAutomaticSprite ? hologram->TargetAutomaticSprite.Get() : sprite();
    if (auto* animator = picture->GetComponent<spkSpriteAnimator>()) animator->StopAndResetFrame();
    player->BloopItemAboveHead(picture, overrideBloopSpriteName);
    LootEngine::DoPickupSparkles(sprite());
    if (EncounterTrackable* encounter = encounterTrackable()) {
        // Switched off before the encounter is handled, so that the only notice from here is the
        // one Announce makes below.
        encounter->SetDoNotificationOnEncounter(false);
        encounter->HandleEncounter();
        Audio::Post("Play_OBJ_metacoin_collect_01", gameObject());
    }
    // The total is read after the change above. A first coin worth 1 takes it from 0 to 1 and is
    // announced; the next takes it to 2 and is not.
    if (stats->GetPlayerStatValue(TrackedStats::META_CURRENCY) == 1) Announce(picture);
}

bool CurrencyPickup::IsInsideObstacle() const {
    constexpr int kObstacles = CollisionMask::LayerToMask(CollisionLayer::HighObstacle, CollisionLayer::LowObstacle);
    return PhysicsEngine::Instance()->OverlapCast(specRigidbody(), nullptr, true, true, kObstacles);
}

// It must not be lost: nobody has to fetch it from another room or out of a wall.
void CurrencyPickup::WatchMetaCurrency() {
    GameManager* game = GameManager::Instance();
    if (game->IsLoadingLevel() || m_hasBeenPickedUp) return;
    if (debris() && debris()->IsStatic() && specRigidbody() && IsInsideObstacle())
        debris()->ForceDestroyAndMaybeRespawn();
    // With a player in the room the coin is normally left to be fetched, and handed over only when
    // the cell under its centre is invalid or a wall. With nobody in the room it is handed over at
    // once.
    if (game->IsAnyPlayerInRoom(GetAbsoluteRoom(transform()->Position()), true)) {
        if (!IsAnybodyHere() || !sprite()) return;
        const DungeonData& cells = *game->Dungeon()->data;
        IntVector2 cell = ToIntVector2(sprite()->WorldCenter());
        if (!cells.CheckInBoundsAndValid(cell) || cells.isWall(cell)) Take(LeadingPlayer());
    } else if (GameNetPortal::IsMultiplayerMode()) {
        Take(OwnPlayer());
    } else {
        PlayerController* player = game->BestActivePlayer();
        // A player who is a ghost or accepts no input gets nothing yet; the same test runs again
        // next frame.
        if (player && !player->IsGhost && player->AcceptingAnyInput()) Take(player);
    }
}

void CurrencyPickup::EachFrame() {
    if (IsMetaCurrency)
        WatchMetaCurrency();
    else
        TurnInStep();
}

Routine CurrencyPickup::InitialBounce() {
    constexpr float kGravity = 10;
    float start = transform()->Position().y;
    // The speed test keeps the loop alive on the first pass, when the coin is still at its start
    // height. With speed 5 and gravity 10 it rises for about 0.5 seconds to some 1.25 units, and
    // is back after about one second. Being picked up ends the loop early.
    for (float speed = 5; !m_hasBeenPickedUp && (speed > 0 || transform()->Position().y > start);) {
        specRigidbody()->Velocity = {0, speed};
        speed -= kGravity * OrvikTime::DeltaTime();
        co_await NextFrame();
    }
    // Without this the body would keep the falling speed of the last pass.
    specRigidbody()->Velocity = {};
}
