/*
 * Opens a secret room when a player uses a thing on the wall or a projectile hits it, and takes
 * itself off its room's list of interactables once used.
 */
#include "world/secrets/SimpleSecretRoomTrigger.h"

#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "world/secrets/SecretRoomManager.h"

CLASS(SimpleSecretRoomTrigger, OrvikBehaviour);

void SimpleSecretRoomTrigger::Initialize() { parentRoom->RegisterInteractable(this); }
void SimpleSecretRoomTrigger::Disable() { parentRoom->DeregisterInteractable(this); }

void SimpleSecretRoomTrigger::HandleTrigger(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    // Bodies other than projectiles are ignored. A shot has no player to pass on, and Interact
    // doesn't need one.
    if (!referencedSecretRoom->IsOpen() && body->projectile()) Interact(nullptr);
}

void SimpleSecretRoomTrigger::Interact(PlayerController*) {
    Disable();
    // Comes after Disable, so a room opened some other way still retires its trigger.
    if (referencedSecretRoom->IsOpen()) return;
    if (spriteAnimator()) spriteAnimator()->Play();
    referencedSecretRoom->OpenDoor();
}

float SimpleSecretRoomTrigger::GetDistanceToPoint(Vector2 point) {
    return (sprite()->WorldCenter() - point).Magnitude();
}

void SimpleSecretRoomTrigger::OnEnteredRange(PlayerController* interactor) {
    if (!referencedSecretRoom->IsOpen()) UsualInteractable::OnEnteredRange(interactor);
}
