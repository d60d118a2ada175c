#pragma once
#include "engine/Core.h"

class BounceProjModifier;
class Projectile;

// On the bullets of the shooting gallery. Each bounce gives them another colour.
class ViveviVezuriProjectileController : public Component {
public:
    bool hitTarget = false;

    void WhenStarted() override;
    void EachFrame() override;

private:
    void HandleDestruction(Projectile* projectile);

    Ref<Projectile> m_projectile;
    Ref<BounceProjModifier> m_bouncer;
    int m_bouncesAtFirst = 0;
};
