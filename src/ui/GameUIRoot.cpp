/*
 * Brings up the HUD of a scene, then switches its panels, cameras and size, and opens the online
 * layer's windows for a floor. SetUp runs as a routine from WhenStarted and leaves the two-player
 * layout and the weapon panel for a frame later. Whether guns and items show hangs on the reasons
 * in ForceLowerPanelsInvisibleOverride: ToggleLowerPanels writes them, ToggleItemPanels only reads
 * them, and InvariantUpdate withdraws the two that belong to conversations.
 */
#include "ui/GameUIRoot.h"

#include "actors/HealthHaver.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "dungeon/Dungeon.h"
#include "dungeon/tiles/TileIndices.h"
#include "engine/core/JsonRecords.h"
#include "engine/gfx/Camera.h"
#include "engine/scene/Scene.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvGame.h"
#include "guikit/qvLabel.h"
#include "guikit/qvLanguageManager.h"
#include "guikit/qvPanel.h"
#include "net/GameNetPortal.h"
#include "online/AnalyticsRecords.h"
#include "online/SDKEntry.h"
#include "player/PlayerController.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WhoPlays.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIBlankController.h"
#include "ui/GameUIBossHealthController.h"
#include "ui/GameUIHeartController.h"
#include "ui/GameUIItemController.h"
#include "ui/LevelNameUIManager.h"
#include "ui/UINotificationController.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/pasts/TimeTubeCreditsController.h"

CLASS(GameUIRoot, TimeInvariantBehaviour, uiCamera, motionGroups, motionDirections, heartControllers, blankControllers,
      p_playerCoinLabel, p_playerKeyLabel, p_specialKeySprite, MetaCurrencyObj, ammoControllers, gunNameLabels,
      itemControllers, itemNameLabels, GunventoryFolded, p_playerReloadBar, p_secondaryPlayerReloadBar,
      p_needsReloadLabel, bossController, bossController2, bossControllerSide, notificationController, levelNameUI,
      FoyerDezavazovivLabel, demoTutorialPanels_Keyboard, demoTutorialPanels_Controller, PauseMenuPanel,
      AreYouSurePanel, undiePanel, ConversationBar);
ANSWER(qvGame::IsHud, [](const qvGUIManager& manager) { return manager.GetComponent<GameUIRoot>() != nullptr; });
// Null while the scene has no root, so whoever asks must cope without a language manager.
ANSWER(qvGame::CommonLanguages, []() -> qvLanguageManager* {
    const GameUIRoot* root = GameUIRoot::Instance();
    return root ? root->GetComponent<qvLanguageManager>() : nullptr;
});

// A failed search isn't remembered: until a root is found, each call searches the scene again.
GameUIRoot* GameUIRoot::Instance() {
    if (!s_instance) s_instance = FindFirst<GameUIRoot>();
    return s_instance;
}

qvGUIManager* GameUIRoot::Manager() {
    if (!m_manager) m_manager = GetComponent<qvGUIManager>();
    return m_manager;
}

float GameUIRoot::PixelsToUnits() { return Manager()->PixelsToUnits(); }

// --- The beginning ---

GameManagerLevelOverrideState GameUIRoot::LevelState() {
    // Without a run this is NONE, so the tests for FOYER and END_TIMES simply fail.
    return GameManager::HasInstance() ? GameManager::Instance()->CurrentLevelOverrideState()
                                      : GameManagerLevelOverrideState::NONE;
}

void GameUIRoot::WhenCreated() {
    TimeInvariantBehaviour::WhenCreated();
    ListenToPlayers();
    ListenToBosses();
}

void GameUIRoot::WhenStarted() { StartRoutine(SetUp()); }

