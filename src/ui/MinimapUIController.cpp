/*
 * Opens and closes what stands around the large map and keeps it in order while the map is open.
 * ToggleState is the way in: Activate or Deactivate set the shared m_active flag and then start
 * MoveAllThings, which slides the registered panels between two positions worked out beforehand.
 * EachFrame places the docks and takes zoom presses even while the map is closed; the rest of it
 * needs m_active, and there the map button decides whether the map stays. Closing from here goes
 * through Minimap::ToggleMinimap, not straight to ToggleState.
 */
#include "ui/MinimapUIController.h"
#include "run/WhoPlays.h"

#include "combat/guns/Gun.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Camera.h"
#include "engine/math/Mathf.h"
#include "guikit/qvButton.h"
#include "guikit/qvDoubleTapGesture.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvResizeGesture.h"
#include "guikit/qvSprite.h"
#include "guikit/qvSpriteAnimation.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "modes/week/WeekChallengeService.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "ui/GameUIUtility.h"
#include "ui/Minimap.h"
#include "view/Pixelator.h"
#include "world/HeartDispenser.h"

CLASS(MinimapUIController, Component, DockSprite, GrabbyPanel, ItemPanel_PC, ItemPanel_PC_Foreign, ItemPanel_Moblie_L1,
      ItemPanel_Moblie_L2, SonyControlsPanel01, SonyControlsPanel02, SonyControlsPanel01Foreign,
      SonyControlsPanel02Foreign, DockPanel, CoopDockPanelLeft, CoopDockPanelRight, ControllerCrosshair, LevelNameLabel,
      DropItemButton, DropItemSprite, DropItemLabel, DropItemButtonForeign, DropItemSpriteForeign, DropItemLabelForeign,
      InfoItemButton, ItemPanel_Moblie_L1_Btn, ItemPanel_Moblie_L2_Btn, m_closeButton, AdditionalControlsToToggle,
      minimapCamera, TurboModeIndicator, DispenserIcon, DispenserLabel, RatTaunty);

using GameType = GameManager::GameType;

void MinimapUIController::WhenStarted() {
    m_manager = GrabbyPanel->GetManager();
    m_manager->SetUIScaleLegacyMode(false);
    if (m_closeButton) m_closeButton->Click.Add<&MinimapUIController::OnCloseClicked>(this);
    for (qvButton* button : {DropItemButton.Get(), DropItemButtonForeign.Get()})
        button->Click.Add<&MinimapUIController::HandleDropClicked>(this);
    InfoItemButton->Click.Add<&MinimapUIController::HandleInfoClicked>(this);
    ItemPanel_Moblie_L1_Btn->Click.Add<&MinimapUIController::HandleDropGunClicked>(this);
    ItemPanel_Moblie_L2_Btn->Click.Add<&MinimapUIController::HandleDropItemClicked>(this);
    if (auto* pinch = gameObject()->GetComponentInChildren<qvResizeGesture>(true))
        pinch->ResizeGestureUpdate.Add<&MinimapUIController::HandlePinch>(this);
    if (auto* twice = gameObject()->GetComponentInChildren<qvDoubleTapGesture>(true))
        twice->DoubleTapGesture.Add<&MinimapUIController::HandleDoubleTap>(this);
    // The table must be filled before the positions are worked out, since RecalculatePositions
    // walks it and nothing outside it slides.
    RegisterPanels();
    RecalculatePositions();
}

void MinimapUIController::RegisterPanels() {
    using enum DungeonDataDirection;
    // The two numbers are the stretch of the slide in which a panel moves. The slide takes 0.25
    // seconds, so on opening, 0.2 to 0.8 means from 0.05 to 0.2 seconds, when GrabbyPanel is
    // already on its way.
    panels = {{GrabbyPanel, WEST, 0, 0.6f},
              {ItemPanel_PC, WEST, 0.2f, 0.8f},
              {ItemPanel_PC_Foreign, WEST, 0.2f, 0.8f},
              {ItemPanel_Moblie_L1, WEST, 0.2f, 0.8f},
              {ItemPanel_Moblie_L2, WEST, 0.2f, 0.8f},
              {SonyControlsPanel01, WEST, 0, 0.6f},
              {SonyControlsPanel02, WEST, 0.2f, 0.8f},
              {SonyControlsPanel01Foreign, WEST, 0, 0.6f},
              {SonyControlsPanel02Foreign, WEST, 0.2f, 0.8f},
              {DockPanel, SOUTH, 0, 0.8f},
              {CoopDockPanelLeft, SOUTH, 0, 0.8f},
              {CoopDockPanelRight, SOUTH, 0, 0.8f}};
}

