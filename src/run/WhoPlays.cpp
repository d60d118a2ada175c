/*
 * Answers who is playing, who leads and where the fight is, from GameManager's two players. Most
 * questions go through FirstAndSecond, which names a second player only in local coop, and through
 * PlaysOn, which leaves out ghosts and the dead. Nothing is stored; each call asks anew.
 */
#include "run/WhoPlays.h"

#include "actors/HealthHaver.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

PlayerController* OwnPlayer() {
    return GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
}

bool IsAnybodyHere() { return OwnPlayer(); }

// One or both may be missing.
static std::pair<PlayerController*, PlayerController*> FirstAndSecond() {
    // Gives two nulls, so that callers needn't ask for the manager themselves.
    if (!GameManager::HasInstance()) return {};
    GameManager* game = GameManager::Instance();
    return {game->PrimaryPlayer(), GameManager::IsLocalCoop() ? game->SecondaryPlayer() : nullptr};
}

std::vector<PlayerController*> PlayersHere() {
    const auto [first, second] = FirstAndSecond();
    std::vector<PlayerController*> players{first, second};
    std::erase(players, nullptr);
    return players;
}

bool PlaysOn(const PlayerController* player) { return player && !player->IsGhost && player->healthHaver()->IsAlive(); }

PlayerController* LeadingPlayer() {
    const auto [first, second] = FirstAndSecond();
    // With neither playing on, the first one stays the leader, though he is a ghost. Null comes
    // back only when both are missing.
    return !first || (!PlaysOn(first) && PlaysOn(second)) ? second : first;
}

static bool IsShutIn(const PlayerController* player) {
    return PlaysOn(player) && player->CurrentRoom() && player->CurrentRoom()->IsSealed();
}

PlayerController* PlayerInAction() {
    PlayerController* leading = LeadingPlayer();
    // Asked first, so that the leader wins when both are shut in.
    if (IsShutIn(leading)) return leading;
    const auto [first, second] = FirstAndSecond();
    return IsShutIn(first) ? first : IsShutIn(second) ? second : leading;
}

bool IsFightElsewhere() {
    if (!GameNetPortal::IsMultiplayerMode()) return false;
    const PlayerController* own = OwnPlayer();
    // Taken from the manager directly, as FirstAndSecond leaves out an online partner.
    const PlayerController* partner = GameManager::Instance()->SecondaryPlayer();
    const RoomHandler* fight = partner ? partner->CurrentRoom() : nullptr;
    return fight && fight->HaveBoss() && own && own->CurrentRoom() && own->CurrentRoom() != fight;
}

bool IsAnybodyFighting() {
    return GameManager::PVP_ENABLED || std::ranges::any_of(PlayersHere(), [](const PlayerController* player) {
               return !player->IsGhost && player->IsInCombat();
           });
}

float DistanceToPlayers(Vector2 point) {
    // Stays infinite when nobody plays on, so a test for being near fails by itself.
    float nearest = Mathf::Infinity;
    for (const PlayerController* player : PlayersHere())
        if (PlaysOn(player))
            nearest = std::min(nearest, Vector2::Distance(point, player->specRigidbody()->UnitCenter()));
    return nearest;
}
