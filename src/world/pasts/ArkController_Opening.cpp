/*
 * Plays the ark's opening as a chain of coroutines: Open starts the lid and the light, waits for
 * HandleGun to raise the gun and lower it to the interactor, then runs the clockhair scene.
 * GiveGun may raise stopCoopPast on the way, and Open reads that flag afterwards to choose between
 * the clockhair and the end of the run. Input locks and hidden guns are set under one key, so they
 * have to be lifted under the same key. The interactor can vanish during the long waits, so it is
 * tested again before the gun sinks and before it is given.
 */
#include "actors/HealthHaver.h"
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "core/shown/Hud.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "net/GameNetPortal.h"
#include "net/RelayService.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/LoweredShaderQuality.h"
#include "run/OrvikResources.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/pasts/ArkController.h"

// The lid opens, the gun rises in a beam of light and sinks into the player's hands.

static constexpr const char* kReason = "ark";

void ArkController::WhenDestroyed() {
    OrvikBehaviour::WhenDestroyed();
    // Answers the Begin in Open: its result tells whether there is anything to undo, so an
    // untouched ark leaves the cursor and the touch controls alone.
    if (!LoweredShaderQuality::End()) return;  // nobody has opened it
    // Players may leave while the clock hangs over them.
    Hud::CursorOverride.RemoveOverride(kReason);
    // At shutdown the manager may be gone before this object.
    if (GameManager::HasInstance()) InputManagerEx::AniShowTouchControl();
}

Routine ArkController::Open(Ref<PlayerController> interactor) {
    LoweredShaderQuality::Begin();
    // The dead are passed over. The lock lasts through the whole scene; ResetPlayers or the end of
    // Open lifts it.
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player && player->healthHaver()->IsAlive()) player->SetInputOverride(kReason);
    LidAnimator->Play();
    ChestAnimator->Play();
    PoofAnimator->PlayAndDisableObject();
    specRigidbody()->Reinitialize();
    CameraController* camera = GameManager::Instance()->MainCameraController();
    camera->OverrideRecoverySpeed = 2;
    camera->SetManualControl(this, true);
    camera->OverridePosition = ChestCenter() + Vector2(0, 2);
    // Started but not awaited, so the beam can grow while the lid is still moving. The gun waits
    // for the lid alone.
    StartRoutine(HandleLightSprite());
    while (LidAnimator->Playing()) co_await NextFrame();
    co_await HandleGun(interactor);
    co_await Seconds(0.5f);
    if (!stopCoopPast) {
        Pixelator::Instance()->DoFinalNonFadedLayer = true;
        // CoopPastSetting raises this flag when another machine decides the shot. It is lowered
        // before and after the scene, so an old signal can't end a new one.
        stopHandleClockhair = false;
        co_await HandleClockhair(interactor);
        stopHandleClockhair = false;
    }
    if (stopCoopPast)
        OpenDezavazoviv();
    else if (interactor)
        interactor->ClearInputOverride(kReason);
}

// Scale and offset share one smoothed part: halfway the beam has half its height and sits at
// 0.6875, half of kTop; at the end it has full height at 0.
Routine ArkController::HandleLightSprite() {
    constexpr float kTop = 1.375f;
    co_await Seconds(0.5f);
    LightSpriteBeam->GetComponent<Renderer>()->SetEnabled(true);
    co_await Over(1, [&](float part) {
        part = Mathf::SmoothStep(0, 1, part);
        LightSpriteBeam->transform()->SetLocalScale({1, part, 1});
        LightSpriteBeam->transform()->SetLocalPosition({0, Mathf::Lerp(kTop, 0, part)});
        LightSpriteBeam->UpdateZDepth();
    });
}

