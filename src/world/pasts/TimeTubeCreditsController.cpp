/*
 * Plays the end of a past as one long routine: the world decays around a point and uncovers a
 * tunnel, the players' bodies fall towards it, the credits roll or are skipped, and the tunnel
 * breaks. HandleTimeTubeCredits keeps the order; the other routines are its steps. They share
 * m_elapsed, the clock of the decay, and m_shouldTimefall, which keeps the bodies falling until a
 * shatter step clears it. The tunnel and the diorama can be made beforehand and wait, inactive, in
 * static references; otherwise they are made when needed.
 */
#include "world/pasts/TimeTubeCreditsController.h"

#include "core/OrvikCameraUtility.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Shader.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "input/InputManagerEx.h"
#include "net/GameNetPortal.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/RunFloor.h"
#include "run/StaticReferenceManager.h"
#include "text/StringTableManager.h"
#include "view/Pixelator.h"
#include "view/TitleDioramaController.h"
#include "view/camera/CameraController.h"
#include "world/debris/DebrisObject.h"
#include "world/explosions/Exploder.h"
#include "world/pasts/CreditsRoll.h"
#include "world/pasts/EndTimesNebulaController.h"
#include "world/pasts/TunnelThatCanUndoThePast.h"

CLASS(TimeTubeCreditsController, Object);

static constexpr const char* kReason = "time tube";
static constexpr float kDecayTime = 3;
static const ShaderProperty kTubiness = "_Tubiness";
static bool s_hidesControls = false;  // until the next level

static GameManager& Game() { return *GameManager::Instance(); }
static Pixelator* Picture() { return Pixelator::Instance(); }
static bool IsInPast() { return Game().CurrentLevelOverrideState() == GameManager::LevelOverrideState::CHARACTER_PAST; }

// --- Made in advance ---

static GameObject* MakeTunnel() {
    GameObject* original = OrvikResources::Load("Global Prefabs/ModTunnel_02");
    return original ? GameObject::Instantiate(original, Vector3(-100, -700)) : nullptr;
}

static GameObject* MakeDiorama() {
    GameObject* original =
        OrvikResources::Load(GameManager::IsZoruvezadePast ? "TombrelTruePastDiorama" : "TombrelPastDiorama");
    if (!original) return nullptr;
    GameObject* copy = GameObject::Instantiate(original, original->transform()->Position());
    auto* diorama = copy->GetComponentInChildren<TitleDioramaController>();
    // The object that carries the controller is returned, not the root of the copy, so this is the
    // one that gets switched off and on. Without a controller the root takes its place.
    return diorama ? diorama->gameObject() : copy;
}

static GameObject* Keep(GameObject* object) {
    if (object) object->SetActive(false);
    return object;
}

void TimeTubeCreditsController::AcquireTunnelInstanceInAdvance() { PreAcquiredTunnelInstance = Keep(MakeTunnel()); }
void TimeTubeCreditsController::AcquirePastDioramaInAdvance() { PreAcquiredPastDiorama = Keep(MakeDiorama()); }

void TimeTubeCreditsController::ClearPerLevelData() {
    PreAcquiredTunnelInstance = nullptr;
    PreAcquiredPastDiorama = nullptr;
    // Whoever fell through it has arrived.
    IsTimeTubing = false;
    // The exchange reads and clears the flag in one go, so the touch controls are shown here only
    // if HideControls has run since the last call.
    if (std::exchange(s_hidesControls, false)) InputManagerEx::AniShowTouchControl();  // online until then
    GlobalShaderValues().SetFloat(kTubiness, 0);
}

// --- The whole of it ---

