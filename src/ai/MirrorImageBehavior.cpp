/*
 * Splits a creature into itself and images that part in even directions. UseSkill hides the
 * creature for SpawnDelay, Summoning adds hidden images, Splitting drives them all apart for
 * SplitDelay, and EndContinuousUpdate shows them again. The parts of the current attack are in
 * m_actorsToSplit, while m_allImages outlives the attack and limits the next ones.
 */
#include "ai/MirrorImageBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/enemies/MirrorImageController.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(MirrorImageBehavior, ImageSummoningBehavior, NumImages, MaxImages, MirrorHealth, SpawnDelay, SplitDelay,
      SplitDistance, AnimRequiresTransparency, MirrorDeathAnim, MirroredAnims);

void MirrorImageBehavior::Upkeep() {
    ImageSummoningBehavior::Upkeep();
    DecrementTimer(m_timer);
    // The dead must leave the list, since its size is what counts against MaxImages.
    std::erase_if(m_allImages, [](const Ref<AIActor>& image) {
        return !image || !image->healthHaver() || image->healthHaver()->IsDead();
    });
}

bool MirrorImageBehavior::IsReady() {
    bool isFull = MaxImages >= 1 && LiveImages() >= MaxImages;
    return !isFull && ImageSummoningBehavior::IsReady();
}

ContinuousBehaviorResult MirrorImageBehavior::ContinuousUpdate() {
    if (IsSummoning()) {
        // One timer serves both phases: it holds SpawnDelay until the images come, then
        // SplitDelay.
        if (m_timer > 0) return ContinuousBehaviorResult::Continue;
        Summoning();
        EndSummoning();
        m_timer = SplitDelay;
    } else {
        Splitting();
        if (m_timer <= 0) return ContinuousBehaviorResult::Finished;
    }
    return ContinuousBehaviorResult::Continue;
}

void MirrorImageBehavior::EndContinuousUpdate() {
    ImageSummoningBehavior::EndContinuousUpdate();
    // Gives every remaining part its collisions and its own movement back; an image that is gone
    // by now is skipped.
    for (Part& part : m_actorsToSplit)
        if (part.actor) Show(part);
    m_actorsToSplit.clear();
}

void MirrorImageBehavior::UseSkill() {
    TellPeer<&MirrorImageBehavior::UseSkill>();
    StandStill();
    m_timer = SpawnDelay;
    // Must come before Hide, which adds the creature as the first part.
    m_actorsToSplit.clear();
    Hide(*m_aiActor);
}

void MirrorImageBehavior::Summoning() {
    TellPeer<&MirrorImageBehavior::Summoning>();
    // With NumImages 2, MaxImages 5 and 4 alive, only one more comes. The count is taken before
    // the loop because SetUpImage lengthens the list.
    const int count = std::min(NumImages, MaxImages - LiveImages());
    for (int i = 0; i < count; ++i)
        if (AIActor* image = SpawnCopy()) SetUpImage(*image);
    // Chosen once per attack, so that each part keeps its direction while Splitting runs frame
    // after frame.
    m_startAngle = Random::Range(0.0f, 360.0f);
}

void MirrorImageBehavior::SetUpImage(AIActor& image) {
    if (!MirrorDeathAnim.empty())
        if (DirectionalAnimation* death = image.aiAnimator()->GetDirectionalAnimation("death"))
            death->Prefix = MirrorDeathAnim;
    // Images stay ordinary while they part; Show lifts this and lets them match the creature.
    image.PreventBlackPhantom = true;
    if (image.IsBlackPhantom()) image.UnbecomeBlackPhantom();
    image.healthHaver()->SetHealthMaximum(MirrorHealth * AIActor::BaseLevelHealthModifier());
    auto* controller = image.gameObject()->AddComponent<MirrorImageController>();
    controller->SetHost(m_aiActor);
    controller->MirrorAnimations.insert(controller->MirrorAnimations.end(), MirroredAnims.begin(), MirroredAnims.end());
    m_allImages.push_back(&image);
    Hide(image);
}

void MirrorImageBehavior::Splitting() {
    TellPeer<&MirrorImageBehavior::Splitting>();
    for (size_t i = 0; i < m_actorsToSplit.size(); ++i) {
        AIActor* actor = m_actorsToSplit[i].actor;
        if (!actor) continue;
        // Three parts with a start angle of 30 go to 30, 150 and 270 degrees. A lost part keeps
        // its slot, so the others don't turn.
        float angle = 360.0f / m_actorsToSplit.size() * i + m_startAngle;
        actor->BehaviorOverridesVelocity = true;
        // Speed is way over time: a distance of 2 in a delay of 0.5 gives 4 units per second.
        actor->BehaviorVelocity = OrvikMathCollege::DegreesToVector(angle, SplitDistance / SplitDelay);
    }
}

// Out of reach until they have parted.
void MirrorImageBehavior::Hide(AIActor& actor) {
    // This reference holds only until the next part is added, as the vector may then move its
    // elements.
    Part& part = m_actorsToSplit.emplace_back(Part{&actor, {}});
    actor.IsGone = true;
    actor.specRigidbody()->CollideWithOthers = false;
    if (!AnimRequiresTransparency) return;
    actor.SetOutlines(false);
    actor.procedurallyOutlined = &actor == m_aiActor;
    part.blendShader.Apply(actor);
}

void MirrorImageBehavior::Show(Part& part) const {
    AIActor& actor = *part.actor;
    if (AnimRequiresTransparency) {
        part.blendShader.Restore(actor);
        actor.procedurallyOutlined = true;
        actor.SetOutlines(true);
    }
    actor.BehaviorOverridesVelocity = false;
    actor.IsGone = false;
    actor.specRigidbody()->CollideWithOthers = true;
    // What follows is for images only; the creature's own phantom state was never touched.
    if (&actor == m_aiActor) return;
    actor.PreventBlackPhantom = false;
    if (m_aiActor->IsBlackPhantom()) actor.BecomeBlackPhantom();
}
