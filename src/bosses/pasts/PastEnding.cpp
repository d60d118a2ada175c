/*
 * Supplies the steps of a won run, from leaving the kill camera to the victory page, for a caller
 * to put in order. The routines are to be awaited one after another; the other functions return at
 * once. It keeps no changing state of its own: what the steps leave behind sits in the camera, the
 * Pixelator, the controls and the map. Some of that spans steps, such as the pause button, which
 * RollCredits turns off and OpenVictoryPage turns on again.
 */
#include "bosses/pasts/PastEnding.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/common/BossKillCam.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikCameraUtility.h"
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "core/shown/Book.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "input/InputManagerEx.h"
#include "player/PlayerController.h"
#include "player/PlayerSpaceshipController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "view/Pixelator.h"
#include "view/ScreenShakeSettings.h"
#include "view/TitleDioramaController.h"
#include "view/camera/CameraController.h"
#include "world/debris/DebrisObject.h"
#include "world/pasts/TimeTubeCreditsController.h"

static GameManager& Game() { return *GameManager::Instance(); }
static void FlashFor(float fade, float hold) { Pixelator::Instance()->FadeToColor(fade, Color::White(), true, hold); }

// --- The boss ---

void PastEnding::LeaveKillCam() {
    Pixelator::Instance()->DoMinimap = false;
    GameManager* game = GameManager::Instance();
    // The search is made only while the kill camera runs. Without one, the camera's control is
    // left as it is.
    auto* killCam = BossKillCam::BossDeathCamRunning ? FindFirst<BossKillCam>() : nullptr;
    if (!killCam) return;
    killCam->ForceCancelSequence();
    // Taken after the cancel, so that this setting has the last word.
    game->MainCameraController()->SetManualControl(game->Dungeon(), true, false);  // nothing follows it
}

void PastEnding::Blast(const OrvikBehaviour& boss, GameObject* vfx, Vector2 place) {
    static const ScreenShakeSettings kShake{1.25f, 8, 0.5f, 0.75f};
    Pixelator::Instance()->DoFinalNonFadedLayer = true;
    Game().MainCameraController()->DoScreenShake(kShake, {});
    ShowOnBoss(boss, vfx, place);
    SoundLastBlast(boss);
}

void PastEnding::RemoveBoss(const OrvikBehaviour& boss) {
    // These marks must stand before EndBoss, which carries the death through. The boss is hidden
    // at once, but its object stays until EndBoss calls back.
    boss.aiActor()->StealthDeath = true;
    boss.healthHaver()->persistsOnDeath = true;
    boss.aiActor()->ToggleRenderers(false);
    // The callback may come late, so it holds a reference that turns null with the object, and not
    // the boss itself.
    EndBoss(*boss.healthHaver(), [object = Ref(boss.gameObject())] {
        if (object) object->Destroy();
    });
}

void PastEnding::Flash() { FlashFor(0.15f, 0.15f); }

// --- The credits ---

Routine PastEnding::RollCredits(Vector2 bossCenter) {
    for (DebrisObject* debris : StaticReferenceManager::AllDebris)
        if (debris && Game().MainCameraController()->PointIsVisible(debris->transform()->Position()))
            debris->TriggerDestruction();
    auto credits = New<TimeTubeCreditsController>();
    Pixelator::Instance()->LerpToLetterbox(0.35f, 0.25f);
    co_await Seconds(0.4f);
    // Everything below waits until the credits are over, so the HUD and the pause button are dealt
    // with only then.
    co_await credits->HandleTimeTubeCredits(bossCenter, false, nullptr, -1, true);
    if (Hud* hud = Hud::Instance()) hud->HideCoreUI();
    if (InputManagerEx* controls = InputManagerEx::Instance()) controls->SetPauseBtnActive(false);
    credits->CleanupDize();
    Pixelator::Instance()->DoFinalNonFadedLayer = true;
    OrvikCameraUtility::OverrideAspect = 16.0f / 9;
    // Held in the dungeon's name, and not let go here.
    FloorMap::Instance()->TemporarilyPreventMinimap.Hold(GameManager::Instance()->Dungeon());
    Pixelator::Instance()->LerpToLetterbox(1, 2.5f);
}

Routine PastEnding::DelayBeforeNight() { co_await Seconds(7.5f); }

// --- The past ---

static void PlayOnce(GameObject* effect) {
    if (!effect) return;
    // The object is made active before its animation starts, and goes inactive again when that
    // ends, so it can lie ready in the scene.
    effect->SetActive(true);
    auto* animator = effect->GetComponent<spkSpriteAnimator>();
    animator->PlayAndDisableObject();
    animator->sprite()->UpdateZDepth();
}

// The caller owns the new object and has to destroy it, as HandleSplashBody does.
GameObject* PastEnding::MakeFallingPlayer(PlayerController& player) {
    GameObject* original = OrvikResources::Load("Global Prefabs/TimefallCorpse");
    if (!original) return nullptr;
    GameObject* corpse = GameObject::Instantiate(original, player.sprite()->transform()->Position());
    SetLayerRecursively(corpse, Layers::Unoccluded);
    auto* animator = corpse->GetComponent<spkSpriteAnimator>();
    SpriteOutlineManager::AddOutlineToSprite(animator->sprite(), Color::Black());
    const auto* ship = As<PlayerSpaceshipController>(&player);
    // A player in a spaceship has a library of its own for the fall; others use the one they
    // already have. If it lacks the clip, the shape falls without that animation.
    animator->library = ship ? ship->TimefallCorpseLibrary : player.spriteAnimator()->library;
    if (animator->GetClipByName("timefall")) animator->Play("timefall");
    return corpse;
}

