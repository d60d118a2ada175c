#pragma once
#include "engine/Core.h"

class GameActor;
class PlayerController;
class Projectile;

// Who or what hurts somebody. What a player has done counts for him; of a thing there is only the name that its victim
// reads.
class DamageSource {
public:
    DamageSource() = default;
    DamageSource(const char* name) : m_name(name) {}
    DamageSource(std::string name) : m_name(std::move(name)) {}
    DamageSource(const GameActor* actor);
    // The victim reads this name instead of the actor's.
    DamageSource(const GameActor* actor, std::string name);

    // Its owner, by the name that it has for him.
    static DamageSource Of(const Projectile& shot);

    // Null for all others.
    PlayerController* Player() const;
    // The players are "primaryplayer" and "secondaryplayer".
    const std::string& Name() const { return m_name; }

private:
    Ref<PlayerController> m_player;
    std::string m_name;
};
