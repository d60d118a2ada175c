#include "ui/GameUIRoot.h"

#include "engine/gfx/Camera.h"
#include "engine/scene/Scene.h"
#include "guikit/qvGUIManager.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIBossHealthController.h"
#include "ui/UINotificationController.h"

CLASS(GameUIRoot, TimeInvariantBehaviour, uiCamera, motionGroups, motionDirections, heartControllers, blankControllers,
      p_playerCoinLabel, p_playerKeyLabel, p_specialKeySprite, MetaCurrencyObj, ammoControllers, gunNameLabels,
      p_playerAmmoLabel, itemControllers, itemNameLabels, GunventoryFolded, p_playerReloadBar,
      p_secondaryPlayerReloadBar, p_needsReloadLabel, bossController, bossController2, bossControllerSide,
      notificationController, levelNameUI, FoyerDezavazovivLabel, demoTutorialPanels_Keyboard,
      demoTutorialPanels_Controller, PauseMenuPanel, AreYouSurePanel, undiePanel, ConversationBar);

GameUIRoot* GameUIRoot::Instance() {
    if (!s_instance) s_instance = FindFirst<GameUIRoot>();
    return s_instance;
}

qvGUIManager* GameUIRoot::Manager() {
    if (!m_manager) m_manager = GetComponent<qvGUIManager>();
    return m_manager;
}

float GameUIRoot::PixelsToUnits() { return Manager()->PixelsToUnits(); }

float GameUIRoot::GameUIScalar() {
    NotBuiltYet();
    return 1;
}

void GameUIRoot::ToggleUICamera(bool enable) { Manager()->renderCamera->SetEnabled(enable); }

void GameUIRoot::SetCameraShow(bool isShow) { uiCamera->gameObject()->SetActive(isShow); }

bool GameUIRoot::BossHealthBarVisible() const {
    return bossController->IsActive() || bossController2->IsActive() || bossControllerSide->IsActive();
}

void GameUIRoot::DoNotification(EncounterTrackable* trackable) {
    notificationController->DoNotification(trackable, false);
}

bool GameUIRoot::GetPlayerConversationResponse(int& responseIndex) const {
    responseIndex = m_selectedResponse;
    return m_hasSelectedOption;
}

