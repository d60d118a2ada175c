/*
 * Plays the boss's long death as one timed coroutine, OnDeathExplosionsCR, and ends the fight when
 * it is through. OnBossDeath switches off the behaviours and starts it on the GameManager; it then
 * starts short routines on the boss for the hands, joints, shoulders and the fading body. It never
 * waits for those routines to finish: the fixed waits between them set the pace. m_roarDummy plays
 * the body throughout, while the real arms and head are shown again for their own explosions.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/dragon/VivOdiController.h"
#include "bosses/dragon/VivOdiDeath.h"
#include "bosses/dragon/VivOdiHeadController.h"
#include "bosses/enemies/SpawnShardsOnDeath.h"
#include "core/Over.h"
#include "engine/anim/EngineAnimation.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/VivOdiRoomPlaceable.h"

// The golden dragon blows up piece by piece, from the hands to the head.
class AdvancedVivOdiDeathController : public VivOdiDeath {
public:
    void WhenCreated() override {
        VivOdiDeath::WhenCreated();
        m_roarDummy = transform()->Find("RoarDummy")->gameObject()->GetComponent<spkSpriteAnimator>();
    }

protected:
    // The fixed waits of OnDeathExplosionsCR add up to 14.85 seconds, and the length of the
    // dummy's "death" clip comes on top. Keep that in mind when changing a wait.
    float KillCamTime() const override { return 16.5f; }

    void OnBossDeath(Vector2) override {
        behaviorSpeculator()->SetEnabled(false);
        // The sequence runs on the GameManager and not on the dragon, which may be gone after any
        // wait. Hence the Ref in self and the check that follows each co_await.
        GameManager::Instance()->StartRoutine(LeadOn(OnDeathExplosionsCR(this), Fixture()));
    }

private:
    // Where the head looks when something explodes on that side.
    static constexpr float kLeft = 180, kRight = 0, kDown = -90;

    struct Ball {
        bool isLeft;
        const char* name;
        // Seconds until the next explosion is started; ExplodeJoint also uses it to time the turn
        // of the head.
        float delay;
    };

    static FreeRoutine OnDeathExplosionsCR(Ref<AdvancedVivOdiDeathController> self) {
        // The sides alternate from joint 4 down to joint 1, and the delays shrink from 0.5 to 0.2
        // so that the blasts speed up. The last 0.9 is a pause before the shoulders.
        static constexpr Ball kBalls[] = {
            {true, "LeftArm (4)", 0.5f},   {false, "RightArm (4)", 0.5f}, {true, "LeftArm (3)", 0.4f},
            {false, "RightArm (3)", 0.4f}, {true, "LeftArm (2)", 0.3f},   {false, "RightArm (2)", 0.3f},
            {true, "LeftArm (1)", 0.2f},   {false, "RightArm (1)", 0.9f},
        };
        self->Begin();
        self->ShowDyingBody();
        while (self && self->m_roarDummy->IsPlaying("death")) co_await NextFrame();
        co_await Seconds(1);
        if (!self) co_return;

        // A plain reference into the dragon, to be used only after self has been checked again.
        const VivOdiController& dragon = *self->m_vivodiController;
        self->ShowArm(dragon.leftArm, "Left");
        self->ShowArm(dragon.rightArm, "Right");
        self->ShowHead();
        self->StartRoutine(self->ExplodeHand(HandOf(dragon.leftArm, "LeftHand"), kLeft));
        // The left hand bursts after 0.75 seconds, which leaves 1.25 seconds before the right one
        // starts.
        co_await Seconds(2);
        if (!self) co_return;
        self->StartRoutine(self->ExplodeHand(HandOf(dragon.rightArm, "RightHand"), kRight));
        co_await Seconds(1.25f);
        for (const Ball& ball : kBalls) {
            // Covers the wait before the loop and those between the joints; the check after the
            // loop covers the last one.
            if (!self) co_return;
            self->StartRoutine(self->ExplodeJoint(ball.isLeft ? dragon.leftArm : dragon.rightArm, ball.name,
                                                  "arm_death_explode", 0.47f, ball.isLeft ? kLeft : kRight,
                                                  ball.delay));
            // A joint bursts 0.47 seconds into its clip, so with a delay of 0.4 or less the next
            // clip starts before this one has burst.
            co_await Seconds(ball.delay);
        }
        if (!self) co_return;
        self->StartRoutine(self->ExplodeShoulder(dragon.leftArm, "LeftShoulder", kLeft, 0.9f));
        co_await Seconds(0.9f);
        if (!self) co_return;
        self->StartRoutine(self->ExplodeShoulder(dragon.rightArm, "RightShoulder", kDown, 1));
        co_await Seconds(1);
        if (!self) co_return;

        const AIAnimator* head = dragon.head->aiAnimator();
        self->Play(dragon.head->aiAnimator(), "death");
        // Taken as the clip starts, and used for the shards 0.7 seconds later.
        const Vector2 shards = head->sprite()->WorldCenter();
        co_await Seconds(0.7f);
        if (!self) co_return;
        self->m_roarDummy->Play("death_body_head_explode");
        SoundLastBlast(*self);
        self->aiAnimator()->PlayVfx("death_big_shake");
        ThrowShards(head->gameObject(), shards);
        co_await Seconds(1.67f);
        if (!self) co_return;
        self->aiAnimator()->PlayVfx("death_slow_shake");
        co_await Seconds(0.66f);
        if (!self) co_return;
        // The fade takes 1.33 seconds but only 0.67 are waited for, so the head disappears and the
        // white begins when the body is about half faded.
        self->StartRoutine(self->FadeBodyCR(1.33f));
        co_await Seconds(0.67f);
        if (!self) co_return;
        dragon.head->renderer()->SetEnabled(false);
        FadeToWhite(0.5f);
        co_await Seconds(0.75f);
        if (!self) co_return;
        // FadeToWhite was given 0.5 seconds and 0.75 have passed, so the camera and the pit tiles
        // change after that time is up.
        self->m_vivodiController->ModifyCamera(false);
        self->m_vivodiController->BlockPitTiles(false);
        co_await Seconds(0.75f);
        if (!self) co_return;

        self->m_vivodiController->IsTransitioning = false;
        self->SpawnBonePile();
        // The callback holds a Ref of its own, because self belongs to this coroutine, which ends
        // here.
        EndBoss(*self->healthHaver(), [dragon = Ref(self->gameObject())] { dragon->Destroy(); });
    }

    void ShowDyingBody() {
        FadeFromWhite(0.5f);
        aiActor()->ToggleRenderers(false);
        m_vivodiController->head->OverrideDesiredPosition = m_vivodiController->HeadPlaceOfDummy() + Vector2(0, 1);
        m_roarDummy->gameObject()->SetActive(true);
        m_roarDummy->renderer()->SetEnabled(true);
        m_roarDummy->Sprite()->SetUsesOverrideMaterial(false);
        m_roarDummy->Play("death");
        aiAnimator()->PlayVfx("roar_shake");
    }

    static AIAnimator* HandOf(GameObject* arm, const std::string& name) {
        return arm->transform()->Find(name)->gameObject()->GetComponent<AIAnimator>();
    }

    // The last two joints are part of the body's picture by now.
    void ShowArm(GameObject* arm, const std::string& side) const {
        // Has to come before the loop below, which switches two of these renderers off again.
        for (Renderer* part : arm->GetComponentsInChildren<Renderer>()) part->SetEnabled(true);
        arm->GetComponent<EngineAnimation>()->Play("VivOdi" + side + "AdvancedDeath");
        AIAnimator* hand = HandOf(arm, side + "Hand");
        hand->spriteAnimator()->SetEnabled(true);
        hand->PlayUntilCancelled("predeath");
        for (const char* joint : {"Arm (5)", "Arm (6)"})
            arm->transform()->Find(side + joint)->gameObject()->GetComponentInChildren<Renderer>()->SetEnabled(false);
    }

    void ShowHead() const {
        AIAnimator* head = m_vivodiController->head->aiAnimator();
        head->renderer()->SetEnabled(true);
        head->spriteAnimator()->SetEnabled(true);
        head->PlayUntilCancelled("predeath");
        head->LockFacingDirection = true;
        m_roarDummy->Sprite()->SetSprite("vivodi_gold_death_body_001");
    }

    // With the collection's own material, which shows no cracks.
    static void Play(AIAnimator* part, const std::string& animation) {
        part->sprite()->SetUsesOverrideMaterial(false);
        part->PlayUntilCancelled(animation);
    }

    void TurnHead(float direction, float duration = -1) const {
        AIAnimator* head = m_vivodiController->head->aiAnimator();
        head->SetFacingDirection(direction);
        // The clip is ended and started again after the facing has changed, so that it plays for
        // the new direction.
        head->EndAnimation();
        head->PlayUntilCancelled("predeath", false, {}, duration);
    }

    static void ThrowShards(GameObject* part, Vector2 place) {
        for (auto* shards : part->GetComponentsInChildren<SpawnShardsOnDeath>()) shards->HandleShardSpawns({}, place);
    }

    void Burst() const {
        aiAnimator()->PlayVfx("death_small_shake");
        Audio::Post("Play_BOSS_burst_01", gameObject());
    }

    // The head turns as the clip begins, 0.75 seconds ahead of the burst; for a joint it turns
    // only after the burst.
    Routine ExplodeHand(Ref<AIAnimator> hand, float headDirection) {
        TurnHead(headDirection);
        Play(hand, "death");
        co_await Seconds(0.75f);
        Burst();
        ThrowShards(hand->gameObject(), hand->sprite()->WorldCenter());
    }

    // The Ref and the strings are taken by value, because the coroutine runs on after the caller's
    // temporaries are gone.
    Routine ExplodeJoint(Ref<GameObject> arm, std::string name, std::string clip, float explosionTime,
                         float headDirection, float postDelay) {
        constexpr float kUsualDelay = 0.3f, kMargin = 0.05f;
        auto* joint = arm->transform()->Find(name)->gameObject()->GetComponentInChildren<spkSpriteAnimator>();
        joint->SetEnabled(true);
        joint->Sprite()->SetUsesOverrideMaterial(false);
        joint->Play(clip);
        co_await Seconds(explosionTime);
        Burst();
        // When the next blast follows closely, the pose is given 0.05 seconds less than the gap: a
        // delay of 0.2 gives 0.15. From 0.3 on, -1 is passed, the same as TurnHead's default.
        TurnHead(headDirection, postDelay < kUsualDelay ? postDelay - kMargin : -1);
    }

    // Not a coroutine itself: it returns the routine of ExplodeJoint, with the burst 0.42 seconds
    // into the clip.
    Routine ExplodeShoulder(Ref<GameObject> arm, std::string name, float headDirection, float postDelay) {
        return ExplodeJoint(arm, name,
                            headDirection > 0 ? "death_shoulder_right_explode" : "death_shoulder_left_explode", 0.42f,
                            headDirection, postDelay);
    }

    Routine FadeBodyCR(float duration) {
        // The override is switched on before the material is fetched, since the colour below is
        // set on that material.
        m_roarDummy->Sprite()->SetUsesOverrideMaterial(true);
        Material* material = m_roarDummy->renderer()->OwnMaterial();
        // Capturing by reference works because this coroutine's frame, which holds material, lives
        // on while it waits here. The part becomes the alpha of a white overlay colour.
        co_await Over(duration, [&](float part) { material->SetColor("_OverrideColor", {1, 1, 1, part}); });
    }

    Ref<spkSpriteAnimator> m_roarDummy;
};
CLASS(AdvancedVivOdiDeathController, VivOdiDeath);
