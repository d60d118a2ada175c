#include "ui/MinimapUIController.h"

CLASS(MinimapUIController, Component, DockSprite, QuestPanel, GrabbyPanel, ItemPanel_PC, ItemPanel_PC_Foreign,
      ItemPanel_Moblie_L1, ItemPanel_Moblie_L2, SonyControlsPanel01, SonyControlsPanel02, SonyControlsPanel01Foreign,
      SonyControlsPanel02Foreign, DockPanel, CoopDockPanelLeft, CoopDockPanelRight, ControllerCrosshair, LevelNameLabel,
      DropItemButton, DropItemSprite, DropItemLabel, DropItemButtonForeign, DropItemSpriteForeign, DropItemLabelForeign,
      ItemPanel_Moblie_L1_Btn, ItemPanel_Moblie_L2_Btn, m_closeButton, AdditionalControlsToToggle, minimapCamera,
      TurboModeIndicator, DispenserIcon, DispenserLabel, RatTaunty);

void MinimapUIController::ToggleState(bool active) { NotBuiltYet(); }
void MinimapUIController::AddPassiveItemToDock(PassiveItem* item, PlayerController* itemOwner) { NotBuiltYet(); }
void MinimapUIController::RemovePassiveItemFromDock(PassiveItem* item) { NotBuiltYet(); }
void MinimapUIController::ClearAllPassiveItemFormDock() { NotBuiltYet(); }
void MinimapUIController::AttemptTeleportForNet(int roomIndex) { NotBuiltYet(); }
bool MinimapUIController::AttemptTeleport() { return NotBuiltYet(); }
void MinimapUIController::UpdateLevelNameLabel() { NotBuiltYet(); }