Routine GameUIRoot::SetUp() {
    PlaceHealthRows();
    // A copy, so that the loop keeps its length and order whatever AddControlToMotionGroups does
    // to motionGroups. Directions are read by the same index, so there must be at least one for
    // each group.
    std::vector<Ref<qvControl>> authoredGroups = motionGroups;
    for (size_t i = 0; i < authoredGroups.size(); ++i) AddControlToMotionGroups(authoredGroups[i], motionDirections[i]);
    RecalculateTargetPositions();
    m_yesButton = AreYouSurePanel->Find<qvButton>("YesButton");
    m_otherButton = AreYouSurePanel->Find<qvButton>("OtherButton");
    m_noButton = AreYouSurePanel->Find<qvButton>("NoButton");
    m_questionLabel = AreYouSurePanel->Find<qvLabel>("TopLabel");
    m_secondaryLabel = AreYouSurePanel->Find<qvLabel>("SecondaryLabel");
    notificationController->Initialize();
    // These three lists share an index, with the primary player at 0. Nothing is entered here for
    // a second player.
    m_reloadLabels = {p_needsReloadLabel};
    m_displayingReloadNeeded = {false};
    m_reloadBars = {p_playerReloadBar};

    // Neither call names a source, so both hide for "generic", and only showing with that same
    // reason brings things back.
    if (!IsAnybodyHere()) {
        HideCoreUI();
        ToggleLowerPanels(false);
    }
    if (LevelState() == GameManagerLevelOverrideState::FOYER) {
        // Goes past m_isCameraWanted, which keeps its value; the next ApplyCamera decides afresh.
        if (Foyer::DoMainMenu()) Manager()->renderCamera->SetEnabled(false);
        DropMotionGroupsOfHub();
    }
    if (CameraController* camera =
            GameManager::HasInstance() ? GameManager::Instance()->MainCameraController() : nullptr)
        camera->OnFinishedFrame.Add<&GameUIRoot::UpdateReloadLabelsOnCameraFinishedFrame>(this);
    // Until the next frame m_WeaponPanelController is null, and it stays so if there is no child
    // called WeaponPanel.
    co_await NextFrame();
    if (GameManager::IsLocalCoop()) ConvertCoreUIToCoopMode();
    if (Transform* panel = transform()->Find("WeaponPanel"))
        m_WeaponPanelController = panel->gameObject()->GetComponent<GameUIAmmoController>();
}

void GameUIRoot::PlaceHealthRows() {
    constexpr float kCoopShift = 160, kLeastLeft = 18;
    for (qvPanel* panel : {heartControllers[0]->Panel(), blankControllers[0]->Panel()}) {
        Vector2 place = panel->RelativePosition();
        // With several players online, x = 10 becomes 170; otherwise it is raised to 18, while 30
        // stays 30. The shift is added to the present place, so a second call online would move
        // the rows again.
        place.x = GameNetPortal::IsMultiplayerMode() ? place.x + kCoopShift : std::max(place.x, kLeastLeft);
        panel->SetRelativePosition(place);
    }
}

// The hub shows none of them but the banner for pickups.
void GameUIRoot::DropMotionGroupsOfHub() {
    // Backwards, because erasing an entry moves only those behind it, which have been looked at
    // already. Both lists lose the same index, or the remaining groups would slide in the wrong
    // directions.
    for (size_t i = motionGroups.size(); i-- > 0;) {
        if (motionGroups[i] == notificationController->Panel()) continue;
        motionGroups[i]->Parent()->SetIsVisible(false);
        motionGroups.erase(motionGroups.begin() + static_cast<int>(i));
        motionDirections.erase(motionDirections.begin() + static_cast<int>(i));
    }
}

void GameUIRoot::InvariantUpdate(float realDeltaTime) {
    if (!GameManager::HasInstance()) return;
    GameManager* manager = GameManager::Instance();
    // While a floor loads, the name is banished every frame and nothing below runs, so reasons for
    // hiding stay as they are.
    if (manager->IsLoadingLevel()) {
        levelNameUI->BanishLevelNameText();
        return;
    }
    MakeRoomForFingers();
    // An empty place counts as free, so a missing player can't keep the panels hidden.
    auto isFree = [](const PlayerController* player) {
        return !player || player->CurrentInputState() == PlayerInputState::AllInput;
    };
    // Checked every frame: a "conversation" reason set while all players still have full input is
    // gone again at the next update, unless a character is being chosen.
    if (ForceLowerPanelsInvisibleOverride.HasOverride("conversation") && !manager->IsSelectingCharacter &&
        std::ranges::all_of(manager->AllPlayers(), isFree))
        ToggleLowerPanels(true, false, "conversation");
    if (!DisplayingConversationBar() && ForceLowerPanelsInvisibleOverride.HasOverride("conversationBar"))
        ToggleLowerPanels(true, false, "conversationBar");
}

