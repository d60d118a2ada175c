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

std::vector<PlayerController*> PlayersHere() {
    if (!GameManager::HasInstance()) return {};
    GameManager* game = GameManager::Instance();
    std::vector<PlayerController*> players{game->PrimaryPlayer(),
                                           GameManager::IsLocalCoop() ? game->SecondaryPlayer() : nullptr};
    std::erase(players, nullptr);
    return players;
}

bool PlaysOn(const PlayerController* player) { return player && !player->IsGhost && player->healthHaver()->IsAlive(); }

PlayerController* LeadingPlayer() {
    const std::vector<PlayerController*> players = PlayersHere();
    const auto found = std::ranges::find_if(players, &PlaysOn);
    return found != players.end() ? *found : players.empty() ? nullptr : players.front();
}

static bool IsShutIn(const PlayerController* player) {
    return PlaysOn(player) && player->CurrentRoom() && player->CurrentRoom()->IsSealed();
}

PlayerController* PlayerInAction() {
    PlayerController* leading = LeadingPlayer();
    const std::vector<PlayerController*> players = PlayersHere();
    const auto found = std::ranges::find_if(players, &IsShutIn);
    return IsShutIn(leading) || found == players.end() ? leading : *found;
}

bool IsFightElsewhere() {
    if (!GameNetPortal::IsMultiplayerMode()) return false;
    const PlayerController* own = OwnPlayer();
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
    float nearest = Mathf::Infinity;
    for (const PlayerController* player : PlayersHere())
        if (PlaysOn(player))
            nearest = std::min(nearest, Vector2::Distance(point, player->specRigidbody()->UnitCenter()));
    return nearest;
}