// --- Opening and closing ---

void MinimapUIController::ToggleState(bool active) {
    // A second call with the same state must do nothing, or it would restart the slide and reset
    // openTime, on which the tap, the close button and the fading name depend.
    if (m_active == active) return;
    openTime = Time::UnscaledTime();
    m_wasHeld = active && IsMapActionHeld();
    if (m_closeButton) m_closeButton->SetIsVisible(active);
    if (active) {
        Activate();
        ArrangeDocks();
    } else {
        Deactivate();
        if (InputManagerEx* touch = InputManagerEx::Instance()) {
            touch->LeftStickContrlTouchEnded();
            touch->MapBtnTouchEnded();
        }
    }
    PostStateChanged(active);
}

void MinimapUIController::Activate() {
    UpdateLevelNameLabel();
    DeselectDockItem();
    m_active = true;
    // On at once when opening. On closing it stays on until MoveAllThings has finished, so that
    // the panels can be seen sliding out.
    minimapCamera->SetEnabled(true);
    ShowAdditionalControls(true);
    RecalculatePositions();
    StartRoutine(MoveAllThings());
}

void MinimapUIController::Deactivate() {
    DeselectDockItem();
    m_active = false;
    RecalculatePositions();
    ControllerCrosshair->SetIsVisible(false);
    StartRoutine(MoveAllThings());
    ForgetTeleportTarget();
    ShowAdditionalControls(false);
}

void MinimapUIController::ShowAdditionalControls(bool areShown) {
    for (qvControl* control : AdditionalControlsToToggle) {
        control->SetIsVisible(areShown);
        if (!areShown) continue;
        if (auto* animation = control->gameObject()->GetComponentInChildren<qvSpriteAnimation>()) animation->Play();
    }
}

// Runs on both switches, after m_active has its new value: the delayed blinks that it may start
// end themselves as soon as they find m_active false.
void MinimapUIController::PostStateChanged(bool newState) {
    TurboModeIndicator->SetIsVisible(GameManager::IsTurboMode());
    const int halfHearts = HeartDispenser::CurrentHalfHeartsStored;
    DispenserLabel->SetText(IntToStringSansGarbage::GetStringForInt(halfHearts));
    DispenserLabel->SetIsVisible(halfHearts > 0);
    DispenserIcon->SetIsVisible(halfHearts > 0);
    BlinkYellowChambers(dockItems, newState);
    BlinkYellowChambers(secondaryDockItems, newState);
}

// What was pressed to open the map doesn't close it.
void MinimapUIController::OnCloseClicked(qvControl* control, qvMouseEventArgs* args) {
    constexpr float kPause = 0.5f;
    if (Time::UnscaledTime() - openTime < kPause) return;
    Minimap::Instance()->ToggleMinimap(false, false);
}

// --- The slide ---

void MinimapUIController::RecalculatePositions() {
    for (MasterPanel& master : panels) {
        const auto* parent = As<qvPanel>(master.panel->Parent());
        if (!parent) {
            // Without a parent panel there is no room to slide in, so both ends are the place
            // where the panel stands, and the slide leaves it there.
            master.activePosition = master.inactivePosition = master.panel->RelativePosition();
            continue;
        }
        const Vector2 room = parent->size - master.panel->size;
        // Only one end is written; the other keeps its zero from MasterPanel. In a parent 300
        // wide, a WEST panel 200 wide is at x = 0 when closed and at 100 when open. The docks go
        // the other way: at the far end of y when closed, at zero when open.
        if (master.direction == DungeonDataDirection::WEST)
            master.activePosition = {room.x, 0, 0};
        else
            master.inactivePosition = {0, room.y, 0};
    }
}