// He falls into the sea before the island.
static Routine HandleSplashBody(Ref<PlayerController> sourcePlayer, Ref<GameObject> splash) {
    constexpr float kFall = 3;
    constexpr Vector3 kFrom(-8, 40);
    Audio::Post("Play_CHR_forever_fall_01", Game().gameObject());
    // A missing or dead player gets neither a fall nor a splash, though the sound of falling has
    // begun.
    if (!sourcePlayer || sourcePlayer->healthHaver()->IsDead()) co_return;
    Ref<GameObject> corpse = PastEnding::MakeFallingPlayer(*sourcePlayer);
    const Vector3 place = splash->transform()->Position();
    Vector3 end = splash->GetComponent<spkBaseSprite>()->WorldCenter();
    // Only x and y change on the way, so the body keeps the depth of the splash.
    end.z = place.z;
    co_await Over(kFall, [&](float part) {
        if (!corpse) return;
        // With the splash at (10, 5) the fall begins at (2, 45) and ends in the middle of the
        // splash's sprite. The body shrinks to a tenth meanwhile, from 1.25 to 0.125, as if it
        // fell away from the viewer.
        corpse->transform()->SetPosition(Vector3::Lerp(place + kFrom, end, part));
        corpse->transform()->SetLocalScale(Vector3::One() * Mathf::Lerp(1.25f, 0.125f, part));
    });
    Audio::Post("Play_CHR_final_splash_01", Game().gameObject());
    PlayOnce(splash);
    if (corpse) corpse->Destroy();
}

Routine PastEnding::ShowShot() {
    co_await Seconds(3);
    FlashFor(0.15f, 0);
    Audio::Post("Play_ENV_final_flash_01", Game().gameObject());
    // The wait matches the first flash, and one more frame parts it from the second.
    co_await Seconds(0.15f);
    co_await NextFrame();
    FlashFor(0.25f, 0.25f);
    Ref<TitleDioramaController> diorama = FindFirst<TitleDioramaController>();
    co_await Seconds(1.25f);
    // The diorama may have gone during the wait. Without it the rest is left out, the last pause
    // too.
    if (!diorama) co_return;
    PlayOnce(diorama->VFX_BulletImpact);
    if (diorama->VFX_TrailParticles) diorama->VFX_TrailParticles->SetActive(true);
    Audio::Post("Play_ENV_final_shot_01", Game().gameObject());
    if (diorama->PastIslandSprite) diorama->PastIslandSprite->SetSprite("marsh_of_tombrel_past_hit_001");
    co_await Seconds(1.25f);
    // The fall takes 3 seconds and is waited for, so the closing pause begins after the splash.
    if (diorama && diorama->VFX_Splash) co_await HandleSplashBody(Game().PrimaryPlayer(), diorama->VFX_Splash);
    co_await Seconds(2);
}

Routine PastEnding::SinkIsland() {
    constexpr float kSunset = 10;
    constexpr Vector3 kDown(0, -60);
    Ref<TitleDioramaController> diorama = FindFirst<TitleDioramaController>();
    // If a part of the picture is missing, the routine ends at once, without the ten seconds of
    // sunset.
    if (!diorama || !diorama->SkyRenderer || !diorama->PastIslandSprite) co_return;
    Ref<Material> sky = diorama->SkyRenderer->OwnMaterial();
    // The sprite's parent is moved, so all that hangs on it sinks too.
    Ref<Transform> island = diorama->PastIslandSprite->transform()->Parent();
    HeldSound::Begin(&Game(), "Play_ENV_island_sink_01");
    co_await Over(kSunset, [&](float part) {
        // Each value runs evenly from day to night. Halfway, _SkyBoost is 0.44 and _CurvePower
        // 0.025.
        sky->SetFloat("_SkyBoost", Mathf::Lerp(0.88f, 0, part));
        sky->SetColor("_OverrideColor", Color::Lerp({1, 0.55f, 0.2f, 1}, {0.05f, 0.08f, 0.15f, 1}, part));
        sky->SetFloat("_CurvePower", Mathf::Lerp(0.3f, -0.25f, part));
        sky->SetFloat("_DitherCohesionFactor", Mathf::Lerp(0.3f, 1, part));
        sky->SetFloat("_StepValue", Mathf::Lerp(0.2f, 0.01f, part));
        // The clamp keeps the island between its start and 60 units below.
        const float depth = Mathf::Clamp01(OrvikMathCollege::SmoothStepToLinearStepInterpolate(0, 1, part));
        if (island) island->SetLocalPosition(kDown * depth);
    });
    // The sound is held for the whole sunset and needs this event to end.
    Audio::Post("Stop_ENV_island_sink_01", Game().gameObject());
}

void PastEnding::OpenVictoryPage() {
    Book::ShowEndOfRun(true);
    if (InputManagerEx* controls = InputManagerEx::Instance()) controls->SetPauseBtnActive(true);
}
