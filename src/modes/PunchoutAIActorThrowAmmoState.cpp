/*
 * Runs the rat's box throw as a chain of steps held in m_state. Finished animations lead from the
 * intro, through a possible change of hand, to the throw and the outro, while OnFrame launches the
 * box and Update moves it. Each flight runs from m_boxStartPos to m_boxEndPos by m_boxThrowTimer,
 * so whatever turns the box must rewrite places, time and timer together. A throw ends in a miss,
 * a hit on the player, or a return that hits the rat.
 */
#include "modes/PunchoutAIActorThrowAmmoState.h"

#include "actors/AIAnimator.h"
#include "combat/StickyFrictionManager.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutGameActorStates.h"
#include "modes/PunchoutPlayerController.h"
#include "modes/PunchoutPlayerControllerStates.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

CLASS(PunchoutAIActorThrowAmmoState, PunchoutGameActorState);

void PunchoutAIActorThrowAmmoState::Enter(ThrowState state, const std::string& animation) {
    m_state = state;
    Actor->Play(animation, IsLeft);
}

void PunchoutAIActorThrowAmmoState::Start() {
    PunchoutGameActorState::Start();
    Enter(ThrowState::Intro, "throw_intro");
    Actor->MoveCamera({0, 1}, 0.5f);
}

// Hides the box and brings the camera back whatever step was under way, so that an exit before the
// outro leaves neither behind.
void PunchoutAIActorThrowAmmoState::Stop() {
    PunchoutGameActorState::Stop();
    ActorEnemy()->BoxAnimator->gameObject()->SetActive(false);
    Actor->MoveCamera({}, 0.5f);
}

void PunchoutAIActorThrowAmmoState::OnAnimationCompleted() {
    switch (m_state) {
        case ThrowState::Intro:
            // With the default chance of 0.33, a roll of 0.2 changes hands first and a roll of 0.5
            // throws at once.
            if (Random::Value() < SwitchChance)
                Enter(ThrowState::Switch, "throw_switch");
            else
                Enter(ThrowState::Throw, "throw");
            return VibrateLightly();
        // IsLeft has to flip before Enter, which passes it to the animation; the launch place and
        // the box's clips follow it later.
        case ThrowState::Switch: IsLeft = !IsLeft; return Enter(ThrowState::Throw, "throw");
        case ThrowState::Throw:
            if (!Actor->aiAnimator()->IsPlaying("throw")) return;
            [[fallthrough]];
        case ThrowState::ThrowMiss:
        case ThrowState::ThrowLaugh:
        case ThrowState::Hit: Enter(ThrowState::Outro, "throw_outro"); return Actor->MoveCamera({}, 0.5f);
        case ThrowState::Outro: IsDone = true; return VibrateLightly();
        default: return;
    }
}

void PunchoutAIActorThrowAmmoState::OnFrame(int currentFrame) {
    if (m_state == ThrowState::Switch && currentFrame == 6) VibrateLightly();
    if (m_state == ThrowState::ThrowMiss && currentFrame % 3 == 2) VibrateLightly();
    if (m_state == ThrowState::Throw && currentFrame == 15 && !m_hasThrown) LaunchBox();
}

void PunchoutAIActorThrowAmmoState::Update() {
    PunchoutGameActorState::Update();
    if (!m_hasThrown) return;
    m_boxThrowTimer += OrvikTime::DeltaTime();
    if (m_state == ThrowState::Throw) return FlyToPlayer();
    if (m_state == ThrowState::ThrowMiss) return FallPast();
    if (m_state == ThrowState::Return) FlyBack();
}

// --- The box ---

void PunchoutAIActorThrowAmmoState::PlaceBox(Vector2 position, float depth, float heightOffGround) {
    spkSpriteAnimator* box = ActorEnemy()->BoxAnimator;
    box->transform()->SetLocalPosition({position.x, position.y, depth});
    box->sprite()->HeightOffGround = heightOffGround;
    box->sprite()->UpdateZDepth();
}

void PunchoutAIActorThrowAmmoState::PlayBox(const std::string& suffix) {
    ActorEnemy()->BoxAnimator->Play((IsLeft ? "rat_box_left" : "rat_box_right") + suffix);
}

void PunchoutAIActorThrowAmmoState::LaunchBox() {
    const PunchoutAIActor* rat = ActorEnemy();
    m_hasThrown = true;
    m_boxStartPos = rat->BoxStart;
    // Only the start is mirrored: a BoxStart.x of 2 becomes -2 for the left hand, while both hands
    // aim at the same BoxEnd.
    if (IsLeft) m_boxStartPos.x = -m_boxStartPos.x;
    m_boxEndPos = rat->BoxEnd;
    m_boxThrowTime = rat->BoxThrowTime;
    m_boxThrowTimer = 0;
    rat->BoxAnimator->gameObject()->SetActive(true);
    rat->BoxAnimator->ignoreTimeScale = false;
    PlayBox("");
    PlaceBox(m_boxStartPos, 0, 16);
}

void PunchoutAIActorThrowAmmoState::FlyToPlayer() {
    const float t = std::min(1.0f, m_boxThrowTimer / m_boxThrowTime);
    // The sine lifts the path by 0.5 at half way and by nothing at either end; the height off the
    // ground is then 10.5.
    const Vector2 place = Vector2::Lerp(m_boxStartPos, m_boxEndPos, t) + Vector2(0, 0.5f * Mathf::Sin(Mathf::PI * t));
    PlaceBox(place, place.y, Mathf::Lerp(16, 5, t));
    if (m_boxThrowTimer >= m_boxThrowTime) Arrive();
}

