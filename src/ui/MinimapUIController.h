#pragma once
#include "core/DungeonDataDirection.h"
#include "engine/Core.h"

class AdvancedSynergyEntry;
class Camera;
class EncounterTrackable;
class OrvikInput;
class PassiveItem;
class PlayerController;
class RoomHandler;
class qvButton;
class qvControl;
class qvDoubleTapGesture;
class qvGUIManager;
class qvLabel;
class qvMouseEventArgs;
class qvPanel;
class qvResizeGesture;
class qvSprite;
class spkBaseSprite;
class spkSprite;
class spkSpriteAnimator;

// What stands around the large map: the floor's name, the items that the players carry, and what they can drop. While
// the map is open, all input for it comes here.
class MinimapUIController : public Component {
public:
    Ref<qvSprite> DockSprite;
    // These slide in and out, each within the panel on which it stands.
    Ref<qvPanel> GrabbyPanel;
    Ref<qvPanel> ItemPanel_PC;
    Ref<qvPanel> ItemPanel_PC_Foreign;
    Ref<qvPanel> ItemPanel_Moblie_L1;
    Ref<qvPanel> ItemPanel_Moblie_L2;
    Ref<qvPanel> SonyControlsPanel01;
    Ref<qvPanel> SonyControlsPanel02;
    Ref<qvPanel> SonyControlsPanel01Foreign;
    Ref<qvPanel> SonyControlsPanel02Foreign;
    Ref<qvPanel> DockPanel;
    Ref<qvPanel> CoopDockPanelLeft;
    Ref<qvPanel> CoopDockPanelRight;

    Ref<qvSprite> ControllerCrosshair;  // what it holds shows while it is on a teleporter
    Ref<qvLabel> LevelNameLabel;
    // Drop the selected item.
    Ref<qvButton> DropItemButton;
    Ref<qvSprite> DropItemSprite;
    Ref<qvLabel> DropItemLabel;
    Ref<qvButton> DropItemButtonForeign;
    Ref<qvSprite> DropItemSpriteForeign;
    Ref<qvLabel> DropItemLabelForeign;
    Ref<qvButton> InfoItemButton;           // opens the book at the selected item
    Ref<qvButton> ItemPanel_Moblie_L1_Btn;  // drops the gun in hand
    Ref<qvButton> ItemPanel_Moblie_L2_Btn;  // drops the active item
    Ref<qvButton> m_closeButton;
    std::vector<Ref<qvControl>> AdditionalControlsToToggle;
    Ref<Camera> minimapCamera;  // sees these controls
    Ref<qvSprite> TurboModeIndicator;
    Ref<qvSprite> DispenserIcon;
    Ref<qvLabel> DispenserLabel;
    Ref<qvSprite> RatTaunty;

    void ToggleState(bool active);
    bool HasJustSwitched() const { return openTime == Time::UnscaledTime(); }
    void UpdateLevelNameLabel();

    // --- The dock: a row of the passive items ---

    void AddPassiveItemToDock(PassiveItem* item, PlayerController* itemOwner);
    void RemovePassiveItemFromDock(PassiveItem* item);
    void ClearAllPassiveItemFormDock();
    // By its place in the dock of the primary player (0) or the other one (1).
    void SelectDockItem(int i, int targetPlayerID);
    void ShowItemActions(const std::string& info, const std::string& drop);
    void DeselectDockItem();
    void DropSelectedItem();
    void InfoSelectedItem();
    void DropCurrentGun();
    void DropCurrentProp();
    // Marks all that makes a synergy with the item, in the docks and among guns and items.
    void UpdateSynergyHighlights(int selectedID);
    void ClearSynergyHighlights();

    // --- Teleporters ---

    void SelectNearbyTeleportIcon(Vector2 positionToCheck);
    // To the room that is selected. False when nobody goes.
    bool AttemptTeleport();
    // The other peer's player teleports.
    void AttemptTeleportForNet(int roomIndex);