// --- Size and camera ---

float GameUIRoot::GameUIScalar() {
    // The small size gives way while the game is paused or the time tube runs; both then use the
    // full scale of 1.
    bool isFull =
        TimeTubeCreditsController::IsTimeTubing || (GameManager::HasInstance() && GameManager::Instance()->IsPaused());
    return !isFull && GameManager::Options()->SmallUIEnabled ? 0.5f : 1;
}

void GameUIRoot::UpdateScale() {
    for (GameUIHeartController* hearts : heartControllers) hearts->UpdateScale();
    for (GameUIBlankController* blanks : blankControllers) blanks->UpdateScale();
    for (GameUIAmmoController* ammo : ammoControllers) ammo->UpdateScale();
    for (GameUIItemController* items : itemControllers) items->UpdateScale();
    const Pixelator* renderer = Pixelator::Instance();
    for (const auto* labels : {&gunNameLabels, &itemNameLabels})
        for (qvLabel* label : *labels) label->SetTextScale(renderer->CurrentTileScale);
    // A tile scale of 6 gives 2, or 1 with the small UI. The field is read directly, so nothing is
    // scaled here until Manager() has been called once.
    if (m_manager) m_manager->SetUIScale(renderer->ScaleTileScale / 3 * GameUIScalar());
    // Last, so that listeners find the new sizes already in place.
    OnScaleUpdate();
}

void GameUIRoot::ToggleUICamera(bool enable) {
    Log::Message("qv UI相机切换:{0}", enable);
    m_isCameraWanted = enable;
    ApplyCamera();
}

// Whoever has opened a menu sees it, also where a scene has hidden everything.
void GameUIRoot::ApplyCamera() {
    // The wish is kept apart from the open menu, so closing the menu can return to what was last
    // asked for. At least one gun label must exist.
    gunNameLabels[0]->GetManager()->renderCamera->SetEnabled(m_isCameraWanted || m_menuOverlay.IsOpen());
}

void GameUIRoot::SetCameraShow(bool isShow) { uiCamera->gameObject()->SetActive(isShow); }

void GameUIRoot::SetMetaShow(bool isShow) {
    if (auto* panel = MetaCurrencyObj ? MetaCurrencyObj->GetComponent<qvPanel>() : nullptr) panel->SetIsVisible(isShow);
}

// --- Guns and items ---

void GameUIRoot::ShowItemPanel(GameUIItemController* items, bool isVisible) {
    if (!items) return;
    items->GetComponent<qvPanel>()->SetIsVisible(isVisible);
    // The panel may show while the player has no item, but the renderers stay off until there is
    // one.
    items->ToggleRenderers(isVisible && items->HasItem());
    items->temporarilyPreventVisible = !isVisible;
}

// Whoever falls beside his partner has no use for them any more.
static bool IsGhostSoon(const PlayerController* player) {
    // In local co-op a dead player counts before IsGhost is set; elsewhere only IsGhost does.
    return player && (player->IsGhost || (GameManager::IsLocalCoop() && player->healthHaver()->IsDead()));
}