Routine TimeTubeCreditsController::HandleTimeTubeCredits(Vector2 decayCenter, bool skipCredits,
                                                         Ref<spkSpriteAnimator> optionalAnimatorToDisable,
                                                         int shotPlayerID, bool quickEndShatter) {
    // Keeps a reference in the coroutine's frame, since the members are used again after each
    // wait.
    Ref<TimeTubeCreditsController> self = this;
    m_decayCenter = decayCenter;
    m_animatorToDisable = optionalAnimatorToDisable;
    IsTimeTubing = true;
    HideControls();
    BeginDecay();
    OpenTunnel();
    co_await NextFrame();

    Game().FlushMusicAudio();
    Audio::Post("Play_MUS_Anthem_Winner_Short_01", Game().gameObject());
    Audio::Post("Play_ENV_time_shatter_01", Game().gameObject());
    co_await NextFrame();

    LetPlayersFall(shotPlayerID);
    // The decay is timed from here. Until now its radius has stood still at -1.
    m_elapsed = 0;
    const PlayerController* player = Game().PrimaryPlayer();
    // The radius that UpdateDecay heads for.
    m_decayPower = player && player->characterIdentity == PlayableCharacters::Convict && IsInPast() ? 3.5f : 2.5f;
    m_isNebulaActive = Game().CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES ||
                       RunFloor::Current().Has(FloorTrait::LastBoss);
    co_await (skipCredits ? WaitForDecay() : RollCredits());

    if (Picture()) Picture()->ClearFreezeFrame();
    co_await (quickEndShatter ? ShatterBeforeDiorama() : ShatterBeforePanel(skipCredits));
    // In multiplayer the touch controls stay hidden until ClearPerLevelData.
    if (!GameNetPortal::IsMultiplayerMode()) ShowControls();
    IsTimeTubing = false;
}

void TimeTubeCreditsController::HideControls() {
    OnBegun();
    Game().ShowAllUI(false);
    Hud::Hide();
    GamePause::Forbid(Game().Dungeon());
    s_hidesControls = true;
    if (InputManagerEx* controls = InputManagerEx::Instance()) controls->SetPauseBtnActive(false);
    InputManagerEx::AniHideTouchControl({InputManagerEx::ButtonTarget::RightBumper},
                                        {InputManagerEx::AnalogTarget::RightStick4});
    for (PlayerController* player : Game().AllPlayers())
        if (player) player->SetInputOverride(kReason);
}

void TimeTubeCreditsController::ShowControls() {
    if (InputManagerEx* controls = InputManagerEx::Instance()) controls->SetPauseBtnActive(true);
    Game().ShowAllUI(true);
    InputManagerEx::AniShowTouchControl(false);
}

// --- The world decays, and the tunnel is seen behind it ---

void TimeTubeCreditsController::BeginDecay() {
    GlobalShaderValues().SetFloat(kTubiness, 1);
    if (!Picture()) return;
    Picture()->DoOcclusionLayer = false;
    m_decayMaterial = New<Material>(ShaderCache::Acquire("Orvik/Internal/WorldDecay"));
    m_decayMaterial->SetTexture("_NoiseTex", OrvikResources::Load<Texture>("Global VFX/shatter_mask"));
    // UpdateDecay begins with the same radius, so the picture doesn't jump when the clock starts.
    SetDecayRadius(m_decayCenter, -1);
    // The pass stays in place when HandleTimeTubeCredits has ended; CleanupDize takes it out.
    Picture()->AdditionalCoreStackRenderPass = m_decayMaterial;
}

void TimeTubeCreditsController::SetDecayRadius(Vector2 center, float radius) {
    static const ShaderProperty kWaveCenter = "_WaveCenter";
    // The centre is turned from world into screen coordinates at each call, so the decay keeps its
    // place when the camera moves. Without a material, as after CleanupDize, nothing happens.
    if (m_decayMaterial) m_decayMaterial->SetVector(kWaveCenter, Exploder::GetCenterPointInScreenUV(center, 0, radius));
}

void TimeTubeCreditsController::CleanupDize() {
    if (Picture()) Picture()->AdditionalCoreStackRenderPass = nullptr;
    m_decayMaterial = nullptr;
}

void TimeTubeCreditsController::OpenTunnel() {
    GameObject* tunnel = PreAcquiredTunnelInstance ? PreAcquiredTunnelInstance.Get() : MakeTunnel();
    PreAcquiredTunnelInstance = nullptr;
    // Then m_tunnel stays null: the bodies stop falling at once, and the shatter steps leave the
    // tunnel out.
    if (!tunnel) return;
    tunnel->SetActive(true);
    m_tunnel = tunnel->GetComponentInChildren<TunnelThatCanUndoThePast>();
    m_tunnelCamera = tunnel->GetComponentInChildren<Camera>();
    if (Picture()) Picture()->AdditionalPreBGCamera = m_tunnelCamera;
}

