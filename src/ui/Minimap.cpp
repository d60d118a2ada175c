/*
 * Decides when the map may be seen or opened, and fades the small one in and out. Every late frame
 * updates the scale, handles closing, then compares the wanted visibility with m_isFaded and
 * starts a fade if they differ. The fade is a value in the material of the quad that shows the
 * map's picture. Changes to the tiles are gathered in a flag and built at the end of the same
 * pass.
 */
#include "ui/Minimap.h"

#include "app/GameEntry.h"
#include "core/Over.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/spkTileMap.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WhoPlays.h"
#include "text/TextBoxManager.h"
#include "ui/GameUIRoot.h"
#include "ui/MinimapRenderer.h"
#include "world/pasts/TimeTubeCreditsController.h"

CLASS(Minimap, FloorMap, tilemap, indexGrid, CurrentRoomBorderIndexGrid, darkIndexGrid, redIndexGrid, UIMinimap);

using Level = GameManager::LevelOverrideState;

void Minimap::WhenStarted() {
    m_cameraOrthoOffset = GameManager::Options()->PreferredMapZoom;
    m_currentMinimapZoom = GameManager::Options()->PreferredMinimapZoom;
    HandleInitialization();
    if (EventComponent* events = GameEntry::Event())
        events->Subscribe<&Minimap::OnCloseUIEvent>(LoadNextLevelEvent::EvtId, this);
}

void Minimap::HandleInitialization() {
    // Only the first call does the work.
    if (std::exchange(m_isInitialized, true)) return;
    cameraRef->SetEnabled(true);
    const Transform* quad = cameraRef->GetComponent<MinimapRenderer>()->QuadTransform;
    m_mapMaskMaterial = quad->GetComponent<Renderer>()->SharedMaterial();
    if (GameManager::Instance()->IsFoyer() || MinimapMode() == MinimapDisplayMode::NEVER) {
        // Where no map is wanted, it starts out hidden, so that UpdateFade finds nothing to change
        // and no fade-out is seen.
        m_isFaded = true;
        m_cachedFadeValue = 0;
        SetFade(0);
    }
    ToggleMinimap(false, false);
}

void Minimap::WhenDestroyed() {
    // Another map may have become the instance by now, and its entry must stay.
    if (s_instance == this) s_instance = nullptr;
    if (EventComponent* events = GameEntry::Event())
        events->Unsubscribe<&Minimap::OnCloseUIEvent>(LoadNextLevelEvent::EvtId, this);
}

void Minimap::OnCloseUIEvent(Object* sender, EventBase* e) {
    if (!m_isFullscreen) return;
    Log::Message("[执行{0}事件]关闭 {1}", e->Id(), Name());
    ToggleMinimap(false, false);
}

void Minimap::EachFrameLate() {
    if (!GameManager::HasInstance()) return;
    UpdateScale();
    CloseByPress();
    UpdateFade();
    // Returning here leaves the flag set, so a requested build is kept rather than lost.
    if (GameManager::Instance()->CurrentLevelOverrideState() == Level::THIEVING_RAT) return;
    // However often a build was requested, the tiles are built once per frame.
    if (std::exchange(m_shouldBuildTilemap, false)) tilemap->Build();
}

// A world position of (8, 16) lies (1, 2) from the map's corner.
Vector3 Minimap::PlaceOf(Vector2 worldPosition) const { return transform()->Position() + worldPosition * kCellSize; }
Vector3 Minimap::PlaceOf(IntVector2 cell) const { return PlaceOf(cell.ToVector2()); }

// --- Whether it is shown ---

bool Minimap::PreventMinimap() const {
    if (TemporarilyPreventMinimap.Value()) return true;
    if (GameUIRoot* hud = GameUIRoot::Instance(); hud && hud->DisplayingConversationBar()) return true;
    if (!GameManager::HasInstance()) return false;
    Level level = GameManager::Instance()->CurrentLevelOverrideState();
    return GameManager::Instance()->IsFoyer() || level == Level::FOYER || level == Level::THIEVING_RAT ||
           level == Level::END_TIMES;
}