Routine ArkController::HandleGun(Ref<PlayerController> interactor) {
    constexpr float kRiseTime = 4, kFadeTime = 1, kSinkTime = 2;
    static const ShaderProperty kFlash = "_OverrideColor";
    // The guns stay hidden until LetGoOfGun shows them again with the same reason.
    interactor->ToggleGunRenderers(false, kReason);
    Ref<GameObject> gun = GameObject::Instantiate(GunPrefab, GunSpawnPoint->Position());
    const Transform* picture = gun->transform()->Find("GunThatCanUndoThePast");
    auto* sprite = picture->GetComponent<spkSprite>();
    Material* material = picture->GetComponent<Renderer>()->OwnMaterial();
    sprite->HeightOffGround = 5;
    material->SetColor(kFlash, Color::White());
    const Vector3 top = GunSpawnPoint->Position() + Vector3(0, 6.5f);
    // Moves and scales the gun in one go, then refreshes its depth, which depends on where it now
    // is.
    auto place = [&](Vector3 position, float scale) {
        gun->transform()->SetPosition(position);
        gun->transform()->SetLocalScale(Vector3::One() * scale);
        sprite->UpdateZDepth();
    };

    interactor->ForceIdleFacePoint({1, -1}, false);
    // The gun climbs 6.5 units while its scale goes from 1 to 2; the sinking below starts from
    // exactly that place and size.
    co_await Over(kRiseTime, [&](float part) {
        part = OrvikMathCollege::LinearToSmoothStepInterpolate(0, 1, part);
        place(Vector3::Lerp(GunSpawnPoint->Position(), top, part), 1 + part);
    });
    co_await Seconds(1);
    // Waiting for frame 0 makes the pause hold the animation's first picture during the flash.
    spkSpriteAnimator* animator = sprite->spriteAnimator();
    while (animator->CurrentFrame() != 0) co_await NextFrame();

    animator->Pause();
    Pixelator::Instance()->FadeToColor(0.2f, Color::White(), true, 0.2f);
    co_await Seconds(0.1f);
    if (const Transform* burst = gun->transform()->Find("GTCKTP_Burst")) burst->gameObject()->SetActive(true);
    OrvikInput::DoVibrationForAllPlayers(Vibration::Time::Slow, Vibration::Strength::Medium);
    co_await Seconds(0.2f);
    animator->Resume();
    // The override colour has covered the gun in white since it appeared; lowering its alpha from
    // 1 to 0 brings out the real picture.
    co_await Over(kFadeTime, [&](float part) { material->SetColor(kFlash, {1, 1, 1, 1 - part}); });
    co_await Seconds(2);
    // The hands are read anew at each step, so the gun follows a player who is moved. With the
    // interactor gone the step returns before touching it.
    co_await Over(kSinkTime, [&](float part) {
        if (!interactor) return false;
        part = OrvikMathCollege::SmoothStepToLinearStepInterpolate(0, 1, part);
        const Vector2 hands = interactor->CenterPosition();
        place(Vector3::Lerp(top, Vector3(hands.x, hands.y, top.z - 10), part), 2 - part);
        return true;
    });
    GiveGun(interactor);
    gun->Destroy();
}

// With nobody to take the gun, or with one player left in a networked room, it attaches nothing
// and raises stopCoopPast, which makes Open skip the clockhair.
void ArkController::GiveGun(PlayerController* interactor) {
    const bool isDeserted =
        GameNetPortal::IsMultiplayerMode() && RelayService::Instnace()->GetCurrentRoomPlayerCount() <= 1;
    if (!interactor || isDeserted) {
        stopCoopPast = true;
        return;
    }
    interactor->PlayEffectOnActor(OrvikResources::Load("Global VFX/VFX_Item_Pickup"), {});
    GameObject* held = GameObject::Instantiate(HeldGunPrefab);
    Audio::Post("Play_OBJ_weapon_pickup_01", gameObject());
    auto* sprite = held->GetComponent<spkSprite>();
    sprite->HeightOffGround = 2;
    interactor->sprite()->AttachRenderer(sprite);
    m_heldPastGun = held->transform();
    m_heldPastGun->SetParent(interactor->GunPivot(), false);
    m_heldPastGun->SetLocalRotation({});
    // Shifts the gun by the opposite of its grip, so the grip lands on the pivot: a hand at (0.5,
    // 0.25) puts the gun at (-0.5, -0.25). The parent has to be set first, as these are local
    // positions.
    m_heldPastGun->SetLocalPosition(-m_heldPastGun->Find("PrimaryHand")->LocalPosition());
    sprite->UpdateZDepth();
}