void GameUIRoot::HideCoreUI(const std::string& reason) { NotBuiltYet(); }
void GameUIRoot::ShowCoreUI(const std::string& reason) { NotBuiltYet(); }
void GameUIRoot::ToggleLowerPanels(bool targetVisible, bool permanent, const std::string& source) { NotBuiltYet(); }
void GameUIRoot::ToggleItemPanels(bool targetVisible) { NotBuiltYet(); }
void GameUIRoot::SetForceHideGunPanel(bool value) { NotBuiltYet(); }
void GameUIRoot::SetForceHideItemPanel(bool value) { NotBuiltYet(); }
void GameUIRoot::UpdateScale() { NotBuiltYet(); }
qvPanel* GameUIRoot::AddControlToMotionGroups(qvControl* control, DungeonDataDirection dir, bool nonCore) {
    return NotBuiltYet();
}
void GameUIRoot::RemoveControlFromMotionGroups(qvControl* control) { NotBuiltYet(); }
void GameUIRoot::UpdateControlMotionGroup(qvControl* control) { NotBuiltYet(); }
qvPanel* GameUIRoot::GetMotionGroupParent(qvControl* control) { return NotBuiltYet(); }
void GameUIRoot::RecalculateTargetPositions() { NotBuiltYet(); }
void GameUIRoot::TransitionTargetMotionGroup(qvControl* motionGroup, bool targetVisibility, bool targetLockState,
                                             bool instant) {
    NotBuiltYet();
}
void GameUIRoot::MoveNonCoreGroupOnscreen(qvControl* control, bool reversed) { NotBuiltYet(); }
void GameUIRoot::MoveNonCoreGroupImmediately(qvControl* control, bool offScreen) { NotBuiltYet(); }
Routine GameUIRoot::HandleGenericPositionLerp(Ref<qvControl> targetControl, Vector3 delta, float duration) {
    return NotBuiltYet();
}
void GameUIRoot::UpdatePlayerHealthUI(PlayerController* player, HealthHaver* hh) { NotBuiltYet(); }
void GameUIRoot::UpdatePlayerBlankUI(PlayerController* player) { NotBuiltYet(); }
void GameUIRoot::UpdatePlayerConsumables(PlayerConsumables* playerConsumables) { NotBuiltYet(); }
void GameUIRoot::UpdateSpecialKeys(PlayerConsumables* playerConsumables) { NotBuiltYet(); }
void GameUIRoot::SetMetaShow(bool isShow) { NotBuiltYet(); }
void GameUIRoot::DoHealthBarForEnemy(AIActor* sourceEnemy) { NotBuiltYet(); }
void GameUIRoot::UpdateGunData(GunInventory* inventory, int inventoryShift, PlayerController* sourcePlayer) {
    NotBuiltYet();
}
void GameUIRoot::SetAmmoCountColor(Color targetcolor, PlayerController* sourcePlayer) { NotBuiltYet(); }
GameUIAmmoController* GameUIRoot::GetAmmoControllerForPlayerID(int playerID) { return NotBuiltYet(); }
void GameUIRoot::TemporarilyShowGunName(bool primaryPlayer) { NotBuiltYet(); }
void GameUIRoot::ClearGunName(bool primaryPlayer) { NotBuiltYet(); }
void GameUIRoot::UpdateItemData(PlayerController* targetPlayer, PlayerItem* item,
                                const std::vector<Ref<PlayerItem>>& items) {
    NotBuiltYet();
}
GameUIItemController* GameUIRoot::GetItemControllerForPlayerID(int playerID) { return NotBuiltYet(); }
void GameUIRoot::TemporarilyShowItemName(bool primaryPlayer) { NotBuiltYet(); }
void GameUIRoot::ClearItemName(bool primaryPlayer) { NotBuiltYet(); }
void GameUIRoot::AddPassiveItemToDock(PassiveItem* item, PlayerController* sourcePlayer) { NotBuiltYet(); }
void GameUIRoot::RemovePassiveItemFromDock(PassiveItem* item) { NotBuiltYet(); }
void GameUIRoot::RemoveAllPassiveItemFromDock() { NotBuiltYet(); }
void GameUIRoot::TriggerRedorEduzGunSelect(PlayerController* sourcePlayer) { NotBuiltYet(); }
void GameUIRoot::ShowSwapGunPanel(bool isShow) { NotBuiltYet(); }
void GameUIRoot::UnfoldGunventory(bool doItems) { NotBuiltYet(); }
void GameUIRoot::RefoldGunventory() { NotBuiltYet(); }
spkClippedSprite* GameUIRoot::GetSpriteForUnfoldedGun(int playerID, int gunIndex) { return NotBuiltYet(); }
spkClippedSprite* GameUIRoot::GetSpriteForUnfoldedItem(int playerID, int itemIndex) { return NotBuiltYet(); }
GameUIReloadBarController* GameUIRoot::GetReloadBarForPlayer(PlayerController* p) { return NotBuiltYet(); }
void GameUIRoot::StartPlayerReloadBar(PlayerController* attachObject, Vector3 offset, float duration) { NotBuiltYet(); }
bool GameUIRoot::AttemptActiveReload(PlayerController* targetPlayer) { return NotBuiltYet(); }
void GameUIRoot::ForceClearReload(int targetPlayerIndex) { NotBuiltYet(); }
void GameUIRoot::InformNeedsReload(PlayerController* attachPlayer, Vector3 offset, float customDuration,
                                   const std::string& customKey) {
    NotBuiltYet();
}
void GameUIRoot::TriggerBossKillCam(Projectile* killerProjectile, SpeculativeRigidbody* bossSRB) { NotBuiltYet(); }
void GameUIRoot::EndBossKillCam() { NotBuiltYet(); }
void GameUIRoot::DoDamageNumber(Vector3 worldPosition, float heightOffGround, int damage) { NotBuiltYet(); }
GameObject* GameUIRoot::RegisterDefaultLabel(Transform* attachTransform, Vector3 offset, const std::string& text) {
    return NotBuiltYet();
}
void GameUIRoot::DeregisterDefaultLabel(Transform* attachTransform) { NotBuiltYet(); }
bool GameUIRoot::TransformHasDefaultLabel(Transform* attachTransform) const { return NotBuiltYet(); }
void GameUIRoot::ForceRemoveDefaultLabel(DefaultLabelController* label) { NotBuiltYet(); }
void GameUIRoot::ClearAllDefaultLabels() { NotBuiltYet(); }
void GameUIRoot::ToggleAllDefaultLabels(bool visible, const std::string& reason) { NotBuiltYet(); }
void GameUIRoot::TriggerDemoModeTutorialScreens() { NotBuiltYet(); }
void GameUIRoot::ShowPauseMenu() { NotBuiltYet(); }
void GameUIRoot::HidePauseMenu() { NotBuiltYet(); }
void GameUIRoot::ReturnToBasePause() { NotBuiltYet(); }
bool GameUIRoot::IsPausePanelOpened() { return NotBuiltYet(); }
bool GameUIRoot::HasOpenPauseSubmenu() { return NotBuiltYet(); }
void GameUIRoot::DoAreYouSure(const std::string& questionKey, bool focusYes, const std::string& secondaryKey) {
    NotBuiltYet();
}
void GameUIRoot::SelectAreYouSureOption(bool isSure) { NotBuiltYet(); }
void GameUIRoot::CheckKeepModifiersQuickRestart(int requiredCredits) { NotBuiltYet(); }
void GameUIRoot::DisplayUndiePanel() { NotBuiltYet(); }
void GameUIRoot::ToggleBG(qvControl* rawTarget) { NotBuiltYet(); }
void GameUIRoot::InitializeConversationPortrait(PlayerController* player) { NotBuiltYet(); }
bool GameUIRoot::DisplayPlayerConversationOptions(PlayerController* interactingPlayer, TalkModule* sourceModule,
                                                  const std::string& overrideResponse1,
                                                  const std::string& overrideResponse2) {
    return NotBuiltYet();
}
bool GameUIRoot::DisplayPlayerConversationOptions(PlayerController* interactingPlayer,
                                                  const std::vector<std::string>& responses) {
    return NotBuiltYet();
}
void GameUIRoot::SetConversationResponse(int selected) { NotBuiltYet(); }
void GameUIRoot::SelectConversationResponse() { NotBuiltYet(); }
void GameUIRoot::ConvertCoreUIToCoopMode() { NotBuiltYet(); }
void GameUIRoot::DisableCoopPlayerUI(PlayerController* deadPlayer) { NotBuiltYet(); }
void GameUIRoot::ReenableCoopPlayerUI(PlayerController* deadPlayer) { NotBuiltYet(); }
void GameUIRoot::EnterBattleLevel() { NotBuiltYet(); }
