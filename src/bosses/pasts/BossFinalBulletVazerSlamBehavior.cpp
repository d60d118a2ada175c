/*
 * Opens pits as the boss weakens. Start gathers the traps once; each attack plays an animation
 * whose "fire" event, or failing that its end, calls Usekill, which tells the other peer and
 * slams. Slam triggers random traps and forgets them, until as many are left as MinTrapsLeft
 * allows for the boss's health.
 */
#include "bosses/pasts/BossFinalBulletVazerSlamBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/traps/PitTrapController.h"

CLASS(BossFinalBulletVazerSlamBehavior, LongAttack, numTraps, anim);

void BossFinalBulletVazerSlamBehavior::Start() {
    BasicAttackBehavior::Start();
    m_aiAnimator->spriteAnimator()
        ->AnimationEventTriggered.Add<&BossFinalBulletVazerSlamBehavior::AnimationEventTriggered>(this);
    for (PitTrapController* trap : FindAll<PitTrapController>()) m_traps.emplace_back(trap);
}

bool BossFinalBulletVazerSlamBehavior::IsReady() {
    // With the default 6 and full health, six traps are too few for an attack; a seventh, or lost
    // health, allows one.
    return BasicAttackBehavior::IsReady() && static_cast<int>(m_traps.size()) > MinTrapsLeft();
}

void BossFinalBulletVazerSlamBehavior::BeginAttack() {
    m_aiAnimator->PlayUntilFinished(anim, true);
    m_slammed = false;
    m_aiActor->ClearPath();
}

ContinuousBehaviorResult BossFinalBulletVazerSlamBehavior::ContinuousUpdate() {
    if (m_aiAnimator->IsPlaying(anim)) return ContinuousBehaviorResult::Continue;
    // The animation can end without its event; the slam still happens, and m_slammed keeps it to
    // one an attack.
    if (!m_slammed) Usekill();
    return ContinuousBehaviorResult::Finished;
}

void BossFinalBulletVazerSlamBehavior::EndContinuousUpdate() {
    BasicAttackBehavior::EndContinuousUpdate();
    m_aiAnimator->EndAnimationIf(anim);
    m_updateEveryFrame = false;
    UpdateCooldowns();
}

void BossFinalBulletVazerSlamBehavior::AnimationEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip,
                                                               int frame) {
    if (!m_slammed && clip->GetFrame(frame).eventInfo == "fire") Usekill();
}

void BossFinalBulletVazerSlamBehavior::Usekill() {
    TellPeer<&BossFinalBulletVazerSlamBehavior::Usekill>();
    Slam();
}

void BossFinalBulletVazerSlamBehavior::Slam() {
    constexpr int kMostAtOnce = 2;
    // May be zero or less when Slam is called without IsReady; the loop then does nothing.
    const int count = std::min(static_cast<int>(m_traps.size()) - MinTrapsLeft(), kMostAtOnce);
    for (int i = 0; i < count; ++i) {
        const int index = Random::Range(0, static_cast<int>(m_traps.size()));
        m_traps[index]->Trigger();
        // An opened trap leaves the list, so it can't be drawn again and no longer counts as left.
        m_traps.erase(m_traps.begin() + index);
    }
    m_slammed = true;
}

int BossFinalBulletVazerSlamBehavior::MinTrapsLeft() const {
    constexpr float kWeak = 0.33f;
    const float health = m_aiActor->healthHaver()->GetCurrentHealthPercentage();
    // Falls evenly from numTraps at full health to 0 at a third. With 6 traps, a health of 0.665
    // is halfway between 0.33 and 1 and leaves 3.
    return Mathf::RoundToInt(Mathf::Lerp(0, static_cast<float>(numTraps), Mathf::InverseLerp(kWeak, 1, health)));
}
