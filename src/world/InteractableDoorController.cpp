/*
 * Opens a door once all of its locks are off. At the start the door registers its locks with its
 * room and listens for hits; a key projectile then forces the normal locks. Opening itself comes
 * later, from EachFrame or from a player's Interact, and both ask IsValidForUse first.
 */
#include "world/InteractableDoorController.h"

#include "combat/modifiers/KeyProjModifier.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameStatsManager.h"
#include "world/InteractableLock.h"

CLASS(InteractableDoorController, DungeonPlaceableBehaviour, WorldLocks, OpensAutomaticallyOnUnlocked);

using LockMode = InteractableLock::InteractableLockMode;

// It never moves along a path.
GameObject* InteractableDoorController::InstantiateObject(RoomHandler* targetRoom, IntVector2 location,
                                                          bool deferConfiguration, int, int) {
    return DungeonPlaceableBehaviour::InstantiateObject(targetRoom, location, deferConfiguration);
}

void InteractableDoorController::WhenStarted() {
    // Only the first lock decides whether this is a jail door.
    if (!WorldLocks.empty() && WorldLocks.front() && WorldLocks.front()->lockMode == LockMode::NPC_JAIL)
        GameStatsManager::Instance()->NumberRunsValidCellWithoutSpawn = 0;
    if (RoomHandler* room = GetAbsoluteParentRoom())
        for (InteractableLock* lock : WorldLocks) room->RegisterInteractable(lock);
    if (specRigidbody()) specRigidbody()->OnRigidbodyCollision.Add<&InteractableDoorController::HandleHit>(this);
}

void InteractableDoorController::HandleHit(CollisionData* collision) {
    if (!collision->OtherRigidbody || !collision->OtherRigidbody->GetComponent<KeyProjModifier>()) return;
    // Jail and rat locks ignore key projectiles. The door doesn't open here, as the locks may
    // still be playing their clips.
    for (InteractableLock* lock : WorldLocks)
        if (lock && lock->IsLocked && lock->lockMode == LockMode::NORMAL) lock->ForceUnlock();
}

bool InteractableDoorController::IsValidForUse() const {
    // An empty list counts as open, so a door without locks can be used at once.
    return !m_hasOpened && InteractableLock::AreAllOpen(WorldLocks);
}

void InteractableDoorController::EachFrame() {
    if (OpensAutomaticallyOnUnlocked && IsValidForUse()) Open();
}

void InteractableDoorController::Open() {
    m_hasOpened = true;
    spriteAnimator()->Play();
    // The way is clear as soon as the clip starts, not when it ends.
    if (specRigidbody()) specRigidbody()->SetEnabled(false);
}

// --- For players ---

void InteractableDoorController::Interact(PlayerController*) {
    if (IsValidForUse()) Open();
}
