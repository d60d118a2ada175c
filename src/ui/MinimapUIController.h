#pragma once
#include "engine/Core.h"

class Camera;
class PassiveItem;
class PlayerController;
class qvButton;
class qvControl;
class qvLabel;
class qvPanel;
class qvSprite;

// What stands around the large map: the floor's name, the items that the players carry, and help.
class MinimapUIController : public Component {
public:
    Ref<qvSprite> DockSprite;
    Ref<qvPanel> QuestPanel;
    // These slide in and out.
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

    Ref<qvSprite> ControllerCrosshair;
    Ref<qvLabel> LevelNameLabel;
    Ref<qvButton> DropItemButton;
    Ref<qvSprite> DropItemSprite;
    Ref<qvLabel> DropItemLabel;
    Ref<qvButton> DropItemButtonForeign;
    Ref<qvSprite> DropItemSpriteForeign;
    Ref<qvLabel> DropItemLabelForeign;
    Ref<qvButton> ItemPanel_Moblie_L1_Btn;
    Ref<qvButton> ItemPanel_Moblie_L2_Btn;
    Ref<qvButton> m_closeButton;
    std::vector<Ref<qvControl>> AdditionalControlsToToggle;
    Ref<Camera> minimapCamera;
    Ref<qvSprite> TurboModeIndicator;
    Ref<qvSprite> DispenserIcon;
    Ref<qvLabel> DispenserLabel;
    Ref<qvSprite> RatTaunty;

    void ToggleState(bool active);
    void AddPassiveItemToDock(PassiveItem* item, PlayerController* itemOwner);
    void RemovePassiveItemFromDock(PassiveItem* item);
    void ClearAllPassiveItemFormDock();
    // The other peer's player teleports.
    void AttemptTeleportForNet(int roomIndex);
    bool AttemptTeleport();
    void UpdateLevelNameLabel();
};
