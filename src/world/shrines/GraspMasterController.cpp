/*
 * Runs a hand that waits in a room without colliding until it is done, then either dies or turns
 * into an ordinary enemy. WhenStarted settles which of the two it will be, and EachFrame asks
 * IsDone while the hand is idle and calls End. Once m_isEnemy is set, each frame goes to
 * FaceTarget instead, where m_turnTimer spaces out the turns.
 */
#include "world/shrines/GraspMasterController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "core/GameObjectExtensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Layers.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

CLASS(GraspMasterController, OrvikBehaviour, Grip_StartAsEnemy, Grip_EndOnEnemiesCleared, Grip_EndAfterNumAttacks,
      Grip_OverrideRoomsToSendBackward, BecomeEnemeyPrereq, BecomeEnemyChance, MinRoomWidth, MinRoomHeight);

using Direction = DungeonDataDirection;
using EnemyType = RoomHandler::ActiveEnemyType;

// --- The hand ---

void GraspMasterController::ConfigureOnPlacement(RoomHandler*) {
    aiActor()->IgnoreForRoomClear = Grip_EndOnEnemiesCleared;
}

void GraspMasterController::WhenStarted() {
    specRigidbody()->CollideWithOthers = false;
    aiActor()->IsGone = true;
    // This must be settled before End, which reads it to choose between dying and turning.
    m_shouldBecomeEnemy = Grip_StartAsEnemy || ShouldBecomeEnemy();
    if (Grip_StartAsEnemy)
        End(true);
    else
        aiActor()->IgnoreForRoomClear = Grip_EndOnEnemiesCleared && !m_shouldBecomeEnemy;
    // With neither a number of attacks nor a cleared room to wait for, IsDone could never be true,
    // so the hand falls back on the cleared room.
    if (Grip_EndAfterNumAttacks < 0 && !Grip_EndOnEnemiesCleared) {
        const RoomHandler* room = aiActor()->GetAbsoluteParentRoom();
        Log::Error("Graspmaster was told to last forever! ({0})", room ? room->GetRoomName() : "");
        Grip_EndOnEnemiesCleared = true;
    }
    // End(true) has already put an enemy on its own layer, which this would overwrite.
    if (!m_isEnemy) SetLayerRecursively(gameObject(), Layers::Find("Unoccluded"));
}

bool GraspMasterController::ShouldBecomeEnemy() const {
    if (!BecomeEnemeyPrereq.CheckConditionsFulfilled()) return false;
    const RoomHandler* room = aiActor()->GetAbsoluteParentRoom();
    // A room of exactly MinRoomWidth by MinRoomHeight is large enough, and a hand without a room
    // is not held back by size.
    const bool isTooSmall =
        room && (room->area->dimensions.x < MinRoomWidth || room->area->dimensions.y < MinRoomHeight);
    return !isTooSmall && Random::Value() < BecomeEnemyChance;
}

void GraspMasterController::SetIsAttacking(bool isAttacking) {
    aiActor()->IgnoreForRoomClear = Grip_EndOnEnemiesCleared && !m_shouldBecomeEnemy && !isAttacking;
}

void GraspMasterController::EachFrame() {
    if (m_isEnemy) {
        if (!healthHaver()->IsDead()) FaceTarget();
        m_turnTimer = std::max(0.0f, m_turnTimer - aiActor()->LocalDeltaTime());
    } else if (!healthHaver()->IsDead() && aiAnimator()->IsIdle() && IsDone()) {
        End();
    }
}

bool GraspMasterController::IsDone() const {
    // With a limit of 3 the third counted attack ends it, whatever enemies remain.
    if (Grip_EndAfterNumAttacks > 0 && m_numTimesAttacked >= Grip_EndAfterNumAttacks) return true;
    const RoomHandler* room = aiActor()->GetAbsoluteParentRoom();
    if (!Grip_EndOnEnemiesCleared || !room) return false;
    if (!m_shouldBecomeEnemy) return !room->HasActiveEnemies(EnemyType::RoomClear);
    // A hand that will become an enemy is not ignored for room clear, so it may be in this list
    // itself and an empty list can't be the test. Only enemies that can be damaged hold it back;
    // null entries and those without a HealthHaver do not.
    return std::ranges::none_of(room->GetActiveEnemies(EnemyType::RoomClear), [](const AIActor* enemy) {
        return enemy && enemy->healthHaver() && !enemy->healthHaver()->PreventAllDamage;
    });
}