void TimeTubeCreditsController::UpdateDecay() {
    const spkSpriteAnimator* animator = m_animatorToDisable;
    // Frames count from 0, so a clip of 8 frames is hidden at frame 7. Only the renderer is
    // switched off; the object remains.
    if (animator && animator->currentClip && animator->CurrentFrame() + 1 >= std::ssize(animator->currentClip->frames))
        animator->GetComponent<Renderer>()->SetEnabled(false);
    SetDecayRadius(m_decayCenter,
                   OrvikMathCollege::LinearToSmoothStepInterpolate(-1, m_decayPower, m_elapsed / kDecayTime));
    // The order of the tests matters: the flag is taken only after the three seconds, and is false
    // from then on, so the nebula is looked for a single time.
    if (m_elapsed <= kDecayTime || !std::exchange(m_isNebulaActive, false)) return;
    if (auto* nebula = FindFirst<EndTimesNebulaController>()) nebula->BecomeInactive(true);
}

void TimeTubeCreditsController::ClearDebris() {
    const CameraController* camera = Game().MainCameraController();
    if (!camera) return;
    // Goes through a copy, since destroying debris may change the list. An entry can have become
    // null by its turn, hence the test.
    for (DebrisObject* debris : std::vector<Ref<DebrisObject>>(StaticReferenceManager::AllDebris.begin(),
                                                               StaticReferenceManager::AllDebris.end()))
        if (debris && camera->PointIsVisible(XY(debris->transform()->Position()))) debris->TriggerDestruction();
}

Routine TimeTubeCreditsController::WaitForDecay() {
    // Shorter than kDecayTime, so the radius gets through about two thirds of its time, and the
    // nebula, which waits for all of it, is left as it is.
    constexpr float kLength = 2;
    for (; m_elapsed <= kLength; co_await NextFrame()) {
        m_elapsed += OrvikTime::DeltaTime();
        UpdateDecay();
    }
}

// --- The credits; who holds anything makes them fly past ---

Routine TimeTubeCreditsController::RollCredits() {
    constexpr float kPixelsPerSecond = 35;
    CreditsRoll credits;
    credits.Show();
    bool isInPast = IsInPast();
    for (float held = 0; !credits.IsOver(); co_await NextFrame()) {
        // Grows to 1 within a second of holding and drops to 0 at once on release. After half a
        // second it is 0.5, halfway between the normal and the hurried speed. The decay runs on
        // the same hurried time.
        held = CreditsRoll::IsHurried() ? std::min(held + OrvikTime::DeltaTime(), 1.0f) : 0;
        float time = OrvikTime::DeltaTime() * Mathf::Lerp(1, CreditsRoll::HurriedSpeed(), held);
        m_elapsed += time;
        UpdateDecay();
        // The frozen picture keeps its full power for three seconds and loses it over the next
        // three: at 4.5 it is 1 - 1.5 / 3 = 0.5.
        if (isInPast && Picture())
            Picture()->SetFreezeFramePower(Mathf::Clamp01(1 - (m_elapsed - kDecayTime) / kDecayTime));
        // The text waits until one second after the decay. From then on a frame of 0.02 seconds
        // moves it by 0.7 pixels at normal speed.
        if (m_elapsed > kDecayTime + 1) credits.Scroll(time * kPixelsPerSecond);
    }
    credits.Remove();
}

// --- The tunnel breaks ---

static qvControl* AddCompletePanel() {
    Hud* hud = Hud::Instance();
    const PlayerController* player = Game().PrimaryPlayer();
    if (!hud || !player) return nullptr;
    bool isPastKilled = GameStatsManager::Instance()->GetCharacterSpecificFlag(
        player->characterIdentity, CharacterSpecificTombrelFlags::KILLED_PAST);
    GameObject* original = OrvikResources::Load(isPastKilled ? "Global Prefabs/PastGameCompletePanel"
                                                             : "Global Prefabs/StandardGameCompletePanel");
    qvControl* panel = original ? hud->Manager()->AddPrefab(original) : nullptr;
    if (!panel) return nullptr;
    panel->SetOpacity(0);
    panel->BringToFront();
    panel->PerformLayout();
    return panel;
}

