/*
 * Trails a ribbon from a player's neck to a free end, which is this component's own transform.
 * After Initialize, each late frame first updates the length and the trailing angle, from which
 * OffsetFrom works out where the end should be. The transform then follows that goal at a limited
 * speed, and the ribbon's mesh is rebuilt between neck and end.
 */
#include "world/effects/ScarfAttachmentDoer.h"

#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "world/effects/CurveRibbon.h"

CLASS(ScarfAttachmentDoer, Component, StartWidth, EndWidth, AnimationSpeed, ScarfLength, AngleLerpSpeed, ForwardZOffset,
      BackwardZOffset, MinOffset, MaxOffset, CatchUpScale, ScarfMaterial, SinSpeed, AmplitudeMod, WavelengthMod);

// It stays with the player from floor to floor.
void ScarfAttachmentDoer::Initialize(GameActor* target) {
    AttachTarget = target;
    m_ribbon = CurveRibbon::Create("balloon string", ScarfMaterial, target->gameObject()->Layer());
    transform()->SetPosition(target->transform()->Position() + Vector3(1, 2, -1));
    gameObject()->KeepAcrossScenes();
    m_ribbon->gameObject()->KeepAcrossScenes();
}

void ScarfAttachmentDoer::EachFrameLate() {
    constexpr float kTooFar = 10;
    const auto* wearer = As<PlayerController>(AttachTarget.Get());
    if (!wearer || !m_ribbon || GameManager::Instance()->IsLoadingLevel() || Dungeon::IsGenerating) return;
    UpdateLength(*wearer);
    TurnBehind(wearer->LastCommandedDirection());

    Vector2 center = wearer->sprite()->WorldCenter(), neck = center - Vector2(0, 0.3125f), offset = OffsetFrom(center);
    Vector3 goal(neck.x + offset.x, neck.y + offset.y, offset.y - 3), position = transform()->Position();
    float distance = Vector3::Distance(position, goal);
    // Speed grows with the gap: with a CatchUpScale of 2, a gap of 2 units gives 10 units a second
    // and a gap of 4 gives 19. Beyond kTooFar the end jumps straight to its goal.
    float speed = OrvikMathCollege::UnboundedLerp(1, 10, distance / CatchUpScale);
    transform()->SetPosition(distance > kTooFar ? goal
                                                : Vector3::MoveTowards(position, goal, speed * OrvikTime::DeltaTime()));

    float facing = wearer->FacingDirection();
    bool isSeenFromBehind = facing >= GameActor::BACKFACING_ANGLE_MIN && facing <= GameActor::BACKFACING_ANGLE_MAX;
    m_ribbon->BuildMeshAlongCurve(neck, neck + Vector2(0, 0.1f), goal, transform()->Position(),
                                  {.startWidth = StartWidth,
                                   .endWidth = EndWidth,
                                   .zOffset = isSeenFromBehind ? BackwardZOffset : ForwardZOffset,
                                   .amplitude = AmplitudeMod,
                                   .phase = Time::UnscaledTime() * SinSpeed,
                                   .phaseStep = WavelengthMod});
}

// Who falls takes it along.
void ScarfAttachmentDoer::UpdateLength(const PlayerController& wearer) {
    // At 2.5 units a second a scarf of 1.5 shrinks to 0.05 in 0.58 seconds, and it is hidden once
    // it is under 0.1.
    constexpr float kFallen = 0.05f, kSpeed = 2.5f, kLeastSeen = 0.1f;
    m_currentLength = Mathf::MoveTowards(m_currentLength, wearer.IsFalling() ? kFallen : ScarfLength,
                                         kSpeed * OrvikTime::DeltaTime());
    bool isWearerSeen = wearer.IsVisible() && wearer.sprite()->GetComponent<Renderer>()->IsEnabled();
    m_ribbon->renderer->SetEnabled(isWearerSeen && m_currentLength >= kLeastSeen);
    m_ribbon->gameObject()->SetLayer(wearer.gameObject()->Layer());
}

void ScarfAttachmentDoer::TurnBehind(Vector2 movement) {
    constexpr float kStanding = 0.125f;
    // Without movement the scarf settles to the left or right: a last angle of 200 goes to 180,
    // one of 90 to 0.
    float angle = Mathf::Repeat(m_lastVelAngle, 360);
    float target = movement.Magnitude() >= kStanding ? OrvikMathCollege::Atan2Degrees(movement)
                   : angle >= 135 && angle < 315     ? 180
                                                     : 0;
    float haste = Mathf::Lerp(1, 2, Mathf::DeltaAngle(m_lastVelAngle, target) / 180);
    m_lastVelAngle = Mathf::LerpAngle(m_lastVelAngle, target, OrvikTime::DeltaTime() * AngleLerpSpeed * haste);
}

// Of its free end, which sways. It is longer while it has to catch up.
Vector2 ScarfAttachmentDoer::OffsetFrom(Vector2 center) const {
    // Twice the length at the center, once at 3 units: at 1.5 units a scarf of 1.5 reaches 2.25.
    float stretch = Mathf::Lerp(2, 1, Vector2::Distance(transform()->Position(), center) / 3);
    // At a speed of 1 one sway there and back takes 6 seconds, in unscaled time, so it goes on
    // when game time stops.
    float sway = Mathf::SmoothStep(0, 1, Mathf::PingPong(Time::UnscaledTime() * AnimationSpeed, 3) / 3);
    return Rotate({-1, 0}, m_lastVelAngle) * (m_currentLength * stretch) + Vector2::Lerp(MinOffset, MaxOffset, sway);
}

void ScarfAttachmentDoer::WhenDestroyed() {
    // The ribbon is an object of its own that is kept across scenes, so it would not go with this
    // component.
    if (m_ribbon) m_ribbon->gameObject()->Destroy();
}
