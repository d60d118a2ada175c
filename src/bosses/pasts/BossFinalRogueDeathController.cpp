/*
 * Plays the great ship's death as two routines side by side. Drift runs on the ship, moves it and
 * holds the camera still; OnDeathExplosionsCR runs on the game manager, so it can outlast the
 * ship, and leads from the explosions through the last blast to the ship's removal and the call to
 * the past. The second routine looks at its reference to the ship again after its waits, since the
 * ship may be gone by then.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/common/BossKillCam.h"
#include "bosses/common/BurstingDeath.h"
#include "bosses/pasts/BossFinalRogueController.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Scene.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "view/Pixelator.h"
#include "view/ScreenShakeSettings.h"
#include "view/camera/CameraController.h"
#include "world/pasts/PilotPastController.h"

// The great ship drifts away burning, and bursts.
class BossFinalRogueDeathController : public BurstingDeath {
public:
    Ref<GameObject> DeathStarExplosionVFX;

private:
    static constexpr float kHeight = 3;  // of the explosions, above the ship

    void BeginDeath() override {
        aiAnimator()->PlayUntilCancelled("die");
        StartRoutine(Drift());
        GameManager::Instance()->StartRoutine(OnDeathExplosionsCR(this));
    }

    Routine Drift() {
        auto* ship = GetComponent<BossFinalRogueController>();
        // The view is taken before the ship moves, since CameraPos depends on the ship's place and
        // would drift along. The lock then ends, or the ship's controller would overwrite the
        // position set below.
        const Vector3 view = ToVector3ZUp(ship->CameraPos());
        ship->EndCameraLock();
        for (;; co_await NextFrame()) {
            GameManager::Instance()->MainCameraController()->OverridePosition = view;
            const float way = OrvikTime::DeltaTime();
            // One unit a second to the right and one down: after 3 seconds the ship is 3 right and
            // 3 lower.
            transform()->SetPosition(transform()->Position() + Vector3(way, -way, 0));
            // The transform was moved directly, so the body has to take up the new place.
            specRigidbody()->Reinitialize();
        }
    }

    // The game manager's, since the ship ends with it.
    static FreeRoutine OnDeathExplosionsCR(Ref<BossFinalRogueDeathController> self) {
        static const ScreenShakeSettings kShake{2, 20, 1, 0, {1, 0}};
        co_await NextFrame();
        if (!self) co_return;
        if (auto* killCam = FindFirst<BossKillCam>()) killCam->ForceCancelSequence();
        CameraController* camera = GameManager::Instance()->MainCameraController();
        // The ship is the key of this shake, and the same key stops it below.
        camera->DoContinuousScreenShake(kShake, self);
        for (PlayerController* player : GameManager::Instance()->AllPlayers())
            if (player) player->SetInputOverride("past");
        co_await Burst(self, kHeight);
        // Without big explosions the white ending is left out, and the ship is removed right after
        // Burst.
        if (self && self->bigExplosionCount > 0) co_await BurstAtLast(self);
        if (!self) co_return;
        camera->StopContinuousScreenShake(self);
        // The death is completed while the ship still exists. The past is told last and is looked
        // up on its own, so that step needs nothing from the ship.
        self->healthHaver()->DeathAnimationComplete();
        self->gameObject()->Destroy();
        if (auto* past = FindFirst<PilotPastController>()) past->OnBossKilled();
    }

    static Routine BurstAtLast(Ref<BossFinalRogueDeathController> self) {
        Pixelator* picture = Pixelator::Instance();
        if (!self->DeathStarExplosionVFX) {
            // Nothing waits for this fade, so the ship is removed while it runs.
            picture->FadeToColor(3, Color::White(), true, 1);
            co_return;
        }
        ShowOnBoss(*self, self->DeathStarExplosionVFX, self->specRigidbody()->HitboxPixelCollider()->UnitCenter(),
                   kHeight);
        Audio::Post("Play_BOSS_queenship_explode_01", self->gameObject());
        SoundLastBlast(*self);
        self->aiActor()->ToggleRenderers(false);  // with its guns and its outline
        co_await Seconds(1);
        picture->FadeToColor(2, Color::White());
        // As long as the fade before it, so the picture is white when the next fade begins. The
        // caller goes on 3 seconds after the blast.
        co_await Seconds(2);
        picture->FadeToColor(2, Color::White(), true, 1);
    }
};
CLASS(BossFinalRogueDeathController, BurstingDeath, DeathStarExplosionVFX);
