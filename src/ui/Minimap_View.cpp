/*
 * Switches the minimap between its small form and the full screen, and keeps the size and place of
 * its camera. The overlay's callback and CloseByPress both go through ToggleMinimap, so closing
 * takes the same steps either way. The zoom and pan methods only change stored values, which
 * UpdateScale and PlaceCamera then carry to the camera. Opening clears the pan and finds the base
 * position anew from the player markers.
 */
#include "actors/HealthHaver.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIFocusManager.h"
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "core/PictureShade.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Shader.h"
#include "engine/math/Mathf.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "net/GameNetPortal.h"
#include "net/PlayerStateNbe.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "ui/GameUIRoot.h"
#include "ui/LevelNameUIManager.h"
#include "ui/Minimap.h"
#include "ui/MinimapUIController.h"
#include "ui/UINotificationController.h"
#include "view/camera/CameraController.h"

static void TellPartner(bool isMapOpen) {
    PlayerStateNbe::SetRemotePlayerHandleState(isMapOpen ? RemotePlayerHandleState::OpenMap
                                                         : RemotePlayerHandleState::None);
}

void Minimap::ToggleMinimap(bool fullscreen, bool holdOpen) {
    constexpr float kSmall = 0.25f;
    const bool isRatsMaze =
        GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::THIEVING_RAT;
    // What is open can always be closed.
    const bool isPrevented = !m_isFullscreen && !isRatsMaze && PreventMinimap();
    // The partner hears of a closing even when the rest is prevented, but of an opening only when
    // it takes place.
    if (!fullscreen || !isPrevented) TellPartner(fullscreen);
    if (isPrevented) return;

    if (isRatsMaze) cameraRef->cullingMask = 0;
    // The earlier state is needed further down: the overlay and the online windows change only on
    // a real switch, while the steps before them run on every call that gets this far.
    const bool wasFullscreen = std::exchange(m_isFullscreen, fullscreen);
    HeldOpen = holdOpen;
    if (fullscreen) m_cachedFadeValue = m_isFaded ? 0 : 1;
    SetFade(fullscreen ? 1 : m_cachedFadeValue);
    currentXRectFactor = currentYRectFactor = fullscreen ? 1 : kSmall;
    // What closed the map fires no gun, and what was pressed on it uses no blank.
    if (!fullscreen)
        for (const auto action : {TombrelActions::TombrelActionType::Shoot, TombrelActions::TombrelActionType::Blank})
            OrvikInput::ConsumeAllAcrossInstances(action);
    GlobalShaderValues().SetFloat("_FullMapActive", fullscreen ? 1 : 0);
    // Reads m_isFullscreen, so it has to come after the exchange above.
    UpdateScale();
    if (fullscreen) Audio::Post("Play_UI_map_open_01", gameObject());
    m_cameraPanOffset = {};
    DimGame(fullscreen);
    ToggleHud(fullscreen);
    if (fullscreen) {
        // The pan offset is zero by now, so the camera starts right at the players' place.
        m_cameraBasePosition = GetCameraBasePosition();
        PlaceCamera();
    }
    if (fullscreen == wasFullscreen) return;
    if (fullscreen)
        m_overlay.Open(this, OverlayPlace::Map, {.presses = false}, [this] { ToggleMinimap(false, false); });
    else
        m_overlay.Close();
    ToggleOnlineWindows(!fullscreen);
}

void Minimap::DimGame(bool isDimmed) {
    constexpr float kDarkness = 0.7f;
    PictureShade::Hold(this, {.darkness = isDimmed ? kDarkness : 0});
}

void Minimap::ToggleHud(bool fullscreen) {
    if (GameUIRoot* hud = GameUIRoot::Instance()) {
        hud->notificationController->ForceHide();
        hud->ToggleAllDefaultLabels(!fullscreen, "minimap");
        if (fullscreen) {
            hud->levelNameUI->BanishLevelNameText();  // the map has it, too
            hud->HideCoreUI();
        } else {
            hud->ShowCoreUI();
            hud->RefoldGunventory();
            hud->ToggleItemPanels(true);
        }
    }
    UIMinimap->ToggleState(fullscreen);
}

void Minimap::ToggleOnlineWindows(bool areOpen) {
    UIComponent* windows = GameEntry::UI();
    if (!windows) return;
    for (UIWindowId id : {UIWindowId::Battle, UIWindowId::Main}) {
        const bool isUsed = id == UIWindowId::Battle || GameNetPortal::IsMultiplayerMode();
        if (!isUsed || !windows->GetUIWindow(id)) continue;
        if (areOpen)
            windows->OpenWindow(id);
        else
            windows->CloseWindow(id);
    }
}