void GameUIRoot::ToggleLowerPanels(bool targetVisible, bool permanent, const std::string& source) {
    using enum GameManagerLevelOverrideState;
    // At this point even the reason stays in place; hiding still works.
    if (targetVisible && LevelState() == END_TIMES) return;
    // Recorded before any panel is touched, since Value() below must include it. If "conversation"
    // and "conversationBar" both hide the panels, withdrawing one leaves Value() true and they
    // stay hidden.
    ForceLowerPanelsInvisibleOverride.SetOverride(source.empty() ? "generic" : source, !targetVisible);
    std::vector<Ref<PlayerController>> players;
    if (GameManager::HasInstance()) players = GameManager::Instance()->AllPlayers();
    // With two players online, index 1 then lies beyond the list, so its panels are hidden rather
    // than shown.
    if (GameNetPortal::IsMultiplayerMode() && players.size() > 1) players.resize(1);  // the other one sees his own
    for (size_t i = 0; i < ammoControllers.size(); ++i) {
        // Showing passes over these players and leaves their panels as they were; hiding still
        // reaches them.
        if (targetVisible && i < players.size() && IsGhostSoon(players[i])) continue;
        // The loop counts player IDs, not places in ammoControllers, which differ when two play on
        // one device.
        GameUIAmmoController* guns = GetAmmoControllerForPlayerID(static_cast<int>(i));
        // Once hidden permanently, a player's guns and items are passed over by every later call,
        // even one that asks to show them permanently.
        if (guns->forceInvisiblePermanent) continue;
        bool isVisible =
            targetVisible && LevelState() != FOYER && i < players.size() && !ForceLowerPanelsInvisibleOverride.Value();
        guns->GetComponent<qvPanel>()->SetIsVisible(isVisible);
        guns->ToggleRenderers(isVisible);
        if (permanent) guns->forceInvisiblePermanent = !targetVisible;
        guns->temporarilyPreventVisible = !isVisible;
        ShowItemPanel(GetItemControllerForPlayerID(static_cast<int>(i)), isVisible);
    }
}

void GameUIRoot::ToggleItemPanels(bool targetVisible) {
    const std::vector<Ref<PlayerController>>& players = GameManager::Instance()->AllPlayers();
    const bool isVisible = targetVisible && LevelState() != GameManagerLevelOverrideState::FOYER &&
                           !ForceLowerPanelsInvisibleOverride.Value();
    // Unlike ToggleLowerPanels, this records no reason and actively hides the items of ghosts.
    for (size_t i = 0; i < players.size(); ++i)
        ShowItemPanel(GetItemControllerForPlayerID(static_cast<int>(i)), isVisible && !IsGhostSoon(players[i]));
    // After the loop, because that may just have shown the second panel for a partner who plays
    // online.
    if (!GameManager::IsLocalCoop() && itemControllers.size() >= 2) ShowItemPanel(itemControllers[1], false);
}

// --- Messages ---

bool GameUIRoot::BossHealthBarVisible() const {
    return bossController->IsActive() || bossController2->IsActive() || bossControllerSide->IsActive();
}

// --- Floors ---

void GameUIRoot::ShowWindow(UIWindowId id, bool isShown) {
    UIComponent* windows = GameEntry::UI();
    // Does nothing when the window already is as wanted, so repeated calls neither open nor close
    // it twice.
    if (!windows || !windows->GetUIWindow(id) || windows->IsUIWindowOpened(id) == isShown) return;
    isShown ? windows->OpenWindow(id) : windows->CloseWindow(id);
}

void GameUIRoot::EnterBattleLevel() {
    const bool isOnline = GameNetPortal::IsMultiplayerMode();
    ShowWindow(UIWindowId::Lobby, false);
    ShowWindow(UIWindowId::Battle, true);
    // Opened online and closed otherwise, so one left over from an earlier game doesn't stay.
    ShowWindow(UIWindowId::Main, isOnline);
    const Dungeon& floor = *GameManager::Instance()->Dungeon();
    const int id = static_cast<int>(floor.tileIndices.tilesetId);
    // Both events carry the same two values, the floor's short name and its tileset as a number;
    // only the event and its record differ.
    if (isOnline)
        SDKEntry::TrackEvent("#GameIntoLayer_Online", WriteJson(GameIntoLayer_Online{floor.DungeonShortName, id}));
    else
        SDKEntry::TrackEvent("#GameIntoLayer", WriteJson(GameIntoLayer{floor.DungeonShortName, id}));
}
