/*
 * Reduces an attacker to a player reference, where there is one, and a name. An actor that is
 * neither player nor enemy gets an empty name.
 */
#include "actors/DamageSource.h"

#include "actors/AIActor.h"
#include "combat/shots/Projectile.h"
#include "player/PlayerController.h"

static std::string NameOf(const GameActor* actor) {
    if (const auto* player = As<PlayerController>(actor))
        return player->IsPrimaryPlayer() ? "primaryplayer" : "secondaryplayer";
    const auto* enemy = As<AIActor>(actor);
    return enemy ? enemy->GetActorName() : std::string();
}

DamageSource::DamageSource(const GameActor* actor) : DamageSource(actor, NameOf(actor)) {}

// The actor comes in as const, but Player() hands out a player that can be changed, hence the
// cast.
DamageSource::DamageSource(const GameActor* actor, std::string name)
    : m_player(const_cast<PlayerController*>(As<PlayerController>(actor))), m_name(std::move(name)) {}

// Giving the name explicitly keeps NameOf out of it.
DamageSource DamageSource::Of(const Projectile& shot) { return {shot.Owner(), shot.OwnerName}; }

PlayerController* DamageSource::Player() const { return m_player; }