// What stays open by itself is closed by the same button, and by those that lead back elsewhere.
void Minimap::CloseByPress() {
    if (!m_isFullscreen || !HeldOpen) return;
    for (const PlayerController* player : GameManager::Instance()->AllPlayers()) {
        const TombrelActions* actions = OrvikInput::GetInstanceForPlayer(player->PlayerIDX)->ActiveActions();
        if (!actions || InputManagerEx::UsedBy(*player)) continue;
        const bool isCancelled = actions->CancelAction.WasPressed();
        if (!isCancelled && !actions->MapAction.WasPressed() && !actions->PauseAction.WasPressed()) continue;
        // On a pad the same button rolls.
        if (isCancelled) OrvikInput::ConsumeAllAcrossInstances(TombrelActions::TombrelActionType::Brindlecrest);
        // Returning at once keeps another player's press in the same frame from closing the map a
        // second time.
        return ToggleMinimap(false, false);
    }
}

bool Minimap::HasJustToggled() const { return UIMinimap->HasJustSwitched(); }

// --- Size ---

void Minimap::UpdateScale() {
    // AttemptZoomMinimap keeps the zoom from -1 to 4, which gives the small map sizes from
    // 1.109375 to 6.109375. The full map starts from the game camera's size instead and is
    // quantized in steps of 0.5.
    constexpr float kSmall = 2.109375f, kStep = 0.5f;
    if (!m_isFullscreen) {
        cameraRef->orthographicSize = m_currentMinimapZoom + kSmall;
        return;
    }
    m_cameraOrthoBase = GameManager::Instance()->MainCameraController()->Camera()->orthographicSize;
    cameraRef->orthographicSize = OrvikMathCollege::QuantizeFloat(m_cameraOrthoBase + m_cameraOrthoOffset, kStep);
}

void Minimap::AttemptZoomMinimap(float zoom) {
    // At 3.5 a zoom of 1 asks for 5.5 and gets 4.
    m_currentMinimapZoom = Mathf::Clamp(m_currentMinimapZoom + 2 * zoom, -1.0f, 4.0f);
    GameManager::Options()->PreferredMinimapZoom = m_currentMinimapZoom;
}

void Minimap::AttemptZoomCamera(float zoom) {
    m_cameraOrthoOffset = Mathf::Clamp(m_cameraOrthoOffset + 2 * zoom, -2.0f, 9.0f);
    GameManager::Options()->PreferredMapZoom = m_cameraOrthoOffset;
}

void Minimap::TogglePresetZoomValue() {
    // Steps from 0 to 4.25, to 8.5 and back to 0; a value left by free zooming, such as 2, goes to
    // 0 as well. The exact comparison works because 4.25 has no rounding error as a float.
    m_cameraOrthoOffset = m_cameraOrthoOffset == 0 ? 4.25f : m_cameraOrthoOffset == 4.25f ? 8.5f : 0;
    GameManager::Options()->PreferredMapZoom = m_cameraOrthoOffset;
}

// --- Place ---

// Between the players who live; between all of them when none does.
Vector3 Minimap::GetCameraBasePosition() const {
    constexpr float kDepth = -5;
    if (m_playerMarkers.empty()) return {};
    GameManager* manager = GameManager::Instance();
    const PlayerController* players[] = {manager->PrimaryPlayer(), manager->SecondaryPlayer()};
    Vector2 ofLiving, ofAll;
    float livingCount = 0;
    // Markers belong to players by index, the primary player's first; one without a player counts
    // as living. With a living player at (0, 0) and a dead one at (10, 0) the middle is (0, 0);
    // with both dead it is (5, 0).
    for (size_t i = 0; i < m_playerMarkers.size(); ++i) {
        const Vector2 place = m_playerMarkers[i].transform->Position();
        ofAll += place;
        if (i < std::size(players) && players[i] && players[i]->healthHaver()->IsDead()) continue;
        ofLiving += place;
        ++livingCount;
    }
    const Vector2 middle =
        livingCount > 0 ? ofLiving / livingCount : ofAll / static_cast<float>(m_playerMarkers.size());
    return {middle.x, middle.y, kDepth};
}

void Minimap::PlaceCamera() { cameraRef->transform()->SetPosition(m_cameraBasePosition + m_cameraPanOffset); }

Ray Minimap::RayAt(Vector2 viewport) const { return cameraRef->ViewportToRay(viewport); }

// Scaling by the camera's size lets the same delta cover the same part of the picture at any zoom:
// 0.1 moves by 1 at size 10.
void Minimap::AttemptPanCamera(Vector3 delta) { m_cameraPanOffset += delta * cameraRef->orthographicSize; }

void Minimap::PanToPosition(Vector3 position) {
    Vector3 target = position - m_cameraBasePosition;
    // The offset is added to a base position that already has its depth, so a z left in here would
    // shift the camera forward or back.
    target.z = 0;
    StartRoutine(HandleAutoPan(target));
}

Routine Minimap::HandleAutoPan(Vector3 target) {
    constexpr float kDuration = 0.2f;
    while (m_isAutoPanning) co_await NextFrame();
    // Only one pan runs at a time: a later one waits above and then starts where the camera has
    // got to. While a pan runs, its next step overwrites what AttemptPanCamera has added.
    m_isAutoPanning = true;
    const Vector3 start = m_cameraPanOffset;
    co_await Over(kDuration, InvariantTime,
                  [&](float part) { m_cameraPanOffset = Vector3::Lerp(start, target, Mathf::SmoothStep(0, 1, part)); });
    m_isAutoPanning = false;
}
