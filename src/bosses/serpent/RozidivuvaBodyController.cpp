/*
 * Moves one segment of the snake and runs its gun. Positions pass down a chain: the head calls
 * UpdatePosition on the first segment, which hands the path node it has reached to the next, and
 * the last one has the head drop the path behind it. The gun is a round of states that Fire
 * starts, EachFrame moves on when an animation or the bullet script ends, and OnBreak cuts short.
 */
#include "bosses/serpent/RozidivuvaBodyController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/serpent/RozidivuvaHeadController.h"
#include "bulletscript/BulletScriptSource.h"
#include "core/Vector2Extensions.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "world/breakables/MajorBreakable.h"

CLASS(RozidivuvaBodyController, RozidivuvaSegment, shootPoint);

void RozidivuvaBodyController::Init(RozidivuvaHeadController* head) {
    m_head = head;
    // The whole snake has one health and one actor, so a segment answers with those of the head.
    SetHealthHaver(head->healthHaver());
    SetAiActor(head->aiActor());
    head->healthHaver()->RegisterBodySprite(sprite());
}

void RozidivuvaBodyController::WhenStarted() {
    SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black(), 0.1f);
    if (majorBreakable()) majorBreakable()->OnBreak.Add<&RozidivuvaBodyController::OnBreak>(this);
}

// --- Following ---

void RozidivuvaBodyController::Place(Vector2 newCenter) {
    // The root moves so that center lands on newCenter: with the root at (2, 3), center at (2.5,
    // 3.5) and a goal of (10, 10), the root goes to (9.5, 9.5).
    const Vector3 offset = center->Position() - transform()->Position();
    transform()->SetPosition(Vector3(newCenter) - Vector3(offset.x, offset.y, 0));
    specRigidbody()->Reinitialize();
}

// Along the way of the head: from pathNode on, behind which the segment before this one stands by thisNodeDist.
void RozidivuvaBodyController::UpdatePosition(const PooledLinkedList<Vector2>& path,
                                              const PooledLinkedListNode<Vector2>* pathNode, float totalPathDist,
                                              float thisNodeDist) {
    // A segment nearer than both radii to the one before it keeps its place until the head has
    // drawn the gap out.
    const float gap = PathDist - totalPathDist, spacing = previous->attachRadius + attachRadius;
    const float target = std::min(gap, spacing);
    // The node lies ahead of the segment before, hence the minus. With thisNodeDist 0.2, target
    // 0.9 and points 0.5 apart, start goes from -0.2 over 0.3 to 0.8. This segment then stands 0.1
    // behind that node, a fifth of the stretch, and passes 0.1 on as the next thisNodeDist.
    float start = -thisNodeDist;
    while (const auto* older = pathNode->Next()) {
        const float length = Vector2::Distance(pathNode->Value, older->Value);
        if (start + length >= target) break;
        start += length;
        pathNode = older;
    }
    const auto* older = pathNode->Next();
    if (!older) return;  // the head hasn't gone so far yet

    if (gap >= spacing) {
        const float length = Vector2::Distance(pathNode->Value, older->Value);
        Place(length > 0 ? Vector2::Lerp(pathNode->Value, older->Value, (target - start) / length) : pathNode->Value);
    }
    sprite()->UpdateZDepth();
    BaseShootDirection = ToAngle(previous->center->Position() - center->Position());
    PathDist = target + totalPathDist;
    if (next)
        next->UpdatePosition(path, pathNode, PathDist, target - start);
    else
        m_head->ForgetPathAfter(older);
    UpdateShootDirection();
}

// --- Shooting ---

void RozidivuvaBodyController::UpdateShootDirection() {
    float angle = BaseShootDirection;
    const float heading = m_head->aiAnimator()->FacingDirection();
    if (shootDirection == ShootDirection::Head) angle = heading;
    if (shootDirection == ShootDirection::Average) {
        angle = heading;
        for (const RozidivuvaSegment* part : m_head->Body)
            if (const auto* segment = As<RozidivuvaBodyController>(part)) angle += segment->BaseShootDirection;
        angle /= static_cast<float>(m_head->Body.size());
    }
    shootPoint->transform()->SetEulerAngles({0, 0, angle});
}

void RozidivuvaBodyController::Fire(const BulletScriptSelector& bulletScript) {
    if (IsBroken) return;
    // Kept for later, as the bullets start only when gun_out is over.
    m_bulletScript = bulletScript;
    SetState(BodyState::Intro);
}

void RozidivuvaBodyController::SetState(BodyState state) {
    m_state = state;
    if (state == BodyState::Intro) {
        aiAnimator()->PlayUntilCancelled("gun_out");
        aiAnimator()->PlayVfx("muzzle");
    }
    if (state == BodyState::Shooting)
        m_bulletSource = BulletScriptSource::Run(shootPoint, m_head->bulletBank(), m_bulletScript);
    if (state == BodyState::Outro) aiAnimator()->PlayUntilFinished("gun_in");
}

void RozidivuvaBodyController::EachFrame() {
    if (m_state == BodyState::Intro && !aiAnimator()->IsPlaying("gun_out"))
        SetState(BodyState::Shooting);
    else if (m_state == BodyState::Shooting && m_bulletSource->IsEnded())
        SetState(BodyState::Outro);
    else if (m_state == BodyState::Outro && !aiAnimator()->IsPlaying("gun_in"))
        SetState(BodyState::Idle);
}

void RozidivuvaBodyController::OnBreak() {
    IsBroken = true;
    // Idle keeps EachFrame from playing gun_in over the broken look. A segment broken during its
    // first intro has no bullet source yet.
    if (std::exchange(m_state, BodyState::Idle) != BodyState::Idle && m_bulletSource) m_bulletSource->ForceStop();
    aiAnimator()->SetBaseAnim("broken");
    aiAnimator()->EndAnimation();
}
