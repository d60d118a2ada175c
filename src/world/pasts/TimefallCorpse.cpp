/*
 * Hides each player who takes part and lets a body fall in his place. LetPlayersFall starts one
 * independent routine for each of them, and HandleTimefallCorpse moves the body to where the
 * tunnel appears on the screen, while FallingShapes changes its look and two Drifts make it sway.
 * The routines share the tube's m_shouldTimefall: once it is false, each body shrinks for a second
 * and is destroyed.
 */
#include "actors/HealthHaver.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Layers.h"
#include "engine/math/Mathf.h"
#include "engine/math/Noise.h"
#include "engine/math/Random.h"
#include "player/PlayerSpaceshipController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "view/camera/CameraController.h"
#include "world/pasts/TimeTubeCreditsController.h"
#include "world/pasts/TunnelThatCanUndoThePast.h"

// How a player falls through the time tube: in his own shape, then in those that he never shows.

namespace {
// What one sees of him, in turn. His own shape may stay a little longer.
class FallingShapes {
public:
    FallingShapes(spkSpriteAnimator* animator, spkSpriteAnimation* hero) : m_animator(animator), m_hero(hero) {}

    void Update() {
        struct Shape {
            const char* clip;
            bool isHeros;
            float lengths;
            float chanceToGoOn;
        };
        static constexpr std::array kShapes{
            Shape{"timefall", true, 1, 0.5f},     Shape{"timefall", true, 1, 0.5f},
            Shape{"timefall_skull", false, 2, 1}, Shape{"timefall_meat", false, 2, 1},
            Shape{"timefall_nerve", false, 2, 1},
        };
        // A clip is never cut short, so a clip that was started elsewhere, such as the shot
        // player's death, also ends before the first shape.
        if (m_animator->Playing()) return;
        const Shape& shape = kShapes[m_index];
        m_animator->library = shape.isHeros ? m_hero : m_generic;
        // A shape of two lengths shows a clip of half a second for one second. A clip that the
        // library lacks is passed over, and the next frame tries again.
        if (const spkSpriteAnimationClip* clip = m_animator->GetClipByName(shape.clip))
            m_animator->PlayForDuration(shape.clip, clip->BaseClipLength() * shape.lengths);
        // The hero's two entries go on with a chance of one half, so each is played twice on
        // average. After the last shape the round begins again.
        if (Random::Value() < shape.chanceToGoOn) m_index = (m_index + 1) % kShapes.size();
    }

private:
    spkSpriteAnimator* m_animator;
    Ref<spkSpriteAnimation> m_hero;
    // Taken from the animator when this object is made, so that must happen before the corpse gets
    // the hero's library. It also needs m_animator to be declared first.
    Ref<spkSpriteAnimation> m_generic = m_animator->library;
    size_t m_index = 0;
};

// Drifts about, -1 to 1.
class Drift {
public:
    float At(float time) const {
        Vector2 place = m_direction * time;
        // The first noise gives -1 to 1 and the second, twice as fast, -0.5 to 0.5. Their sum
        // reaches 1.5 at most, hence the division.
        return (Noise::Perlin(place.x, place.y) * 2 - 1 + (Noise::Perlin(place.x * 2, place.y * 2) - 0.5f)) / 1.5f;
    }

private:
    // A direction of its own leads each Drift through other noise, so sideways and upwards don't
    // move alike.
    Vector2 m_direction = OrvikMathCollege::DegreesToVector(Random::Value() * 360);
};
}  // namespace

static void HidePlayer(PlayerController& player) {
    player.SetIsVisible(false);
    player.SetIsOnFire(false);
    player.CurrentPoisonMeterValue = 0;
    player.ToggleFollowerRenderers(false);
}

void TimeTubeCreditsController::LetPlayersFall(int shotPlayerID) {
    // Set before the routines start, since each one tests it before its first step.
    m_shouldTimefall = true;
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player && (!ForceNoTimefallForCoop || player == GameManager::Instance()->PrimaryPlayer()))
            GameManager::Instance()->StartRoutine(
                HandleTimefallCorpse(this, player, player->PlayerIDX == shotPlayerID));
}

FreeRoutine TimeTubeCreditsController::HandleTimefallCorpse(Ref<TimeTubeCreditsController> tube,
                                                            Ref<PlayerController> sourcePlayer, bool isShotPlayer) {
    GameObject* original = OrvikResources::Load("Global Prefabs/TimefallCorpse");
    // Comes before HidePlayer, so who is dead, or has no corpse to replace him, isn't hidden.
    if (sourcePlayer->healthHaver()->IsDead() || !original) co_return;
    HidePlayer(*sourcePlayer);
    const Vector3 start = sourcePlayer->transform()->Position();
    Ref<GameObject> corpse = GameObject::Instantiate(original, sourcePlayer->sprite()->transform()->Position());
    SetLayerRecursively(corpse, Layers::Unoccluded);
    SpriteOutlineManager::AddOutlineToSprite(corpse->GetComponent<spkBaseSprite>(), Color::Black());

    auto* animator = corpse->GetComponent<spkSpriteAnimator>();
    const auto* ship = As<PlayerSpaceshipController>(sourcePlayer.Get());
    // Must stand before the next line, which replaces the generic library that the constructor
    // keeps.
    FallingShapes shapes(animator, ship ? ship->TimefallCorpseLibrary : sourcePlayer->spriteAnimator()->library);
    animator->library = ship ? ship->TimefallCorpseLibrary : sourcePlayer->spriteAnimator()->library;
    if (isShotPlayer) animator->Play(sourcePlayer->ArmorClip("death_shot"));

    // The shot player heads for the tunnel itself, another one a little beside and below it.
    // Whoever isn't the primary player gets one more in depth, so two bodies don't share the same
    // one.
    Vector3 offset = isShotPlayer ? Vector3() : Vector3(0.25f, -1.25f, 3);
    if (sourcePlayer != GameManager::Instance()->PrimaryPlayer()) offset.z += 1;
    Drift sideways, upwards;
    for (float fall = 0, drift = 0; tube->m_shouldTimefall; co_await NextFrame()) {
        fall += GameManager::INVARIANT_DELTA_TIME;
        drift += OrvikTime::DeltaTime() * 0.25f;
        const CameraController* camera = GameManager::Instance()->MainCameraController();
        // The flag belongs to the tube, so one body that can't go on ends the fall of all.
        if (!tube->m_tunnel || !tube->m_tunnelCamera || !camera || !corpse) {
            tube->m_shouldTimefall = false;
            break;
        }
        // The tunnel is seen by its own camera. Its place in that view is carried over to the main
        // camera, so the body meets it on the screen and not in the world.
        Vector3 end = camera->Camera()->ViewportToWorld(
            tube->m_tunnelCamera->WorldToViewport(tube->m_tunnel->transform()->Position()));
        float way = 6 * tube->m_timefallJitterMultiplier;
        end += offset + Vector3(way * sideways.At(drift), way * upwards.At(drift));
        // The way takes one second. After that the body stays at the end point, which still sways
        // by up to 6 units until the multiplier shrinks.
        corpse->transform()->SetPosition(Vector3::Lerp(start, end, Mathf::SmoothStep(0, 1, Mathf::Clamp01(fall))));
        shapes.Update();
    }
    co_await Over(1, [&](float part) {
        if (corpse) corpse->transform()->SetLocalScale(Vector3::One() * (1 - part));
    });
    if (corpse) corpse->Destroy();
}
