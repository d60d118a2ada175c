/*
 * Replaces the usual end of two bosses with longer scenes. Each controller asks for manual death
 * handling when it starts and waits for OnPreDeath; its handler unsubscribes, plays the death
 * animation and starts a routine on an object other than the boss. Such a routine can outlive the
 * boss, so it holds a Ref and tests it after waiting. Virere is stripped of its fighting parts and
 * handed to a room's director, while Vazer's explosions and fades lead to the ending of the past.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/common/BossKillCam.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "core/Vector3Extensions.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/Helplessness.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "view/ScreenShakeSettings.h"
#include "view/camera/CameraController.h"
#include "world/pasts/BulletPastRoomController.h"
#include "world/pasts/PastStage.h"

// The ends of the two bosses of the bullet's past, which go on for a while after their deaths.

static constexpr float kKillCamTime = 5;

static void EndKillCam() {
    // There may be no kill cam running, in which case there is nothing to cut short.
    if (auto* killCam = FindFirst<BossKillCam>()) killCam->ForceCancelSequence();
}

// What is left of Virere has something to say.
class VirereDeathController : public OrvikBehaviour {
public:
    void WhenStarted() override {
        healthHaver()->ManualDeathHandling = true;
        healthHaver()->OnPreDeath.Add<&VirereDeathController::OnBossDeath>(this);
        healthHaver()->OverrideKillCamTime = kKillCamTime;
    }

private:
    void OnBossDeath(Vector2) {
        // Unsubscribes first, so that a second OnPreDeath can't start the scene twice.
        healthHaver()->OnPreDeath.Remove<&VirereDeathController::OnBossDeath>(this);
        if (const AIAnimator* child = aiAnimator()->ChildAnimator) child->gameObject()->SetActive(false);
        aiAnimator()->PlayUntilCancelled("death", true);
        SoundLastBlast(*this);
        GameManager::Instance()->StartRoutine(HandlePostDeathExplosionCR(this));
    }

    static FreeRoutine HandlePostDeathExplosionCR(Ref<VirereDeathController> self) {
        co_await NextFrame();
        // The boss may have been destroyed during the frame of waiting.
        if (!self) co_return;
        EndKillCam();
        self->aiActor()->StealthDeath = true;
        // The object is still needed after death: LeaveTheStage passes its transform to the room
        // and runs the routine on it.
        self->healthHaver()->persistsOnDeath = true;
        EndBoss(*self->healthHaver(), [self] { self->LeaveTheStage(); });
    }

    void LeaveTheStage() {
        // Renderers and body are switched off through components, so this has to come before the
        // actor is destroyed below.
        aiActor()->ToggleRenderers(false);
        specRigidbody()->SetEnabled(false);
        for (Component* part : std::initializer_list<Component*>{GetComponent<SpecificIntroDoer>(), aiActor(),
                                                                 healthHaver(), behaviorSpeculator()})
            if (part) GameObject::Destroy(part);
        // Comes after the removal, so that the cache doesn't keep the components just destroyed.
        RegenerateCache();
        // Without a director for that room the scene ends here, with the boss hidden.
        if (auto* director = BulletPastRoomController::Find(BulletPastRoomController::BulletRoomCategory::ROOM_C))
            StartRoutine(director->HandleVirereDeath(transform()));
    }
};
CLASS(VirereDeathController, OrvikBehaviour);

// Vazer goes out, and with him the fire of the hall.
class VazerDeathController : public OrvikBehaviour {
public:
    std::vector<Ref<GameObject>> explosionVfx;
    // Times explosionCount this is the length of the explosions, 3 s by default. Keep it above the
    // 2 s of the fade to white, or LieStill changes the scene before it is covered.
    float explosionMidDelay = 0.3f;
    int explosionCount = 10;

    void WhenStarted() override {
        healthHaver()->ManualDeathHandling = true;
        healthHaver()->OnPreDeath.Add<&VazerDeathController::OnBossDeath>(this);
        healthHaver()->OverrideKillCamTime = kKillCamTime;
    }

private:
    void OnBossDeath(Vector2) {
        healthHaver()->OnPreDeath.Remove<&VazerDeathController::OnBossDeath>(this);
        behaviorSpeculator()->InterruptAndDisable();  // an attack would show its own pictures
        // Overriding with no velocity keeps the boss where it died.
        aiActor()->BehaviorOverridesVelocity = true;
        aiActor()->BehaviorVelocity = {};
        aiAnimator()->PlayUntilCancelled("death", true);
        GameManager::Instance()->Dungeon()->StartRoutine(HandleBossDeath(this));  // it ends with the floor
        Audio::Post("Play_BOSS_dizeB_explode_01", gameObject());
    }

    static FreeRoutine HandleBossDeath(Ref<VazerDeathController> self) {
        static const ScreenShakeSettings kShake{2, 20, 1, 0, {1, 0}};
        CameraController* camera = GameManager::Instance()->MainCameraController();
        Pixelator* picture = Pixelator::Instance();
        camera->DoContinuousScreenShake(kShake, self);
        // Tests the boss anew after each wait, since it can vanish between two explosions.
        for (int i = 0; self && i < self->explosionCount; ++i) {
            ExplodeSomewhereOnBoss(*self, self->explosionVfx, 0.5f,
                                   self->explosionMidDelay * static_cast<float>(self->explosionCount - i), 3);
            if (i == 0) picture->FadeToColor(2, Color::White());
            co_await Seconds(self->explosionMidDelay);
        }
        if (!self) co_return;
        camera->StopContinuousScreenShake(self);
        SoundLastBlast(*self);
        EndKillCam();
        // Done while the picture is white, so that nobody sees players and Hud vanish and the boss
        // change its pose.
        self->LieStill();
        picture->FadeToColor(0.5f, Color::White(), true);
        // From here on the routine no longer needs the boss: if it goes, the fades and the ending
        // still follow, and only the last step is skipped.
        co_await Seconds(7.3f);
        const Color grey(0.8f, 0.8f, 0.8f);
        picture->FadeToColor(1, grey);
        co_await Seconds(1);
        picture->FadeToColor(0.6f, grey, true);
        co_await Seconds(1.6f);
        picture->FadeToBlack(2);
        co_await Seconds(2);
        // Undoes the hiding in LieStill; the screen is black by now, and the ending needs the
        // players visible.
        for (PlayerController* player : PlayersHere()) player->SetIsVisible(true);
        for (BulletPastRoomController* room : FindAll<BulletPastRoomController>()) room->TriggerBulletmanEnding();
        // Manual handling left the death open, so it is completed here, after the ending has been
        // triggered.
        if (self) self->healthHaver()->DeathAnimationComplete();
    }

    void LieStill() const {
        constexpr float kShadowRise = 0.625f;
        for (PlayerController* player : PlayersHere()) {
            // Held for the rest of the floor, so that the players can't act while unseen.
            HoldUntilNextFloor(*player);
            player->SetIsVisible(false);
        }
        Hud::Hide();
        PastCameraUtility::HoldCamera(true, false);
        PastStage::LookAt(sprite()->WorldCenter());
        aiAnimator()->PlayUntilCancelled("postdeath");
        if (GameObject* shadow = aiActor()->ShadowObject) {
            shadow->transform()->SetPosition(shadow->transform()->Position() + Vector3(0, kShadowRise, 0));
            shadow->SetActive(false);
        }
    }
};
CLASS(VazerDeathController, OrvikBehaviour, explosionVfx, explosionMidDelay, explosionCount);