Routine TimeTubeCreditsController::ShatterBeforePanel(bool skipCredits) {
    constexpr float kFadeTime = 6;
    if (m_tunnel) m_tunnel->Shatter();
    Audio::Post("Play_ENV_tunnel_break_01", Game().gameObject());
    Ref<qvControl> panel = skipCredits ? nullptr : AddCompletePanel();
    GlobalShaderValues().SetFloat(kTubiness, 0);
    // The panel takes six seconds to appear, so after the credits it stands in full for the last
    // four. Without credits there is no panel to wait for.
    float length = skipCredits ? 4 : 10;
    co_await During(length, [&](float, float elapsed) {
        m_timefallJitterMultiplier = Mathf::Lerp(1, 0, elapsed / kFadeTime);
        if (panel) panel->SetOpacity(Mathf::Clamp01(elapsed / kFadeTime));
        // A body needs one second to shrink away once the flag is cleared. That happens after 9 of
        // 10 seconds, or 3 of 4, so the bodies are gone when the routine ends.
        if (elapsed > length - 1) m_shouldTimefall = false;
    });
    m_shouldTimefall = false;
}

Routine TimeTubeCreditsController::ShatterBeforeDiorama() {
    constexpr float kShakingTime = 4, kBend = 0.2f, kBroken = -100;
    CameraController* camera = Game().MainCameraController();
    // The shake of the last frame. The camera gets it back with each new one, and once more at the
    // end to clear it.
    Vector3 shake;
    auto shakeCamera = [&](float magnitude, float speed, Vector2 direction) {
        shake = camera->DoFrameScreenShake(magnitude, speed, direction, shake,
                                           static_cast<float>(Time::SecondsSinceStart()));
    };
    if (m_tunnel) {
        // Sends the bullet away, which takes four seconds like the shaking. Shatter isn't called
        // on this path, as the amounts set by hand below take effect in the tunnel's standard
        // phase.
        m_tunnel->shattering = true;
        HeldSound::Begin(m_tunnel, "Play_ENV_quake_loop_01");
    }
    co_await During(kShakingTime, [&](float part, float elapsed) {
        // Bends to 0.2 within the first second, then trembles just above it. At 1.5 seconds it is
        // 0.5 / 30 + 0.2, about 0.217.
        float bend = elapsed < 1 ? OrvikMathCollege::LinearToSmoothStepInterpolate(0, kBend, elapsed)
                                 : Mathf::PingPong(elapsed - 1, 1) / 30 + kBend;
        shakeCamera(Mathf::Lerp(0, 0.3f, part), Mathf::Lerp(3, 8, part), {});
        if (m_tunnel) m_tunnel->ManuallySetShatterAmount(bend);
    });

    Audio::Post("Stop_ENV_quake_loop_01", Game().gameObject());
    Audio::Post("Play_ENV_tunnel_break_01", Game().gameObject());
    GlobalShaderValues().SetFloat(kTubiness, 0);
    // The bodies shrink for one second from now, as long as the break below lasts.
    m_shouldTimefall = false;
    GameObject* diorama = PreAcquiredPastDiorama ? PreAcquiredPastDiorama.Get() : MakeDiorama();
    if (diorama) {
        diorama->SetActive(true);
        if (auto* title = diorama->GetComponentInChildren<TitleDioramaController>()) title->ManualTrigger();
    }
    co_await During(1, [&](float part, float elapsed) {
        if (m_tunnel) m_tunnel->ManuallySetShatterAmount(Mathf::Lerp(kBend, kBroken, part));
        shakeCamera(Mathf::Lerp(0.5f, 0.05f, part), Mathf::Lerp(8, 3, part), {1, 0});
        m_timefallJitterMultiplier = Mathf::Lerp(1, 0, elapsed / kShakingTime);
        // Runs the decay backwards, from 2.5 to -1, around the middle of the screen instead of the
        // point where it began.
        if (m_decayMaterial)
            m_decayMaterial->SetVector(
                "_WaveCenter", {0.5f, 0.5f, OrvikMathCollege::LinearToSmoothStepInterpolate(2.5f, -1, part), 0});
    });
    camera->ClearFrameScreenShake(shake);
}
