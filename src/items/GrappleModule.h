#pragma once
#include "engine/Core.h"

class PlayerController;

// A hook on a chain, which pulls the player to walls, and other things to the player.
class GrappleModule : public Object {
public:
    Ref<GameObject> GrapplePrefab;
    float GrappleSpeed = 10;
    float GrappleRetractSpeed = 10;
    float DamageToEnemies = 10;
    float EnemyKnockbackForce = 10;

    Ref<GameObject> sourceGameObject;  // where it is heard
    Event<void()> FinishedCallback;

    void Trigger(PlayerController* user);
    void MarkDone();  // ends with the next step
    void ForceEndGrapple();
    void ForceEndGrappleImmediate();
    void ClearExtantGrapple();
};
