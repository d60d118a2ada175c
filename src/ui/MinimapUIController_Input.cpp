#include "core/OrvikUtility.h"
#include "core/Overlays.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/input/InputDevice.h"
#include "engine/input/TouchManager.h"
#include "engine/widgets/PointerEvents.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPanel.h"
#include "guikit/qvResizeGesture.h"
#include "guikit/qvSprite.h"
#include "input/AimDevice.h"
#include "input/CommonHelper.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "input/UIControllerButtonHelper.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "ui/GameUIRoot.h"
#include "ui/HudRow.h"
#include "ui/Minimap.h"
#include "ui/MinimapUIController.h"
#include "view/OrvikUtility_View.h"
#include "view/Pixelator.h"

static Vector2 ScreenCenter() {
    return {static_cast<float>(Display::Width()) / 2, static_cast<float>(Display::Height()) / 2};
}

static bool IsMapHeldBy(int playerIndex) {
    const TombrelActions* actions = OrvikInput::GetInstanceForPlayer(playerIndex)->ActiveActions();
    return actions && actions->MapAction.IsPressed();
}

bool MinimapUIController::IsMapActionHeld() {
    const int playerCount = static_cast<int>(GameManager::Instance()->AllPlayers().size());
    for (int i = 0; i < playerCount; ++i)
        if (IsMapHeldBy(i)) return true;
    return false;
}

void MinimapUIController::HandleMapInput(int playerCount) {
    if (!Overlays::Hears(OverlayPlace::Map)) return;
    HandlePointer();
    bool hasPanned = false;
    // The map may go with a teleport.
    for (int i = 0; i < playerCount && m_active; ++i) {
        const OrvikInput& input = *OrvikInput::GetInstanceForPlayer(i);
        if (AimDevice::IsPad(input) && (Minimap::Instance()->HeldOpen || IsMapHeldBy(i)))
            HandlePad(i, input, hasPanned);
    }
}

// --- Mouse and fingers ---

void MinimapUIController::HandlePointer() {
    ControllerCrosshair->SetIsVisible(false);
    const std::vector<Touch> fingers = TouchManager::TakeNewFingers();
    if (!fingers.empty())
        Point(fingers[0].position, fingers[0].phase == TouchPhase::Began, fingers[0].IsOver(), fingers.size() > 1);
    else if (CommonHelper::Fingers().empty())  // else a thumb rests on the stick
        Point(CommonHelper::PointerPosition(), CommonHelper::GetMouseButtonDown(0), CommonHelper::GetMouseButtonUp(0),
              false);
    if (const float wheel = CommonHelper::MouseWheel(); wheel != 0) Minimap::Instance()->AttemptZoomCamera(-wheel);
}

void MinimapUIController::Point(Vector2 pointer, bool isPressed, bool isReleased, bool isPinch) {
    SelectNearbyTeleportIcon(pointer);
    if (isPressed) BeginDrag(pointer);
    if (isPinch)
        HoldForPinch(pointer);
    else if (m_isPanning)
        Drag(pointer);
    if (isReleased && std::exchange(m_isPanning, false) && IsTapOnMap(pointer)) AttemptTeleport();
}

void MinimapUIController::BeginDrag(Vector2 pointer) {
    const float reach = DockPanel->PixelsToUnits() * HudRow::Pixel() * 20 * 0.5f;
    const Vector2 place = minimapCamera->ScreenToWorld(pointer);
    for (int player : {0, 1}) {
        const Dock& dock = player == 1 ? secondaryDockItems : dockItems;
        for (size_t i = 0; i < dock.size(); ++i)
            if (dock[i].sprite && Vector2::Distance(dock[i].sprite->WorldCenter(), place) < reach)
                return SelectDockItem(static_cast<int>(i), player);
    }
    m_isPanning = true;
    m_lastMousePosition = m_pressPosition = pointer;
    m_furthestFromPress = 0;
}

// The map stays under the finger.
void MinimapUIController::Drag(Vector2 pointer) {
    const Vector3 moved = minimapCamera->ScreenToWorld(pointer) - minimapCamera->ScreenToWorld(m_lastMousePosition);
    Minimap::Instance()->AttemptPanCamera(-moved / minimapCamera->orthographicSize);
    m_furthestFromPress = std::max(m_furthestFromPress, Vector2::Distance(pointer, m_pressPosition));
    m_lastMousePosition = pointer;
}

// Two fingers zoom; the map doesn't run after the first, nor is his lifting a tap.
void MinimapUIController::HoldForPinch(Vector2 pointer) {
    m_lastMousePosition = pointer;
    m_furthestFromPress = static_cast<float>(Display::Width());
}

