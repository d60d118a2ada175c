/*
 * The head moves as a rigidbody, and after each of its movements its place is recorded in m_path.
 * The segments are then laid along that path one after another, each at its distance behind the
 * one before, so the body repeats every bend of the head. BecomeEnemy switches it to the other
 * side; from then on EachFrame steers the head by velocity alone, and the body follows in the same
 * way as before.
 */
#include "items/allies/BabyVivodiController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/dragon/VivOdiController.h"
#include "bosses/dragon/VivOdiHeadController.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "input/AutoAimTarget.h"
#include "items/allies/PlayerOrbital.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"

CLASS(BabyVivodiController, Component, Segments, HeadAnimator, EnemyBaseSpeed, EnemyFastSpeed);

void BabyVivodiController::WhenStarted() {
    m_srb = GetComponent<SpeculativeRigidbody>();
    m_srb->OnPostRigidbodyMovement.Add<&BabyVivodiController::OnPostRigidbodyMovement>(this);
    m_bulletBank = GetComponent<AIBulletBank>();
    m_behaviorSpeculator = GetComponent<BehaviorSpeculator>();
    Vector2 before = transform()->Position();
    // Two nodes from the start, because ExtendPath and PlaceSegment need a stretch between a node
    // and the next.
    m_path.assign(2, before);
    float reach = 0;
    for (Transform* segment : Segments) {
        Vector2 place = segment->Position();
        float distance = Vector2::Distance(place, before);
        // The reach is stored before the segment's own distance is added. Gaps of 1 and 0.8 give
        // the first segment a pathDist of 0 and the second one of 1.
        m_segmentData.push_back({.initialStartingDistance = distance, .pathDist = reach});
        m_segmentSprites.emplace_back(segment->GetComponent<spkBaseSprite>());
        reach += distance;
        before = place;
    }
}

void BabyVivodiController::WhenDestroyed() {
    if (m_srb) m_srb->OnPostRigidbodyMovement.Remove<&BabyVivodiController::OnPostRigidbodyMovement>(this);
}

// --- The body follows the head ---

void BabyVivodiController::OnPostRigidbodyMovement(SpeculativeRigidbody* body, Vector2, IntVector2) {
    if (!IsEnabled()) return;
    // The path has to know the new head before the segments are placed on it.
    ExtendPath(transform()->Position());
    if (!Segments.empty()) PlaceSegment(0, 0, 0, 0);
    FaceMotion(body->Velocity);
}

void BabyVivodiController::ExtendPath(Vector2 head) {
    constexpr float kMinLength = 0.05f;
    const float step = Vector2::Distance(m_path.front(), head);
    // The head has moved on by this step, so each segment now lies that much farther behind it.
    for (BabyVivodiSegment& segment : m_segmentData) segment.pathDist += step;
    // A new node starts only when the front stretch is longer than kMinLength; until then the
    // front node just moves along. At 0.03 a straight step of 0.04 stretches it to 0.07, and the
    // next call adds a node. So a dragon that stands still doesn't fill the path.
    if (m_pathSegmentLength > kMinLength)
        m_path.push_front(head);
    else
        m_path.front() = head;
    m_pathSegmentLength = Vector2::Distance(m_path[0], m_path[1]);
}

// Places one segment and calls itself for the next, starting from the node where this one was
// found, so the path is walked just once for the whole body.
void BabyVivodiController::PlaceSegment(size_t index, size_t node, float carried, float nodeOffset) {
    BabyVivodiSegment& segment = m_segmentData[index];
    // pathDist is written only after the calls for the later segments, so this difference is the
    // gap from before the present pass. It may be shorter than the resting distance, but never
    // longer.
    const float before = index == 0 ? 0 : m_segmentData[index - 1].pathDist;
    const float wanted = std::min(segment.pathDist - before, segment.initialStartingDistance);
    float reach = segment.pathDist;
    // Starts below zero, because the segment before lies nodeOffset past the node. With an offset
    // of 0.4, a stretch of 1 and a wanted gap of 0.5, the place is at (0.5 + 0.4) / 1 = 0.9 of the
    // stretch. If the path is too short, the loop runs out: this segment stays where it is, and
    // those behind it aren't placed either.
    for (float walked = -nodeOffset; node + 1 < m_path.size(); ++node) {
        const float length = Vector2::Distance(m_path[node], m_path[node + 1]);
        if (wanted > walked + length) {
            walked += length;
            continue;
        }
        // Two nodes in the same place have no length to divide by.
        const float part = length > 0 ? Mathf::Clamp01((wanted - walked) / length) : 0;
        Segments[index]->SetPosition(Vector2::Lerp(m_path[node], m_path[node + 1], part));
        if (m_segmentSprites[index]) m_segmentSprites[index]->UpdateZDepth();
        reach = wanted + carried;
        if (index + 1 < Segments.size())
            PlaceSegment(index + 1, node, reach, wanted - walked);
        else
            m_path.resize(node + 2);  // nobody needs what lies behind
        break;
    }
    segment.pathDist = reach;
}

