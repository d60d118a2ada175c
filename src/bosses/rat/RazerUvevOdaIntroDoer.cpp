/*
 * Stages the boss's entrance and sets the view for its fight. Init darkens the room, silences the
 * music, blanks the real animators and shows a dummy in their place. DoIntro then plays the
 * lights, makes the dummy glow, swaps it for the machine and starts the theme. EndIntro brings
 * about the same end state from any point, so an intro that is cut short leaves nothing half done.
 * The camera and the global shot heights are changed when the outro position is asked for, and put
 * back by ModifyCamera(false) or on destruction.
 */
#include "bosses/rat/RazerUvevOdaIntroDoer.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "bosses/common/BossScenes.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/shots/Projectile.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

CLASS(RazerUvevOdaIntroDoer, SpecificIntroDoer, head);

static constexpr const char *kNothing = "blank", *kIntro = "intro", *kSilence = "Play_Empty_Event_01";
static constexpr float kFightZoom = 0.66f, kFightHeight = 4;

void RazerUvevOdaIntroDoer::WhenCreated() {
    if (const Transform* dummy = transform()->Find("intro dummy")) m_introDummy = dummy->gameObject();
    if (const Transform* lights = transform()->Find("intro dummy lights"))
        m_introLightsDummy = lights->GetComponent<spkSpriteAnimator>();
}

// The boss's own animator comes first, then its child, then the child's child. Others rely on this
// order: index 2 is the third in the chain.
std::vector<AIAnimator*> RazerUvevOdaIntroDoer::Animators() const {
    std::vector<AIAnimator*> all;
    for (AIAnimator* part = aiAnimator(); part; part = part->ChildAnimator) all.push_back(part);
    return all;
}

// --- In the dark ---

void RazerUvevOdaIntroDoer::Init() {
    if (std::exchange(m_initialized, true)) return;
    DimFloor();
    aiActor()->parentRoom->BecomeTerrifyingDarkRoom(0, 0.1f, 1, kSilence);
    HeldSound::Begin(this, "Play_BOSS_RatMech_Ambience_01");
    // Applied again after the room's own darkening, so that these values stand whatever that call
    // did to the floor's light.
    DimFloor();
    // The blank animation runs until it is cancelled. ShowMachine ends it by the same name.
    for (AIAnimator* part : Animators()) part->PlayUntilCancelled(kNothing, false, {}, -1, true);
    m_introDummy->SetActive(true);
    GameManager::Instance()->StartRoutine(StopMusic(this));
}

void RazerUvevOdaIntroDoer::DimFloor() const {
    constexpr float kDim = 0.1f;
    Dungeon* floor = GameManager::Instance()->Dungeon();
    floor->OverrideAmbientLight = true;
    const Color light = aiActor()->parentRoom->area->runtimePrototypeData->customAmbient;
    // A tenth of the room's own ambient color, alpha included: a red of 0.5 becomes 0.05.
    floor->OverrideAmbientColor = Color(light.r * kDim, light.g * kDim, light.b * kDim, light.a * kDim);
}

// Some of it may begin only now.
FreeRoutine RazerUvevOdaIntroDoer::StopMusic(Ref<RazerUvevOdaIntroDoer> self) {
    constexpr int kFrames = 3;
    // Ends as soon as StartMusic has set its flag, since another stop event would cut off the
    // boss's theme as well.
    for (int i = 0; i < kFrames && self && !self->m_musicStarted; ++i) {
        Audio::Post("Stop_MUS_All", self->gameObject());
        co_await NextFrame();
    }
}

void RazerUvevOdaIntroDoer::PlayerWalkedIn(PlayerController* player, SpecificIntroDoer::Animators& animators) {
    SpecificIntroDoer::PlayerWalkedIn(player, animators);
    // This may be called for more than one player. Init does its work only the first time.
    Init();
}

// --- It wakes ---

void RazerUvevOdaIntroDoer::StartIntro(SpecificIntroDoer::Animators& animators) {
    const std::vector<AIAnimator*> parts = Animators();
    if (parts.size() > 2) {  // of the others the intro itself takes care
        animators.emplace_back(parts[2]->spriteAnimator());
        // Switched off here and on again in OnCleanup. Both test the length of the chain in the
        // same way, so a shorter one is left alone.
        parts[2]->spriteAnimator()->SetEnabled(false);
    }
    if (m_introLightsDummy) animators.emplace_back(m_introLightsDummy);
    StartRoutine(DoIntro());
}