// Not a drag, and not on a button over the map, whose frame takes the gestures.
bool MinimapUIController::IsTapOnMap(Vector2 pointer) const {
    constexpr float kLongestTap = 0.005f;  // of the screen's width
    const float ofMouse = kLongestTap * static_cast<float>(Display::Width());
    const bool isFinger = !CommonHelper::Fingers().empty();
    const qvControl* touched = m_manager->HitTest(pointer);
    return (!touched || touched->GetComponent<qvResizeGesture>()) &&
           m_furthestFromPress < (isFinger ? std::max(ofMouse, PointerEvent::DragSlack()) : ofMouse);
}

void MinimapUIController::HandlePinch(qvResizeGesture* gesture) {
    constexpr float kSpeed = -0.2f * 0.5f;
    if (Minimap::Instance()->IsFullscreen()) Minimap::Instance()->AttemptZoomCamera(gesture->SizeDelta() * kSpeed);
}

// As the stick of a pad does when it is pressed.
void MinimapUIController::HandleDoubleTap(qvDoubleTapGesture*) {
    if (Minimap::Instance()->IsFullscreen()) Minimap::Instance()->TogglePresetZoomValue();
}

// --- Pads ---

static constexpr InputControlType kInfoControl = InputControlType::Action3, kDropControl = InputControlType::Action4;

void MinimapUIController::HandlePad(int playerIndex, const OrvikInput& input, bool& hasPanned) {
    constexpr float kPanSpeed = 0.8f;
    const TombrelActions& actions = *input.ActiveActions();
    ControllerCrosshair->SetIsVisible(true);
    const Vector2 aim = actions.Aim.Value(), push = aim != Vector2() ? aim : actions.Move.Value();  // either stick
    if (push != Vector2() && !hasPanned) {
        Minimap::Instance()->AttemptPanCamera(push * (GameManager::INVARIANT_DELTA_TIME * kPanSpeed));
        hasPanned = true;
    }
    SelectNearbyTeleportIcon(ScreenCenter());
    const InputDevice* device = actions.Device();
    auto wasPressed = [device](InputControlType control) { return device && device->Control(control).WasPressed(); };
    if (wasPressed(InputControlType::RightStickButton)) Minimap::Instance()->TogglePresetZoomValue();
    if (actions.InteractAction.IsPressed() && AttemptTeleport()) return;
    if (wasPressed(kDropControl)) DropSelectedItem();
    if (wasPressed(kInfoControl)) return InfoSelectedItem();
    if (wasPressed(InputControlType::DPadRight)) StepThroughDock(playerIndex, 1);
    if (wasPressed(InputControlType::DPadLeft)) StepThroughDock(playerIndex, -1);
    if (wasPressed(InputControlType::DPadUp)) StepToTeleporter(1);
    if (wasPressed(InputControlType::DPadDown)) StepToTeleporter(-1);
}

void MinimapUIController::StepThroughDock(int playerIndex, int step) {
    const int count = static_cast<int>((playerIndex == 1 ? secondaryDockItems : dockItems).size());
    if (count == 0) return;
    const bool isOwn = m_targetDockIndex == playerIndex;
    SelectDockItem(isOwn ? std::max(0, (m_selectedDockItemIndex + step + count) % count) : 0, playerIndex);
    const auto symbology =
        playerIndex == 1 ? OrvikInput::PlayerTwoCurrentSymbology() : OrvikInput::PlayerOneCurrentSymbology();
    ShowItemActions(UIControllerButtonHelper::GetControllerButtonSpriteName(kInfoControl, symbology),
                    UIControllerButtonHelper::GetControllerButtonSpriteName(kDropControl, symbology));
}

// From the middle of the screen to the next one above or below it; from the one that is marked to the next in the list,
// which leads up and leaves none out.
void MinimapUIController::StepToTeleporter(int step) {
    constexpr float kNear = 0.5f;
    Minimap& map = *Minimap::Instance();
    const auto placeOf = [&](RoomHandler* room) {
        return (*map.RoomToTeleportMap().Find(room))->transform()->Position();
    };
    float distance;
    RoomHandler* nearest = map.GetNearestVisibleRoom(ScreenCenter(), distance);
    if (!nearest) return;
    const std::vector<Ref<RoomHandler>>& holders = map.roomsContainingTeleporters;
    const auto choose = [&](RoomHandler* room) {
        m_currentTeleportTargetIndex = static_cast<int>(std::ranges::find(holders, Ref(room)) - holders.begin());
    };
    if (!map.IsPanning()) choose(m_currentTeleportTarget ? m_currentTeleportTarget.Get() : nearest);
    const bool isAtOne = m_currentTeleportTarget || distance < kNear || map.IsPanning();
    if (isAtOne)
        map.NextSelectedTeleporter(m_currentTeleportTargetIndex, step);
    else if (RoomHandler* next = map.NextTeleporterTowards(map.cameraRef->transform()->Position(), step))
        choose(next);
    map.PanToPosition(placeOf(holders[m_currentTeleportTargetIndex]));
}

