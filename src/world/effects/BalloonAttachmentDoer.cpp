/*
 * Lets a balloon trail after an actor and redraws its string in each frame. Initialize must come
 * first: until it has made the string, EachFrameLate does nothing. The balloon moves before the
 * string is built, so that the string ends at its new place. When the target is gone or dead the
 * object destroys itself, and WhenDestroyed takes the string's separate object along.
 */
#include "world/effects/BalloonAttachmentDoer.h"

#include "actors/HealthHaver.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "player/PlayerHandController.h"
#include "render/spkBaseSprite.h"
#include "run/OrvikResources.h"
#include "world/effects/CurveRibbon.h"

CLASS(BalloonAttachmentDoer, Component);

void BalloonAttachmentDoer::Initialize(GameActor* target) {
    AttachTarget = target;
    m_string = CurveRibbon::Create("balloon string", OrvikResources::Load<Material>("Global VFX/WhiteMaterial"),
                                   target->gameObject()->Layer());
    transform()->SetPosition(target->transform()->Position() + Vector3(1, 2, -1));
}

Vector2 BalloonAttachmentDoer::StringStart() const {
    const auto* player = As<PlayerController>(AttachTarget.Get());
    const PlayerHandController* hand = player ? player->primaryHand.Get() : nullptr;
    bool isHandSeen = hand && hand->renderer() && hand->renderer()->IsEnabled();
    // Without a visible hand to hold it, the string starts at the actor's centre.
    return isHandSeen ? hand->sprite()->WorldCenter() : AttachTarget->CenterPosition();
}

// It bobs, and lags behind.
void BalloonAttachmentDoer::EachFrameLate() {
    if (!m_string) return;
    if (!AttachTarget || (AttachTarget->healthHaver() && AttachTarget->healthHaver()->IsDead()))
        return gameObject()->Destroy();
    float time = Time::UnscaledTime();
    // Sideways it goes from 0.5 to 1 and back in 6 seconds, upward from 1.33 to 2 and back in
    // 10.5.
    Vector2 offset(Mathf::Lerp(0.5f, 1, Mathf::PingPong(time, 3) / 3),
                   Mathf::Lerp(1.33f, 2, Mathf::PingPong(time / 1.75f, 3) / 3));
    Vector3 goal = AttachTarget->transform()->Position() + Vector3(offset.x, offset.y, offset.y - 3);
    Vector3 position = transform()->Position();
    // At the goal the speed is 1, at a distance of 3 it is 10; MoveTowards keeps the step from
    // overshooting.
    float speed = OrvikMathCollege::UnboundedLerp(1, 10, Vector3::Distance(position, goal) / 3);
    transform()->SetPosition(Vector3::MoveTowards(position, goal, speed * OrvikTime::DeltaTime()));
    Vector2 start = StringStart(), end = GetComponent<spkBaseSprite>()->WorldCenter();
    m_string->BuildMeshAlongCurve(start, start, end - Vector2(0, 2), end);
}

void BalloonAttachmentDoer::WhenDestroyed() {
    if (m_string) m_string->gameObject()->Destroy();
}