Routine MinimapUIController::MoveAllThings() {
    constexpr float kDuration = 0.25f;
    const bool isOpening = m_active;
    int frame = 0;
    for (float elapsed = 0; elapsed < kDuration; co_await NextFrame()) {
        // The state was switched during the slide. The routine started by that switch moves the
        // panels now, and two of them would pull against each other.
        if (m_active != isOpening) co_return;
        elapsed += GameManager::INVARIANT_DELTA_TIME;
        const float part = Mathf::Clamp01(elapsed / kDuration);
        for (const MasterPanel& master : panels) {
            // The panel's own progress, run backwards when closing. At 0.125 seconds part is 0.5,
            // so a panel from 0 to 0.6 is at 0.83 and one from 0.2 to 0.8 is at 0.5. The clamp
            // makes a panel wait before its stretch and rest after it.
            const float own = ((isOpening ? part : 1 - part) - master.start) / (master.end - master.start);
            master.panel->SetRelativePosition(Vector3::Lerp(master.inactivePosition, master.activePosition,
                                                            Mathf::SmoothStep(0, 1, Mathf::Clamp01(own))));
        }
        if (++frame == 2) ArrangeDocks();
    }
    // The loop waits a frame after its last step and then ends without looking at m_active, so the
    // map may have been opened again by now. In that case the camera must stay on.
    if (isOpening || m_active) co_return;
    minimapCamera->SetEnabled(false);
    ShowAdditionalControls(false);
    for (qvPanel* panel : {SonyControlsPanel01.Get(), SonyControlsPanel02.Get(), SonyControlsPanel01Foreign.Get(),
                           SonyControlsPanel02Foreign.Get()})
        panel->SetIsVisible(false);
}

// --- Each frame ---

// Rooms may lie below it.
static void FadeOnceRead(qvLabel& floorName, float secondsOpen) {
    constexpr float kReadingTime = 3, kFadeTime = 0.5f;
    // Full up to 3 seconds, half at 3.25, gone from 3.5 on.
    floorName.SetOpacity(1 - Mathf::Clamp01((secondsOpen - kReadingTime) / kFadeTime));
}

void MinimapUIController::EachFrame() {
    if (!GameManager::HasInstance()) return;
    if (const Pixelator* renderer = Pixelator::Instance()) m_manager->SetUIScale(renderer->ScaleTileScale / 3);
    PlaceDockPanels();
    const int playerCount = static_cast<int>(PlayersHere().size());
    // Each player with active actions may zoom, also while the map is closed, since this stands
    // before the check of m_active.
    for (int i = 0; i < playerCount; ++i) {
        const TombrelActions* actions = OrvikInput::GetInstanceForPlayer(i)->ActiveActions();
        if (!actions) continue;
        if (actions->MinimapZoomOutAction.WasPressed()) Minimap::Instance()->AttemptZoomMinimap(0.2f);
        if (actions->MinimapZoomInAction.WasPressed()) Minimap::Instance()->AttemptZoomMinimap(-0.2f);
    }
    if (GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::THIEVING_RAT)
        RatTaunty->SetIsVisible(true);
    if (!m_active) {
        m_isPanning = false;
        return;
    }
    Minimap& map = *Minimap::Instance();
    constexpr float kTap = 0.25f;
    // Tells a tap from a hold. Released 0.1 seconds after opening, the button sets HeldOpen and
    // the map stays. Released after 0.6 seconds, it leaves HeldOpen as it was, and if that is
    // false the map is closed in the same frame.
    const bool isHeld = IsMapActionHeld(), wasTapped = m_wasHeld && Time::UnscaledTime() - openTime <= kTap;
    m_wasHeld |= isHeld;
    if (!isHeld && wasTapped) map.HeldOpen = true;  // until the next tap
    // TemporarilyPreventMinimap wins over both the button and HeldOpen. The return matters because
    // the steps below are for an open map.
    if (map.TemporarilyPreventMinimap.Value() || (!map.HeldOpen && !isHeld)) {
        map.ToggleMinimap(false, false);
        return;
    }
    FadeOnceRead(*LevelNameLabel, Time::UnscaledTime() - openTime);
    UpdateDockItemSpriteScales();
    HandlePanelVisibility();
    HandleMapInput(playerCount);
}