void GraspMasterController::End(bool skipAnim) {
    if (!m_shouldBecomeEnemy) {
        constexpr float kEnough = 10000;
        healthHaver()->ApplyDamage(kEnough, Vector2::Zero(), "Grasp Master Finished", CoreDamageTypes::None,
                                   DamageCategory::Unstoppable, true);
        // m_isEnemy stays false on this path, so once the hand is dead it is the IsDead check in
        // EachFrame that keeps End from running again.
        return;
    }
    BecomeSolid();
    m_facingDirection = Direction::SOUTH;
    if (!skipAnim) PlayTransformation();
    // Moves the choice from the first attack to the second, in the first group that has two or
    // more. The order of attacks in that group therefore matters.
    for (AttackBehaviorBase* behavior : behaviorSpeculator()->AttackBehaviors) {
        auto* group = As<AttackBehaviorGroup>(behavior);
        if (!group || group->AttackBehaviors.size() < 2) continue;
        group->AttackBehaviors[0]->Probability = 0;
        group->AttackBehaviors[1]->Probability = 1;
        break;
    }
    SetLayerRecursively(gameObject(), Layers::Find("FG_Reflection"));
    m_isEnemy = true;
}

// --- The enemy ---

void GraspMasterController::BecomeSolid() {
    healthHaver()->PreventAllDamage = false;
    specRigidbody()->CollideWithOthers = true;
    aiActor()->IsGone = false;

    DirectionalAnimation& idle = *aiAnimator()->IdleAnimation;
    idle.Type = DirectionalAnimation::DirectionType::FourWayCardinal;
    // One name for each way, in the order north, east, south, west. North shares the south
    // picture, and FaceTarget doesn't turn north either.
    idle.AnimNames = {"red_idle_south", "red_idle_east", "red_idle_south", "red_idle_west"};
    idle.Flipped.assign(4, DirectionalAnimation::FlipType::None);
    for (AIAnimator::NamedDirectionalAnimation& other : aiAnimator()->OtherAnimations)
        if (other.name == "death") other.anim->Prefix = "red_die";
    aiAnimator()->UseAnimatedFacingDirection = true;
    aiAnimator()->AnimatedFacingDirection = -90;
}

void GraspMasterController::PlayTransformation() {
    aiAnimator()->PlayUntilFinished("transform");
    // Read after the animation starts, so it is the new clip. With a clip of 1.2 seconds and an
    // attack cooldown of 0.5, both the global cooldown and the turn timer become 1.2. Without a
    // clip the length is 0.
    const spkSpriteAnimationClip* clip = spriteAnimator()->currentClip;
    const float length = clip ? clip->BaseClipLength() : 0;
    behaviorSpeculator()->SetGlobalCooldown(std::max(behaviorSpeculator()->AttackCooldown(), length));
    m_turnTimer = length;
    aiActor()->MoveToSafeSpot(length);
}

// It has no back.
void GraspMasterController::FaceTarget() {
    constexpr float kPause = 1;
    const SpeculativeRigidbody* target = aiActor()->TargetRigidbody();
    if (!target || m_turnTimer > 0 || !aiAnimator()->IsIdle()) return;
    Direction direction = DungeonData::GetCardinalFromVector2(target->GetUnitCenter(ColliderType::HitBox) -
                                                              specRigidbody()->GetUnitCenter(ColliderType::HitBox));
    if (direction == Direction::NORTH) direction = Direction::SOUTH;
    if (direction == m_facingDirection) return;

    auto nameOf = [](Direction way) {
        return way == Direction::EAST ? "east" : way == Direction::WEST ? "west" : "south";
    };
    // The name needs the old direction, so m_facingDirection changes only afterwards. From south
    // to a target in the east this plays red_trans_south_east, sets the angle to 0 and allows the
    // next turn after a second.
    aiAnimator()->PlayUntilFinished(Format("red_trans_{0}_{1}", nameOf(m_facingDirection), nameOf(direction)));
    aiAnimator()->AnimatedFacingDirection = direction == Direction::EAST ? 0 : direction == Direction::WEST ? 180 : -90;
    m_facingDirection = direction;
    m_turnTimer = kPause;
    const spkSpriteAnimationClip* clip = spriteAnimator()->currentClip;
    // The longer of the two, so a turn never shortens the attack cooldown.
    behaviorSpeculator()->SetAttackCooldown(
        std::max(behaviorSpeculator()->AttackCooldown(), clip ? clip->BaseClipLength() : 0));
}