Routine RazerUvevOdaIntroDoer::DoIntro() {
    constexpr float kPowerUpTime = 1, kGlow = 0.5f;
    m_introDummy->SetActive(true);
    m_introLightsDummy->gameObject()->SetActive(true);
    m_introLightsDummy->Play("intro_light");
    // The waits of this routine use invariant time, so they don't hang on the speed of the game's
    // own clock.
    co_await InvariantSeconds(m_introLightsDummy->currentClip->BaseClipLength());
    co_await Over(kPowerUpTime, InvariantTime, [&](float part) {
        // The share runs up to 1, so the glow rises to 0.5 within a second; halfway it is 0.25.
        m_introDummy->GetComponent<Renderer>()->values.SetFloat("_ValueMinimum", kGlow * part);
    });
    ShowMachine();
    aiAnimator()->PlayUntilCancelled(kIntro);
    StartMusic();
    co_await InvariantSeconds(aiAnimator()->CurrentClipLength());
    // The animation would run until cancelled, so it is ended by hand after one length of its
    // clip.
    aiAnimator()->EndAnimationIf(kIntro);
    m_isFinished = true;
}

void RazerUvevOdaIntroDoer::ShowMachine() {
    m_introDummy->SetActive(false);
    m_introLightsDummy->gameObject()->SetActive(false);
    for (AIAnimator* part : Animators()) part->EndAnimationIf(kNothing);
}

void RazerUvevOdaIntroDoer::StartMusic() {
    // DoIntro and EndIntro both come here, and the flag lets only the first of them start the
    // theme. It also tells StopMusic to end.
    if (!std::exchange(m_musicStarted, true))
        GameManager::Instance()->DungeonMusicController()->SwitchToBossMusic("Play_MUS_Rat_Theme_02", gameObject());
}

void RazerUvevOdaIntroDoer::OnCleanup() {
    if (const std::vector<AIAnimator*> parts = Animators(); parts.size() > 2)
        parts[2]->spriteAnimator()->SetEnabled(true);
    SpecificIntroDoer::OnCleanup();
}

void RazerUvevOdaIntroDoer::EndIntro() {
    // Stops DoIntro wherever it stands, before its results are set below; otherwise it could go on
    // and play the intro again. StopMusic belongs to the game manager and isn't reached by this,
    // but StartMusic's flag ends it.
    StopAllRoutines();
    aiAnimator()->EndAnimationIf(kIntro);
    ShowMachine();
    Dungeon* floor = GameManager::Instance()->Dungeon();
    floor->OverrideAmbientLight = false;
    aiActor()->parentRoom->EndTerrifyingDarkRoom(1, 0.1f, 1, kSilence);
    // Cleared once more after the room's darkness has been ended, so that the override is off
    // whatever that call did.
    floor->OverrideAmbientLight = false;
    StartMusic();
    m_isFinished = true;
}

// --- The view of the fight ---

std::optional<Vector2> RazerUvevOdaIntroDoer::OverrideOutroPosition() {
    // Being asked for the position is the sign that the fight's view is due. The empty result
    // names no position.
    ModifyCamera(true);
    return {};
}

void RazerUvevOdaIntroDoer::ModifyCamera(bool value) {
    GameManager* game = GameManager::InLevel();
    // Asking twice for the same state does nothing, so the focus on the head isn't set up again.
    if (!game || m_isCameraModified == value) return;
    if (!value) return ModeiflyCameraForNet();
    m_isCameraModified = true;
    FightView::ShowRoom(head, true, kFightZoom);
    game->MainCameraController()->controllerCamera.isTransitioning = false;
    Projectile::SetGlobalProjectileDepth(kFightHeight);
    BasicBeamController::SetGlobalBeamHeight(kFightHeight);
}

void RazerUvevOdaIntroDoer::ModeiflyCameraForNet() {
    // This also runs from WhenDestroyed, when the game manager may already be gone. The shot
    // heights below are global and are reset even without a camera.
    CameraController* camera = GameManager::HasInstance() ? GameManager::Instance()->MainCameraController() : nullptr;
    if (camera) {
        camera->HoldZoom(head, 1);
        camera->SetZoomScaleImmediate();
        if (head) camera->RemoveFocusPoint(head);
    }
    Projectile::ResetGlobalProjectileDepth();
    BasicBeamController::ResetGlobalBeamHeight();
    // Lets a later ModifyCamera(true) work again, and makes a later ModifyCamera(false) return
    // early.
    m_isCameraModified = false;
}

void RazerUvevOdaIntroDoer::WhenDestroyed() {
    ModeiflyCameraForNet();
    SpecificIntroDoer::WhenDestroyed();
}