// --- Teleporters ---

// Whoever lurks in a wall keeps nobody away, as he doesn't keep the room from being cleared.
static bool CanReceive(const RoomHandler& room) {
    return room.CanTeleportToRoom() && !room.HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
}

void MinimapUIController::SelectNearbyTeleportIcon(Vector2 positionToCheck) {
    GameObject* icon = nullptr;
    RoomHandler* room = Minimap::Instance()->CheckIconsNearCursor(positionToCheck, icon);
    auto* sprite = room && CanReceive(*room) ? icon->GetComponent<spkBaseSprite>() : nullptr;
    if (sprite != m_currentTeleportIconSprite) ForgetTeleportTarget();
    if (sprite && !m_currentTeleportIconSprite) {
        sprite->ignoresTiltworldDepth = true;
        SpriteOutlineManager::AddOutlineToSprite(sprite, Color::White());
        m_currentTeleportIconSprite = sprite;
        m_currentTeleportTarget = room;
    }
    ShowCrosshairState();
}

void MinimapUIController::ForgetTeleportTarget() {
    if (m_currentTeleportIconSprite) SpriteOutlineManager::RemoveOutlineFromSprite(m_currentTeleportIconSprite);
    m_currentTeleportIconSprite = nullptr;
    m_currentTeleportTarget = nullptr;
}

void MinimapUIController::ShowCrosshairState() {
    const bool hasTarget = static_cast<bool>(m_currentTeleportTarget);
    ControllerCrosshair->SetSpriteName(hasTarget ? "minimap_select_square_001" : "minimap_select_crosshair_001");
    if (const qvAtlasItemInfo* picture = ControllerCrosshair->SpriteInfo())
        ControllerCrosshair->SetSize(picture->sizeInPixels * 3);
    if (!ControllerCrosshair->Controls().empty()) ControllerCrosshair->Controls().front()->SetIsVisible(hasTarget);
}

bool MinimapUIController::AttemptTeleport() {
    if (Minimap::Instance()->PreventAllTeleports || GameUIRoot::Instance()->DisplayingConversationBar()) return false;
    const std::vector<PlayerController*> travellers = PlayersHere();
    const bool isHeld = std::ranges::any_of(travellers, [](const PlayerController* player) {
        return player->CurrentRoom() && player->CurrentRoom()->CompletelyPreventLeaving;
    });
    const Ref<RoomHandler> target = m_currentTeleportTarget;
    if (isHeld || !target || !CanReceive(*target)) return false;
    for (PlayerController* player : travellers) player->AttemptTeleportToRoom(target, false, false);
    return true;
}

static const PlayerEvent<int> s_teleport({3045031091, 65586454}, [](int roomIndex) {
    if (Minimap::HasInstance() && Minimap::Instance()->UIMinimap)
        Minimap::Instance()->UIMinimap->AttemptTeleportForNet(roomIndex);
});

void MinimapUIController::AttemptTeleportForNet(int roomIndex) {
    GameManager::Instance()->StartRoutine(this, ViceClientAttemptTeleportForNet(roomIndex));
}

// Shows where the player is going.
Routine MinimapUIController::ViceClientAttemptTeleportForNet(int roomIndex) {
    const Ref<PlayerController> player = OwnPlayer();
    constexpr const char* kReason = "partner's teleport";
    if (!player) co_return;
    player->SetInputOverride(kReason);
    Minimap::Instance()->ToggleMinimap(true, true);
    co_await Seconds(0.3f);
    if (Minimap::HasInstance()) Minimap::Instance()->ToggleMinimap(false, false);
    if (!player) co_return;
    player->ClearInputOverride(kReason);
    if (!GameNetPortal::IsMultiplayerMode()) co_return;
    if (RoomHandler* room = GameNetPortal::Instance()->NetProcessMgr->GetRoomByIndex(roomIndex))
        player->AttemptTeleportToRoom(room, false, false);
}
