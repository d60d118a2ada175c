#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/audio/Audio.h"
#include "net/GameNetPortal.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "view/ScreenShakeSettings.h"
#include "view/camera/CameraController.h"
#include "view/lights/AdditionalOrvikLight.h"

// The king dies in explosions; his throne falls, and stays. Others who die like him have none.
class ZivudaZivaDeathController : public OrvikBehaviour {
public:
    std::vector<Ref<GameObject>> explosionVfx;
    float explosionMidDelay = 0.3f;
    int explosionCount = 10;
    Ref<GameObject> bigExplosionVfx;
    int bigExplosionCount = 1;  // the others around the first
    ScreenShakeSettings bigExplosionShake{0.8f, 8, 0.4f, 0.4f};
    float throneFallDelay = 1;
    Ref<GameObject> thronePrefab;

    void WhenStarted() override {
        healthHaver()->ManualDeathHandling = true;
        healthHaver()->OnPreDeath.Add<&ZivudaZivaDeathController::OnBossDeath>(this);
    }

private:
    void OnBossDeath(Vector2) {
        aiAnimator()->PlayUntilCancelled("death", true);
        GameManager::Instance()->StartRoutine(LeaveInTheEnd(this, thronePrefab, transform()->Position()));
    }

    // Online, the host's word that the boss is gone may come before he has fallen here. His throne stays all the same.
    static FreeRoutine LeaveInTheEnd(Ref<ZivudaZivaDeathController> self, Ref<GameObject> throne, Vector3 place) {
        const Ref<Dungeon> floor = GameManager::Instance()->Dungeon();
        co_await OnDeathExplosionsCR(self);
        if (self)
            self->LeaveTheThrone();
        else if (GameNetPortal::IsMultiplayerMode() && floor && floor == GameManager::Instance()->Dungeon())
            PutThrone(throne, place);
    }

    // The routine is the game manager's, and ends by itself should the boss go before.
    static Routine OnDeathExplosionsCR(Ref<ZivudaZivaDeathController> self) {
        constexpr float kPadding = 0.2f;
        Ref<PixelCollider> body = self->specRigidbody()->HitboxPixelCollider();
        for (int i = 0; i < self->explosionCount; ++i) {
            ExplodeSomewhereOnBoss(*self, self->explosionVfx, kPadding,
                                   self->explosionMidDelay * static_cast<float>(self->explosionCount - i));
            co_await Seconds(self->explosionMidDelay);
            if (!self) co_return;
        }
        self->ExplodeAtLast(body->UnitCenter());
        if (AIAnimator* child = self->aiAnimator()->ChildAnimator) child->gameObject()->SetActive(false);
        co_await Seconds(self->throneFallDelay);
        if (!self) co_return;
        self->aiAnimator()->PlayUntilFinished("throne_fall");
        while (self && self->aiAnimator()->IsPlaying("throne_fall")) co_await NextFrame();
    }

    void ExplodeAtLast(Vector2 center) const {
        constexpr float kRadius = 2;
        ShowOnBoss(*this, bigExplosionVfx, center);
        for (int i = 1; i < bigExplosionCount; ++i)
            ShowOnBoss(*this, bigExplosionVfx,
                       center + OrvikMathCollege::DegreesToVector(360.0f * i / (bigExplosionCount - 1), kRadius));
        SoundLastBlast(*this);
        GameManager::Instance()->MainCameraController()->DoScreenShake(bigExplosionShake, center);
    }

    // His reward stands neither in the throne nor behind it.
    static void KeepFree(const spkBaseSprite& throne) {
        const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
        const IntVector2 first = ToIntVector2(throne.WorldBottomLeft()), last = ToIntVector2(throne.WorldTopRight());
        for (int x = first.x; x <= last.x; ++x)
            for (int y = first.y; y <= last.y; ++y)
                if (CellData* cell = floor.GetCellSafe(x, y)) cell->PreventRewardSpawn = true;
    }

    static void PutThrone(const GameObject* prefab, Vector3 place) {
        if (!prefab) return;
        GameObject* throne = GameObject::Instantiate(prefab, place);
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(
            throne->GetComponent<SpeculativeRigidbody>());
        KeepFree(*throne->GetComponent<spkBaseSprite>());
    }

    void LeaveTheThrone() {
        for (const auto* light : gameObject()->GetComponentsInChildren<AdditionalOrvikLight>()) {
            GameObject* lamp = GameObject::Create("zivuda ziva light");
            lamp->transform()->SetPosition(ToVector3ZUp(sprite()->WorldCenter()));
            auto* copy = lamp->AddComponent<AdditionalOrvikLight>();
            copy->LightColor = light->LightColor;
            copy->LightIntensity = light->LightIntensity;
            copy->LightRadius = light->LightRadius;
            copy->Initialize();
        }
        PutThrone(thronePrefab, transform()->Position());
        aiActor()->StealthDeath = true;
        healthHaver()->persistsOnDeath = true;
        if (GameNetPortal::IsMultiplayerMode()) aiActor()->ToggleRenderers(false);
        EndBoss(*healthHaver(), [king = Ref(gameObject())] { king->Destroy(); });
    }
};
CLASS(ZivudaZivaDeathController, OrvikBehaviour, explosionVfx, explosionMidDelay, explosionCount, bigExplosionVfx,
      bigExplosionCount, bigExplosionShake, throneFallDelay, thronePrefab);