Minimap::MinimapDisplayMode Minimap::MinimapMode() const {
    if (PreventMinimap()) return MinimapDisplayMode::NEVER;
    const PlayerController* player = GameManager::Instance()->BestActivePlayer();
    if (player && player->CurrentRoom() && player->CurrentRoom()->PreventMinimapUpdates)
        return MinimapDisplayMode::NEVER;
    // The tutorial keeps the map in view during fights; elsewhere it fades while the room is
    // sealed.
    return GameManager::Instance()->InTutorial ? MinimapDisplayMode::ALWAYS : MinimapDisplayMode::FADE_ON_ROOM_SEAL;
}

static bool HasMapHere() {
    GameManager* manager = GameManager::Instance();
    const Level level = manager->CurrentLevelOverrideState();
    return !manager->IsLoadingLevel() && level != Level::END_TIMES && level != Level::CHARACTER_PAST &&
           !TimeTubeCreditsController::IsTimeTubing;
}

// A text box hides the small map only. CanBeOpened asks HasMapHere instead, so the large one can
// still be opened.
bool Minimap::DoMinimap() { return HasMapHere() && !TextBoxManager::ExtantTextBoxVisible(); }

bool Minimap::CanBeOpened() const {
    const MinimapDisplayMode mode = MinimapMode();
    if (mode == MinimapDisplayMode::NEVER || !HasMapHere() || GameManager::Instance()->IsPaused()) return false;
    const PlayerController* player = PlayerInAction();
    // No player or no current room counts as no fight.
    const bool isInFight = player && player->CurrentRoom() && player->CurrentRoom()->IsSealed();
    return mode == MinimapDisplayMode::ALWAYS || !isInFight;
}

void Minimap::UpdateFade() {
    const MinimapDisplayMode mode = MinimapMode();
    const bool isShown = mode != MinimapDisplayMode::NEVER && DoMinimap() && !TemporarilyPreventMinimap.Value() &&
                         !GameManager::Instance()->IsPaused();
    if (isShown && mode == MinimapDisplayMode::FADE_ON_ROOM_SEAL)
        CheckRoomSealState();
    else
        FadeTo(!isShown);
}

void Minimap::CheckRoomSealState() {
    const PlayerController* player = PlayerInAction();
    // Between rooms the fade stays as it was.
    if (!player || GameManager::Instance()->IsFoyer() || !player->CurrentRoom()) return;
    const bool isSealed = player->CurrentRoom()->IsSealed();
    if (m_isFaded != isSealed)
        FadeTo(isSealed);
    else if (!m_isTransitioning)
        SetFade(!isSealed || m_isFullscreen ? 1 : 0);
}

void Minimap::FadeTo(bool isFaded) {
    if (m_isFaded != isFaded) StartRoutine(TransitionToNewFadeState(isFaded));
}

Routine Minimap::TransitionToNewFadeState(bool newFadeState) {
    constexpr float kDuration = 0.5f;
    m_isTransitioning = true;
    // Set before the fade begins, so that FadeTo doesn't start the same one again in the next
    // frame. A fade the other way flips it, which stops this one.
    m_isFaded = newFadeState;
    co_await Over(kDuration, InvariantTime, [&](float part) {
        if (m_isFaded != newFadeState || m_isFullscreen) return false;
        SetFade(newFadeState ? 1 - part : part);
        return true;
    });
    if (m_isFaded != newFadeState) co_return;  // the next one has begun
    m_cachedFadeValue = m_isFaded ? 0 : 1;
    // Reached only by a fade that still matches the wanted state; one that was overtaken would
    // otherwise report the end while its successor runs.
    m_isTransitioning = false;
}

void Minimap::SetFade(float value) {
    static const ShaderProperty kFade = "_Fade";
    // The material is the shared one, so everything drawn with it takes on this value.
    m_mapMaskMaterial->SetFloat(kFade, value);
}
