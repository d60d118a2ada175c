#include "combat/FightInSight.h"

#include "combat/shots/Projectile.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

bool FightInSight::IsIn(const Rect& place) {
    GameManager& game = *GameManager::Instance();
    auto isHere = [&](const PlayerController* hero) { return hero && place.Contains(hero->CenterPosition()); };
    return isHere(game.PrimaryPlayer()) || (GameManager::IsLocalCoop() && isHere(game.SecondaryPlayer())) ||
           std::ranges::any_of(StaticReferenceManager::AllProjectiles(), [&](const Projectile* shot) {
               return shot && !Is<PlayerController>(shot->Owner()) && place.Contains(shot->transform()->Position());
           });
}
