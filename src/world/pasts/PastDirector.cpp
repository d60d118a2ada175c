/*
 * Remembers the primary player for the directors of the pasts, and stops a director's routines
 * when he disappears.
 */
#include "world/pasts/PastDirector.h"

#include "player/PlayerController.h"
#include "run/GameManager.h"

CLASS(PastDirector, Component);

static PlayerController* PresentHero() {
    return GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
}

PlayerController* PastDirector::Hero() {
    static Ref<PlayerController> s_lastHero;
    if (PlayerController* hero = PresentHero()) s_lastHero = hero;
    return s_lastHero.operator->();
}

void PastDirector::EachFrame() {
    const bool hasHero = PresentHero() != nullptr;
    // Acts only in the frame of the change from present to gone.
    if (std::exchange(m_hasHero, hasHero) && !hasHero) StopAllRoutines();
}
