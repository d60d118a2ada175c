/*
 * Holds the settings and hands them to a GrappleModule, which throws and pulls and reports back
 * through GrappleEndedNaturally.
 */
#pragma once
#include "items/active/PlayerItem.h"

class GrappleModule;

// Throws a hook. Another use, also one that a teleport causes, ends it.
class GrapplingHookItem : public PlayerItem {
public:
    Ref<GameObject> GrapplePrefab;
    // For the hook, on its way out and when it brings something back.
    float GrappleSpeed = 10;
    // For the user, when he is pulled to the hook.
    float GrappleRetractSpeed = 10;
    float DamageToEnemies = 10;
    float EnemyKnockbackForce = 10;

    void WhenCreated() override;
    void WhenDestroyed() override;
    void OnItemSwitched(PlayerController* user) override;

protected:
    void DoEffect(PlayerController* user) override;
    void DoActiveEffect(PlayerController* user) override;
    void OnPreDrop(PlayerController* user) override;

private:
    void GrappleEndedNaturally() { SetIsCurrentlyActive(false); }

    Ref<GrappleModule> m_grappleModule;
};