void BabyVivodiController::FaceMotion(Vector2 velocity) {
    constexpr float kSamples = 8;
    constexpr int kFramesBetweenTurns = 3;
    m_lastVelocityAvg = OrvikMathCollege::MovingAverage(m_lastVelocityAvg, velocity, kSamples);
    // A value that isn't finite would be carried into each later average, so the average begins
    // again from zero.
    if (!std::isfinite(m_lastVelocityAvg.x) || !std::isfinite(m_lastVelocityAvg.y)) m_lastVelocityAvg = {};
    if (!HeadAnimator) return;
    HeadAnimator->LockFacingDirection = true;
    // The head turns at most every third frame, while the average above goes on in each.
    if (Time::FrameCount() - m_lastChangedFacingFrame < kFramesBetweenTurns) return;
    HeadAnimator->SetFacingDirection(Vector2Extensions::ToAngle(m_lastVelocityAvg));
    m_lastChangedFacingFrame = Time::FrameCount();
}

// --- Against its player ---

void BabyVivodiController::BecomeEnemy(VivOdiController* vivOdiController) {
    constexpr float kFirstAttack = 5;
    // A second call would raise the sprites and move the target again.
    if (m_isEnemy) return;
    if (auto* orbital = GetComponent<PlayerOrbital>()) orbital->DecoupleBabyVivodi();
    m_srb->CollideWithOthers = false;
    m_isEnemy = true;
    // Measured once from where the mother is now; it doesn't follow her afterwards.
    EnemyTargetPos = Vector2(vivOdiController->transform()->Position()) + Vector2(10, 6);
    EnemySpeed = EnemyBaseSpeed;
    Parent = vivOdiController;
    ParentHeart = vivOdiController->gameObject()->GetComponentInChildren<AutoAimTarget>(true);
    for (spkBaseSprite* sprite : gameObject()->GetComponentsInChildren<spkBaseSprite>()) {
        if (sprite->IsOutlineSprite) continue;
        sprite->HeightOffGround += 1;
        sprite->UpdateZDepth();
    }
    if (m_bulletBank) {
        m_bulletBank->ActorName = vivOdiController->aiActor()->GetActorName();
        m_bulletBank->SetEnabled(true);
    }
    if (!m_behaviorSpeculator) return;
    m_behaviorSpeculator->SetEnabled(true);
    m_behaviorSpeculator->SetAttackCooldown(kFirstAttack);
}

Vector2 BabyVivodiController::ChooseEnemyTarget() {
    // Degrees a second of the time that goes on in pauses.
    const float turned = Time::UnscaledTime() * 360;
    if (ParentHeart && ParentHeart->IsEnabled()) {
        // Runs once, when the heart is first found exposed: faster, to a place farther left and
        // down, and without attacks. EachFrame lets no frame without elapsed time through, so the
        // timer is above zero from then on.
        if (m_concernTimer <= 0) {
            EnemySpeed = EnemyFastSpeed;
            EnemyTargetPos += Vector2(-5.5f, -3.4f);
            if (m_behaviorSpeculator) m_behaviorSpeculator->InterruptAndDisable();
        }
        m_concernTimer += OrvikTime::DeltaTime();
        return EnemyTargetPos + OrvikMathCollege::DegreesToVector(-turned / 2, 1.5f);
    }
    constexpr float kBeforeHead = 5;
    Vector2 target = EnemyTargetPos;
    // Stays at least 5 to the right of the mother's head: with a target at 20 and the head at 17
    // it goes to 22.
    if (Parent && Parent->head) target.x = std::max(target.x, Parent->head->transform()->Position().x + kBeforeHead);
    // A third of a turn each second, so one round takes three seconds, and it is twice as wide as
    // high.
    const Vector2 circle = OrvikMathCollege::DegreesToVector(turned / 3);
    return target + Vector2(circle.x * 3, circle.y * 1.5f);
}

void BabyVivodiController::EachFrame() {
    const float dt = OrvikTime::DeltaTime();
    if (!m_isEnemy || dt <= 0) return;
    const Vector2 way = ChooseEnemyTarget() - Vector2(transform()->Position());
    // The speed is capped so that it doesn't overshoot. With 0.03 left and a frame of 0.02 seconds
    // it moves at 1.5 instead of 4.5 and arrives exactly.
    m_srb->Velocity = way.Normalized() * std::min(EnemySpeed, way.Magnitude() / dt);
}