bool PunchoutAIActorThrowAmmoState::IsEvaded() const {
    PunchoutGameActorState* defence = Actor->Opponent->State();
    const auto* dodge = As<PunchoutGameActorDodgeState>(defence);
    // Ducking evades either hand, a dodge only when its IsLeft equals that of the throw.
    return As<PunchoutGameActorDuckState>(defence) || (dodge && dodge->IsLeft == IsLeft);
}

void PunchoutAIActorThrowAmmoState::Arrive() {
    PunchoutAIActor* rat = ActorEnemy();
    if (IsEvaded()) {
        Enter(ThrowState::ThrowMiss, "throw_miss");
        PlayBox("_fall");
        // The box flies on in the same line and as far again: from (4, 6) to (0, 1) becomes (0, 1)
        // to (-4, -4). The new end is worked out before the start is overwritten.
        m_boxStartPos = std::exchange(m_boxEndPos, m_boxEndPos + (m_boxEndPos - m_boxStartPos));
        // Read after PlayBox, so that the fall lasts as long as the clip just started.
        m_boxThrowTime = rat->BoxAnimator->currentClip->BaseClipLength();
        m_boxThrowTimer = 0;
        return;
    }
    rat->DoBoxShells(Vector3(m_boxEndPos) + Vector3(0, 1, 0));
    const auto* punch = As<PunchoutPlayerControllerPunchState>(Actor->Opponent->State());
    // A punch that is still at frame 0 when the box arrives counts as a counter, too.
    if (punch && punch->RealFrame() == 0) return SendBack();
    Enter(ThrowState::ThrowLaugh, "throw_laugh");
    Actor->Opponent->Hit(!IsLeft, Damage, 0, false);
    Actor->Opponent->aiAnimator()->PlayVfx("box_hit");
    rat->BoxAnimator->gameObject()->SetActive(false);
}

void PunchoutAIActorThrowAmmoState::FallPast() {
    const float t = std::min(1.0f, m_boxThrowTimer / m_boxThrowTime);
    const Vector2 place = Vector2::Lerp(m_boxStartPos, m_boxEndPos, t);
    PlaceBox(place, place.y, 5);
    if (t >= 1) ActorEnemy()->BoxAnimator->gameObject()->SetActive(false);
}

bool PunchoutAIActorThrowAmmoState::CanBeHit(bool isLeft) {
    constexpr float kReturnGrace = 0.33f;
    // The counter opens once the box has flown longer than BoxCounterStartTime and closes when it
    // arrives; isLeft plays no part.
    if (m_state == ThrowState::Throw) return m_hasThrown && m_boxThrowTimer > ActorEnemy()->BoxCounterStartTime;
    return m_state == ThrowState::Return && m_boxThrowTimer < kReturnGrace;
}

void PunchoutAIActorThrowAmmoState::OnHit(bool& preventDamage, bool isLeft, int starsUsed) {
    preventDamage = true;
    if (m_state == ThrowState::Throw && m_hasThrown) SendBack();
}

// Called only in ThrowState::Throw, where m_boxStartPos is still the launch place that now becomes
// the target. Sets m_state without Enter, so the rat's animation runs on, and its end is ignored
// in ThrowState::Return.
void PunchoutAIActorThrowAmmoState::SendBack() {
    PunchoutAIActor* rat = ActorEnemy();
    m_state = ThrowState::Return;
    m_boxEndPos = m_boxStartPos;
    m_boxStartPos = rat->BoxAnimator->transform()->LocalPosition();
    // A box caught low starts back from a height of at least 2: y 1.2 becomes 2, y 3 stays.
    m_boxStartPos.y = std::max(m_boxStartPos.y, 2.0f);
    m_boxThrowTime = rat->BoxCounterReturnTime;
    m_boxThrowTimer = 0;
    PlayBox("_return");
    rat->BoxAnimator->ignoreTimeScale = true;
    PlaceBox(m_boxStartPos, 0, 6);
    StickyFrictionManager::Instance()->RegisterCustomStickyFriction(0.3125f, 0, false);
    const PunchoutGameActorState* punch = Actor->Opponent->State();
    Actor->Opponent->aiAnimator()->PlayVfx(punch && punch->IsLeft ? "box_punch_left" : "box_punch_right");
}

void PunchoutAIActorThrowAmmoState::FlyBack() {
    PunchoutAIActor* rat = ActorEnemy();
    const float t = std::min(1.0f, m_boxThrowTimer / m_boxThrowTime);
    PlaceBox(Vector2::Lerp(m_boxStartPos, m_boxEndPos, t), 0, Mathf::Lerp(6, 16, t));
    if (t < 1) return;
    Enter(ThrowState::Hit, "throw_hit");
    rat->Hit(IsLeft, ReturnDamage, 0, true);
    rat->aiAnimator()->PlayVfx(IsLeft ? "box_hit_left" : "box_hit_right");
    rat->BoxAnimator->gameObject()->SetActive(false);
    rat->DoBoxShellsBack(m_boxEndPos, IsLeft);
}