void MinimapUIController::PlaceDockPanels() {
    const Vector2 screen = m_manager->GetScreenSize();
    auto place = [&](const qvPanel& dock, float x) {
        // The parent is moved and not the dock, whose own position within it belongs to the slide.
        dock.Parent()->SetRelativePosition({x, screen.y - dock.Height(), 0});
    };
    if (!GameManager::IsLocalCoop()) return place(*DockPanel, DockPanel->Parent()->RelativePosition().x);
    for (const qvPanel* dock : {CoopDockPanelLeft.Get(), CoopDockPanelRight.Get()})
        dock->Parent()->SetWidth(screen.x / 2);
    place(*CoopDockPanelLeft, 0);
    place(*CoopDockPanelRight, screen.x / 2);
}

void MinimapUIController::HandlePanelVisibility() {
    const PlayerController* player = OrvikInput::PlayerAtScreen();
    const bool hasGun = player && player->CurrentGun(), hasItem = player && !player->activeItems.empty();
    const bool isCoop = GameManager::IsLocalCoop();
    GrabbyPanel->SetIsVisible(true);
    // Asked anew in each frame, so the panel goes as soon as the selected entry is gone.
    ItemPanel_PC_Foreign->SetIsVisible(SelectedDockItem());
    ItemPanel_PC->SetIsVisible(false);
    ItemPanel_PC->Parent()->SetIsInteractive(false);
    ItemPanel_PC_Foreign->Parent()->SetIsInteractive(true);
    ItemPanel_Moblie_L1->SetIsVisible(hasGun);
    ItemPanel_Moblie_L1->Parent()->SetIsInteractive(hasGun);
    ItemPanel_Moblie_L2->SetIsVisible(hasItem);
    ItemPanel_Moblie_L2->Parent()->SetIsInteractive(hasItem);
    CoopDockPanelLeft->SetIsVisible(isCoop && !dockItems.empty());
    CoopDockPanelRight->SetIsVisible(isCoop && !secondaryDockItems.empty());
    DockPanel->SetIsVisible(!isCoop && !dockItems.empty());
    for (qvPanel* panel : {SonyControlsPanel01.Get(), SonyControlsPanel02.Get(), SonyControlsPanel01Foreign.Get(),
                           SonyControlsPanel02Foreign.Get()})
        panel->SetIsVisible(false);
}

// --- The floor's name ---

void MinimapUIController::UpdateLevelNameLabel() {
    GameManager* manager = GameManager::Instance();
    std::string name;
    if (DataCenterComponent::IsWeekChallenge()) {
        name = Format(fmt::runtime(LevelNameLabel->ForceGetLocalizedValue("#T_WEEK_MAP")),
                      WeekChallengeService::Instnace()->LevelOfFloor());
    } else {
        // The number is the place in dungeonFloors counted from 0, so the third entry reads 2. A
        // level that isn't in the list gets a question mark.
        const auto found = std::ranges::find(manager->dungeonFloors, manager->GetLastLoadedLevelDefinition(true));
        const bool isKnown = found != manager->dungeonFloors.end();
        const std::string number = isKnown ? std::to_string(found - manager->dungeonFloors.begin()) : "?";
        const Dungeon* floor = manager->Dungeon();
        name = LevelNameLabel->ForceGetLocalizedValue("#LEVEL") + number + ": " +
               (floor ? LevelNameLabel->ForceGetLocalizedValue(floor->DungeonFloorName) : "");
    }
    LevelNameLabel->SetText(name);
    LevelNameLabel->Invalidate();
    LevelNameLabel->PerformLayout();
}
