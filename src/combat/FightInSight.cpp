/*
 * Answers two questions about a rectangle of the world: whether a player walks about in it, and
 * whether a player or a threatening shot is in it. Both go through PlayersHere anew at each call
 * and keep no state; the second also goes through the projectiles of StaticReferenceManager.
 * Players are tested by their centre, shots by the position of their transform, so something that
 * merely overlaps the edge does not count.
 */
#include "combat/FightInSight.h"

#include "combat/shots/Projectile.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"

// One player inside is enough. With no players the answer is false.
bool FightInSight::HasHero(const Rect& place) {
    return std::ranges::any_of(PlayersHere(), [&](const PlayerController* hero) {
        // A hero in conversation is passed over here, while IsIn still counts him. So for a place
        // that holds just a talking hero, this gives false and IsIn gives true.
        return !hero->IsTalking && place.Contains(hero->CenterPosition());
    });
}

// The players are tested first, and the projectiles are gone through just when no player is
// inside, which spares the longer search.
bool FightInSight::IsIn(const Rect& place) {
    auto isHere = [&](const PlayerController* hero) { return place.Contains(hero->CenterPosition()); };
    return std::ranges::any_of(PlayersHere(), isHere) ||
           std::ranges::any_of(StaticReferenceManager::AllProjectiles(), [&](const Projectile* shot) {
               // The list may hold null entries, so the shot is tested before its owner is asked
               // for. A player's own shot is no threat unless PVP_ENABLED is set; then shots count
               // whoever fired them, even the hero's own.
               const bool isThreat = shot && (GameManager::PVP_ENABLED || !Is<PlayerController>(shot->Owner()));
               return isThreat && place.Contains(shot->transform()->Position());
           });
}