    void WhenStarted() override;
    void EachFrame() override;

private:
    // A part of the slide, 0 to 1.
    struct MasterPanel {
        Ref<qvPanel> panel;
        DungeonDataDirection direction;
        float start, end;
        Vector3 activePosition{}, inactivePosition{};
    };
    struct DockItem {
        Ref<spkSprite> sprite;
        Ref<PassiveItem> item;
    };
    using Dock = std::vector<DockItem>;
    enum class DockPlace { Single, Left, Right };

    // --- Opening and closing ---

    void RegisterPanels();
    void Activate();
    void Deactivate();
    void PostStateChanged(bool newState);
    void ShowAdditionalControls(bool areShown);
    void RecalculatePositions();
    Routine MoveAllThings();
    void OnCloseClicked(qvControl* control, qvMouseEventArgs* args);
    void HandlePanelVisibility();
    void PlaceDockPanels();

    Ref<qvGUIManager> m_manager;
    std::vector<MasterPanel> panels;
    bool m_active = false;
    float openTime = 0;      // of the last switch
    bool m_wasHeld = false;  // by its button, since then

    // --- The dock ---

    Dock& SelectedDockItems() { return m_targetDockIndex == 1 ? secondaryDockItems : dockItems; }
    DockItem* SelectedDockItem();
    EncounterTrackable* EntryOfSelectedItem();
    spkSprite* AddSPKSpriteToPanel(spkBaseSprite* sourceSprite, qvPanel* parent);
    static void PostprocessPassiveDockSprite(PassiveItem* item, spkSprite* itemSprite);
    void ArrangeDocks();
    void ArrangeDockItems(const Dock& dock, qvSprite* dockSprite, DockPlace place);
    void UpdateDockItemSpriteScales();
    void BlinkYellowChambers(const Dock& dock, bool isOpening);
    Routine HandleDelayedAnimation(Ref<spkSpriteAnimator> targetAnimator, std::string animationName, float delayTime);
    void HighlightSynergy(const AdvancedSynergyEntry& synergy, int selectedID, const PlayerController& player,
                          int playerIndex);
    void HighlightUnfolded(spkBaseSprite* sprite);
    void CreateArrow(spkBaseSprite* targetSprite, qvControl* targetParent);
    void HandleDropClicked(qvControl* control, qvMouseEventArgs* args) { DropSelectedItem(); }
    void HandleInfoClicked(qvControl* control, qvMouseEventArgs* args) { InfoSelectedItem(); }
    void HandleDropGunClicked(qvControl* control, qvMouseEventArgs* args) { DropCurrentGun(); }
    void HandleDropItemClicked(qvControl* control, qvMouseEventArgs* args) { DropCurrentProp(); }

    int m_targetDockIndex = 0;
    int m_selectedDockItemIndex = -1;
    Dock dockItems;           // of the primary player
    Dock secondaryDockItems;  // of the other one
    std::vector<Ref<qvSprite>> extantSynergyArrows;

    // --- Input ---

    static bool IsMapActionHeld();
    void HandleMapInput(int playerCount);
    void HandlePointer();
    void Point(Vector2 pointer, bool isPressed, bool isReleased, bool isPinch);
    void BeginDrag(Vector2 pointer);
    void Drag(Vector2 pointer);
    void HoldForPinch(Vector2 pointer);
    bool IsTapOnMap(Vector2 pointer) const;
    // One player moves the map at a time.
    void HandlePad(int playerIndex, const OrvikInput& input, bool& hasPanned);
    void StepThroughDock(int playerIndex, int step);
    void StepToTeleporter(int step);
    void HandlePinch(qvResizeGesture* gesture);
    void HandleDoubleTap(qvDoubleTapGesture* gesture);
    void ForgetTeleportTarget();
    void ShowCrosshairState();
    Routine ViceClientAttemptTeleportForNet(int roomIndex);

    bool m_isPanning = false;
    Vector2 m_lastMousePosition;
    Vector2 m_pressPosition;
    float m_furthestFromPress = 0;  // in pixels of the screen
    Ref<spkBaseSprite> m_currentTeleportIconSprite;
    Ref<RoomHandler> m_currentTeleportTarget;
    int m_currentTeleportTargetIndex = 0;
};
