/*
 * Places a shield on its gun's owner, then checks in each frame whether it must end and which
 * picture suits its health. Running out of time and leaving the room both end in Deactivate, which
 * breaks the MajorBreakable; once that is broken, EachFrame does nothing more.
 */
#include "world/breakables/BreakableShieldController.h"

#include "combat/guns/Gun.h"
#include "core/OrvikTime.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "world/breakables/MajorBreakable.h"

CLASS(BreakableShieldController, OrvikBehaviour, introAnimation, idleAnimation, idleBreak1Animation,
      idleBreak2Animation, idleBreak3Animation, maxDuration);

void BreakableShieldController::Initialize(Gun* sourceGun) {
    if (GameActor* owner = sourceGun ? sourceGun->CurrentOwner() : nullptr) {
        // Null for an owner who isn't a player; leaving the room then doesn't end the shield.
        m_ownerPlayer = As<PlayerController>(owner);
        const Vector2 center = owner->CenterPosition();
        transform()->SetPosition({center.x, center.y, center.y});
        specRigidbody()->Reinitialize();
    }
    // Read after the move, so it is the owner's room.
    m_room = GetAbsoluteRoom(transform()->Position());
    spriteAnimator()->Play(introAnimation);
}

void BreakableShieldController::Deactivate() { majorBreakable()->Break({}); }

void BreakableShieldController::EachFrame() {
    if (majorBreakable()->IsBroken()) return;
    m_elapsed += OrvikTime::DeltaTime();
    UpdateIdleAnimation();
    const bool isLeft = m_ownerPlayer && m_ownerPlayer->CurrentRoom() != m_room;
    if (m_elapsed > maxDuration || isLeft) Deactivate();
}

void BreakableShieldController::UpdateIdleAnimation() {
    if (spriteAnimator()->IsPlaying(introAnimation)) return;
    const float health = majorBreakable()->GetCurrentHealthPercentage();
    // A health of 0.6 gives the first break clip, exactly 0.25 still the second.
    const std::string& clip = health < 0.25f   ? idleBreak3Animation
                              : health < 0.5f  ? idleBreak2Animation
                              : health < 0.75f ? idleBreak1Animation
                                               : idleAnimation;
    // Playing it anew in each frame would hold it at its start.
    if (!spriteAnimator()->IsPlaying(clip)) spriteAnimator()->Play(clip);
}
