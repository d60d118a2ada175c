/*
 * Drives a two-part boss and the doctor beside it through the fight: a buff that changes one
 * attack, the arrival and the death. The buff swaps numbers inside the enemy's attack group and
 * puts the old ones back when it ends. The intro hides both bodies, wakes the doctor, lets the
 * machine fall from above and can be cut short at any point by EndIntro. The death controller
 * takes the doctor down along with the boss, waits for the death animation, fades the picture and
 * leaves a wreck. Intro and death both find the doctor through GuidePastController and carry on
 * without him if there is none.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/ObjectVisibilityManager.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/BuffEnemiesBehavior.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/common/Remains.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/pasts/GuidePastController.h"

// The machine with which Dr. Vare fights in the guide's past. It walks on its own legs and has its arms on a second
// body, the top.

// The doctor gives his machine an order: one of its attacks comes more often from then on.
class BossFinalGuideBuffBehavior : public BuffEnemiesBehavior {
public:
    std::string behaviorName;  // the nickname of that attack
    float behaviorProb = 0;
    float behaviorCooldown = 0;  // seconds

protected:
    void BuffEnemy(AIActor* enemy) override {
        // The search is repeated only until it succeeds; from then on the found item is reused for
        // each buff.
        if (!m_behavior && enemy) m_behavior = FindBehavior(*enemy);
        if (m_behavior) {
            // The exchange stores the old value and writes the new one in a single step. Buff and
            // unbuff must alternate, because a second buff in a row would store the buffed numbers
            // as the ones to restore.
            m_cachedProb = std::exchange(m_behavior->Probability, behaviorProb);
            if (auto* attack = Attack()) m_cachedCooldown = std::exchange(attack->Cooldown, behaviorCooldown);
        }
        BuffEnemiesBehavior::BuffEnemy(enemy);
    }

    void UnbuffEnemy(AIActor* enemy) override {
        if (m_behavior) {
            m_behavior->Probability = m_cachedProb;
            if (auto* attack = Attack()) attack->Cooldown = m_cachedCooldown;
        }
        BuffEnemiesBehavior::UnbuffEnemy(enemy);
    }

private:
    // Null when the item holds something other than a basic attack; then only the probability is
    // changed, as there is no cooldown to swap. Call it only with m_behavior set.
    BasicAttackBehavior* Attack() const { return As<BasicAttackBehavior>(m_behavior->Behavior.Get()); }

    AttackBehaviorGroup::AttackGroupItem* FindBehavior(const AIActor& enemy) const {
        const AttackBehaviorGroup* group =
            enemy.behaviorSpeculator() ? enemy.behaviorSpeculator()->AttackBehaviorGroup() : nullptr;
        if (!group) return nullptr;
        // The parameters are unsigned because std::tolower is undefined for negative values, which
        // a plain char can have.
        auto isSameLetter = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
        // The nickname must match in full apart from case, since ranges of different length never
        // compare equal. The first match wins.
        for (AttackBehaviorGroup::AttackGroupItem* item : group->AttackBehaviors)
            if (std::ranges::equal(item->NickName, behaviorName, isSameLetter)) return item;
        return nullptr;
    }

    Ref<AttackBehaviorGroup::AttackGroupItem> m_behavior;
    float m_cachedProb = 0, m_cachedCooldown = 0;
};
CLASS(BossFinalGuideBuffBehavior, BuffEnemiesBehavior, behaviorName, behaviorProb, behaviorCooldown);

// It falls from above beside the doctor, who has stepped into the fight.
class BossFinalGuideIntroDoer : public SpecificIntroDoer {
public:
    // The top is the child animator of the legs; it is fetched here because the later intro steps
    // use it without a check.
    void WhenStarted() override { m_topAnimator = aiAnimator()->ChildAnimator; }

    void PlayerWalkedIn(PlayerController*, Animators& animators) override {
        constexpr float kDown = -90;
        aiAnimator()->SetFacingDirection(kDown);
        m_topAnimator->SetFacingDirection(kDown);
        if (HealthHaver* doctor = GuidePastController::FindDoctor()) {
            // He is woken before his animator is added to the list, because WakeDoctor is what
            // fills m_drAnimator.
            WakeDoctor(*doctor->aiActor());
            animators.emplace_back(m_drAnimator->spriteAnimator());
        }
        // Both bodies stay hidden until DoIntro shows them at the start of the fall.
        Show(false);
        if (auto* bars = FindFirst<DungeonDoorSubsidiaryBlocker>()) bars->Seal();
    }

    void StartIntro(Animators&) override {
        m_topAnimator->PlayUntilFinished("intro");
        if (m_drAnimator) m_drAnimator->PlayUntilFinished("intro");
        StartRoutine(DoIntro());
    }

    bool IsIntroFinished() override { return m_finished; }

    // Brings about the same end state whether the intro ran through or was broken off in mid-fall:
    // visible, on the floor, shadow on, animations ended.
    void EndIntro() override {
        Show(true);
        aiActor()->ToggleShadowVisiblity(true);
        m_finished = true;
        // The fall has to stop before the machine is put on the floor, or its next step would lift
        // it again.
        StopAllRoutines();
        HoverAt(0);
        m_topAnimator->EndAnimationIf("intro");
        if (m_drAnimator) m_drAnimator->EndAnimationIf("intro");
    }

private:
    void WakeDoctor(AIActor& doctor) {
        doctor.visibilityManager()->ChangeToVisibility(RoomHandler::VisibilityStatus::CURRENT);
        doctor.specRigidbody()->CollideWithOthers = true;
        doctor.IsGone = false;
        doctor.State = AIActor::ActorState::Normal;
        m_drAnimator = doctor.aiAnimator();
    }

    // Legs and top are separate sprites with separate outlines, so both are switched together.
    void Show(bool isShown) const {
        for (const AIAnimator* part : {aiAnimator(), m_topAnimator.Get()}) {
            part->renderer()->SetEnabled(isShown);
            SpriteOutlineManager::ToggleOutlineRenderers(part->sprite(), isShown);
        }
    }

    // The shadow stays on the floor.
    void HoverAt(float height) {
        // Empty until DoIntro has noted the floor position. An EndIntro before that leaves the
        // machine where it stands.
        if (!m_place) return;
        // Heights are snapped to sixteenths of a unit. Halfway through the fall the height is 7, a
        // quarter of the way 10.5.
        const float y = OrvikMathCollege::QuantizeFloat(m_place->y + height, 1 / 16.0f);
        transform()->SetPosition({m_place->x, y, m_place->z});
        if (GameObject* shadow = aiActor()->ShadowObject) shadow->transform()->SetPosition(m_shadowPlace);
    }

    Routine DoIntro() {
        constexpr float kHeight = 14, kFallTime = 1, kRest = 3;
        static const ScreenShakeSettings kLanding{1, 8, 0.25f, 0.125f};
        Audio::Post("Play_BOSS_cyborg_drop_01", gameObject());
        Show(true);
        // Noted before the first HoverAt, which measures each height from this point; reading the
        // transform later would add up the offsets.
        m_place = transform()->Position();
        if (GameObject* shadow = aiActor()->ShadowObject) m_shadowPlace = shadow->transform()->Position();
        co_await Over(kFallTime, InvariantTime, [&](float part) { HoverAt(Mathf::Lerp(kHeight, 0, part)); });
        GameManager::Instance()->MainCameraController()->DoScreenShake(kLanding, {});
        aiActor()->ToggleShadowVisiblity(true);
        // With one second of fall and three of rest, the intro reports its end about four seconds
        // after it began.
        co_await TimeInvariantWait(kRest);
        m_finished = true;
    }

    Ref<AIAnimator> m_topAnimator;
    Ref<AIAnimator> m_drAnimator;
    std::optional<Vector3> m_place;  // on the floor
    Vector3 m_shadowPlace;
    bool m_finished = false;
};
CLASS(BossFinalGuideIntroDoer, SpecificIntroDoer);

// The doctor falls with his machine, whose wreck stays where it is.
class BossFinalGuideDeathController : public OrvikBehaviour {
public:
    void WhenStarted() override {
        constexpr float kKillCamTime = 5;
        healthHaver()->ManualDeathHandling = true;
        // Removed again in the handler itself, so that the death sequence starts just once.
        healthHaver()->OnPreDeath.Add<&BossFinalGuideDeathController::OnBossDeath>(this);
        healthHaver()->OverrideKillCamTime = kKillCamTime;
    }

private:
    void OnBossDeath(Vector2) {
        healthHaver()->OnPreDeath.Remove<&BossFinalGuideDeathController::OnBossDeath>(this);
        // The arms go at once; the death animation belongs to the legs alone.
        aiAnimator()->ChildAnimator->gameObject()->SetActive(false);
        aiAnimator()->PlayUntilCancelled("death", true);
        GameManager::Instance()->StartRoutine(HandlePostDeathExplosionCR(this));
        if (HealthHaver* doctor = GuidePastController::FindDoctor()) {
            constexpr float kDeadly = 10000;
            // Cleared before the blow, so that the damage counts by its amount and not as a single
            // hit.
            doctor->healthIsNumberOfHits = false;
            doctor->ApplyDamage(kDeadly, {}, "Boss Death", {}, DamageCategory::Unstoppable, true);
        }
    }

    // The game manager's, since the actor ends with it.
    static FreeRoutine HandlePostDeathExplosionCR(Ref<BossFinalGuideDeathController> self) {
        constexpr float kFadeTime = 2;
        while (self && self->aiAnimator()->IsPlaying("death")) co_await NextFrame();
        if (self) SoundLastBlast(*self);
        co_await Seconds(1);
        if (!self) co_return;
        if (Pixelator* picture = Pixelator::Instance()) picture->FadeToColor(kFadeTime, Color::White());
        // Both flags are set before EndBoss, so that they already hold when the death is carried
        // out.
        self->aiActor()->StealthDeath = true;
        self->healthHaver()->persistsOnDeath = true;
        // The callback keeps its own copy of the reference, as it may be called after this routine
        // has ended.
        EndBoss(*self->healthHaver(), [self] { self->BecomeWreck(); });
        if (auto* past = FindFirst<GuidePastController>()) past->OnBossKilled();
    }

    void BecomeWreck() {
        constexpr int kHeight = 32;
        // The wreck gets a new height on its second collider, so the body needs at least two; at()
        // throws otherwise. The colliders are regenerated afterwards for the height to take
        // effect.
        specRigidbody()->PixelColliders.at(1)->ManualHeight = kHeight;
        specRigidbody()->ForceRegenerate();
        BecomeRemains(*this);
    }
};
CLASS(BossFinalGuideDeathController, OrvikBehaviour);
