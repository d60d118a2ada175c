#pragma once
#include "core/DungeonDataDirection.h"
#include "core/Overlays.h"
#include "core/OverridableBool.h"
#include "core/TimeInvariantBehaviour.h"
#include "core/shown/Answers.h"
#include "core/shown/Hud.h"
#include "core/shown/WorldLabels.h"
#include "engine/core/Dictionary.h"
#include "ui/HudFade.h"
#include "ui/UnfoldedCards.h"

class Camera;
class ConversationBarController;
class DefaultLabelController;
class Dungeon;
class EncounterTrackable;
class GameUIAmmoController;
class GameUIBlankController;
class GameUIBossHealthController;
class GameUIHeartController;
class GameUIItemController;
class GameUIReloadBarController;
class GunInventory;
class LevelNameUIManager;
class OrvikInput;
class PassiveItem;
class PauseMenuController;
class PlayerConsumables;
class PlayerController;
class PlayerItem;
class TalkModule;
class UINotificationController;
class qvButton;
class qvControl;
class qvGUIManager;
class qvLabel;
class qvMouseEventArgs;
class qvPanel;
class qvScrollPanel;
class qvSlider;
class qvSprite;
class spkClippedSprite;
enum class GameManagerLevelOverrideState : int;
enum class UIWindowId : int;

// What players see while they play: hearts, guns, items, money, bars, labels and questions. It hears of players by
// their signals, and looks at them once a frame.
//
// Whatever is hidden for a reason comes back when the last reason is withdrawn; an empty reason is "generic". Of each
// player's things, that with index 0 belongs to the primary player unless it says otherwise.
class GameUIRoot : public TimeInvariantBehaviour, public Hud, public WorldLabels, public Answers {
public:
    // Searched in the scene when none is known.
    static GameUIRoot* Instance();
    static bool HasInstance() { return static_cast<bool>(s_instance); }
    qvGUIManager* Manager() override;
    float PixelsToUnits();
    // The size of the HUD.
    static float GameUIScalar();

    // --- Showing and hiding ---

    OverridableBool CoreUIHidden{false};
    OverridableBool ForceLowerPanelsInvisibleOverride{false};

    void HideCoreUI(const std::string& reason = {}) override;
    void ShowCoreUI(const std::string& reason = {}) override;
    bool IsCoreUIVisible() const override { return !CoreUIHidden.Value(); }
    void ToggleLowerPanels(bool targetVisible, bool permanent = false, const std::string& source = {}) override;
    void ToggleItemPanels(bool targetVisible);
    bool ForceHideGunPanel() const { return m_forceHideGunPanel; }
    void SetForceHideGunPanel(bool value) override;
    bool ForceHideItemPanel() const { return m_forceHideItemPanel; }
    void SetForceHideItemPanel(bool value) override;

    Ref<Camera> uiCamera;
    void ToggleUICamera(bool enable) override;
    void SetCameraShow(bool isShow);
    void UpdateScale();
    Event<void()> OnScaleUpdate;

    // --- Controls that slide ---

    // Each stands in a panel of its own, in which it moves between its places on and off the screen. Core ones go with
    // the core HUD.
    std::vector<Ref<qvControl>> motionGroups;
    std::vector<DungeonDataDirection> motionDirections;  // where each leaves the screen

    qvPanel* AddControlToMotionGroups(qvControl* control, DungeonDataDirection dir, bool nonCore = false) override;
    void RemoveControlFromMotionGroups(qvControl* control) override;
    void UpdateControlMotionGroup(qvControl* control);
    qvPanel* GetMotionGroupParent(qvControl* control);
    void RecalculateTargetPositions();
    void TransitionTargetMotionGroup(qvControl* motionGroup, bool targetVisibility, bool targetLockState, bool instant);
    void MoveNonCoreGroupOnscreen(qvControl* control, bool reversed = false) override;
    void MoveNonCoreGroupImmediately(qvControl* control, bool offScreen = false);
    Routine HandleGenericPositionLerp(Ref<qvControl> targetControl, Vector3 delta, float duration);

    // --- Health, blanks and money ---

    std::vector<Ref<GameUIHeartController>> heartControllers;
    std::vector<Ref<GameUIBlankController>> blankControllers;
    Ref<qvLabel> p_playerCoinLabel;
    Ref<qvLabel> p_playerKeyLabel;
    Ref<qvSprite> p_specialKeySprite;
    Ref<GameObject> MetaCurrencyObj;

    void UpdatePlayerHealthUI(PlayerController* player, HealthHaver* hh);
    void UpdatePlayerBlankUI(PlayerController* player);
    void UpdatePlayerConsumables(PlayerConsumables* playerConsumables);
    void UpdateSpecialKeys(PlayerConsumables* playerConsumables);
    void SetMetaShow(bool isShow);
    void DoHealthBarForEnemy(AIActor* sourceEnemy);

    // --- Guns ---

    std::vector<Ref<GameUIAmmoController>> ammoControllers;
    std::vector<Ref<qvLabel>> gunNameLabels;

    void UpdateGunData(GunInventory* inventory, int inventoryShift, PlayerController* sourcePlayer);
    void SetAmmoCountColor(Color targetcolor, PlayerController* sourcePlayer);
    // With two players on one device, the primary player's has index 1.
    GameUIAmmoController* GetAmmoControllerForPlayerID(int playerID);
    qvControl* CardOfGuns() override;
    void TemporarilyShowGunName(bool primaryPlayer);
    void ClearGunName(bool primaryPlayer);

    // --- Items ---

    std::vector<Ref<GameUIItemController>> itemControllers;
    std::vector<Ref<qvLabel>> itemNameLabels;

    void UpdateItemData(PlayerController* targetPlayer, PlayerItem* item, const std::vector<Ref<PlayerItem>>& items);
    // Null when the player has none.
    GameUIItemController* GetItemControllerForPlayerID(int playerID);
    void TemporarilyShowItemName(bool primaryPlayer);
    void ClearItemName(bool primaryPlayer);
    // The dock is on the map's screen.
    void AddPassiveItemToDock(PassiveItem* item, PlayerController* sourcePlayer);
    void RemovePassiveItemFromDock(PassiveItem* item);
    void RemoveAllPassiveItemFromDock();

    // --- Choosing a gun ---

    bool m_redorEduzGunSelectActive = false;  // the guns are spread out to choose from
    bool m_IsShowSelectGunPanel = false;
    bool GunventoryFolded = true;

    void TriggerRedorEduzGunSelect(PlayerController* sourcePlayer);
    // Anew, among those that are left, whether or not the button is still held.
    void GoOnChoosingGun(PlayerController* player);
    void ShowSwapGunPanel(bool isShow);
    GameUIAmmoController* GetWeaponPanelController() const { return m_WeaponPanelController; }
    void UnfoldGunventory(bool doItems = true);
    void RefoldGunventory();
    spkClippedSprite* GetSpriteForUnfoldedGun(int playerID, int gunIndex);
    spkClippedSprite* GetSpriteForUnfoldedItem(int playerID, int itemIndex);

    // --- Reloading ---

    Ref<GameUIReloadBarController> p_playerReloadBar;
    Ref<GameUIReloadBarController> p_secondaryPlayerReloadBar;
    Ref<qvLabel> p_needsReloadLabel;

    // The primary player's when none is given.
    GameUIReloadBarController* GetReloadBarForPlayer(PlayerController* p);
    void StartPlayerReloadBar(PlayerController* attachObject, Vector3 offset, float duration);
    bool AttemptActiveReload(PlayerController* targetPlayer);
    // -1 for all players.
    void ForceClearReload(int targetPlayerIndex = -1);
    void InformNeedsReload(PlayerController* attachPlayer, Vector3 offset, float customDuration = -1,
                           const std::string& customKey = {}) override;
    // The game's pixels over the world, in units of the GUI.
    static float GridStep(const qvControl* control);

    // --- Bosses ---

    Ref<GameUIBossHealthController> bossController;
    Ref<GameUIBossHealthController> bossController2;
    Ref<GameUIBossHealthController> bossControllerSide;

    bool BossHealthBarVisible() const;

    // --- Messages ---

    Ref<UINotificationController> notificationController;
    Ref<LevelNameUIManager> levelNameUI;
    Ref<qvLabel> FoyerDezavazovivLabel;  // others look up texts through it
    std::vector<Ref<qvPanel>> demoTutorialPanels_Keyboard;
    std::vector<Ref<qvPanel>> demoTutorialPanels_Controller;

    void DoDamageNumber(Vector3 worldPosition, float heightOffGround, int damage) override;
    GameObject* RegisterDefaultLabel(Transform* attachTransform, Vector3 offset, const std::string& text) override;
    void DeregisterDefaultLabel(Transform* attachTransform) override;
    const std::vector<Ref<DefaultLabelController>>& DefaultLabels() const { return m_defaultLabels; }
    bool TransformHasDefaultLabel(Transform* attachTransform) const override;
    void ForceRemoveDefaultLabel(DefaultLabelController* label);
    void ClearAllDefaultLabels();
    void ToggleAllDefaultLabels(bool visible, const std::string& reason);
    void TriggerDemoModeTutorialScreens();

    // --- The pause menu ---

    Ref<qvScrollPanel> PauseMenuPanel;  // its object has the PauseMenuController

    void ShowPauseMenu();
    void HidePauseMenu();
    void ReturnToBasePause();
    bool IsPausePanelOpened() override;
    bool HasOpenPauseSubmenu() override;
    void ShowNoticeInMenu(const std::string& text) override;

    // --- Questions ---

    Ref<qvPanel> AreYouSurePanel;  // with YesButton, OtherButton, NoButton, TopLabel and SecondaryLabel
    Ref<GameObject> undiePanel;
    bool KeepMetasIsVisible = false;  // the question of the quick restart is open

    // Who asks waits for the answer each frame.
    bool m_hasSelectedAreYouSureOption = false;
    bool m_AreYouSureSelection = false;
    bool HasSelectedAreYouSureOption() const { return m_hasSelectedAreYouSureOption; }
    // False when it was taken away without an answer, too.
    bool IsAskingAreYouSure() const;
    bool GetAreYouSureOption() const { return m_AreYouSureSelection; }
    void DoAreYouSure(const std::string& questionKey, bool focusYes = false, const std::string& secondaryKey = {});
    // Which of two: either of them counts as yes, and whoever wants neither goes back.
    void AskWhich(const std::string& questionKey, const std::string& secondaryKey, const std::string& one,
                  const std::string& other);
    bool IsOtherOneChosen() const { return m_isOtherOneChosen; }
    void SelectAreYouSureOption(bool isSure);
    void CheckKeepModifiersQuickRestart(int requiredCredits);
    void DisplayUndiePanel();
    // Darkens the ground of a text that isn't English.
    static void ToggleBG(qvControl* rawTarget);

    Ref<ConversationBarController> ConversationBar;

    void InitializeConversationPortrait(PlayerController* player) override;
    bool DisplayPlayerConversationOptions(PlayerController* interactingPlayer, TalkModule* sourceModule,
                                          const std::string& overrideResponse1 = {},
                                          const std::string& overrideResponse2 = {}) override;
    bool DisplayPlayerConversationOptions(PlayerController* interactingPlayer,
                                          const std::vector<std::string>& responses) override;
    bool GetPlayerConversationResponse(int& responseIndex) const override;
    void SetConversationResponse(int selected);
    void SelectConversationResponse() override;
    bool DisplayingConversationBar() const { return m_displayingPlayerConversationOptions; }
    // Not yet while the answers slide in under a finger.
    bool CanAnswer() const { return m_canAnswer; }

    // --- Two players, and floors ---

    void ConvertCoreUIToCoopMode();
    // Whether the first of two on one device plays with his fingers. Then his gun and the map are where he has them
    // when he plays alone, and the second player's things make room for the buttons.
    bool HasRoomForFingers() const { return m_hasRoomForFingers; }
    void DisableCoopPlayerUI(PlayerController* deadPlayer);
    void ReenableCoopPlayerUI(PlayerController* deadPlayer);
    void EnterBattleLevel();
    // The windows of the online layer that lie over the game make room for menus and for a boss's card.
    void ShowWindowsOfGame(bool isShown);

    void WhenCreated() override;
    void WhenStarted() override;
    void InvariantUpdate(float realDeltaTime) override;

private:
    static inline Ref<GameUIRoot> s_instance;

    // What the root asks of the run; a scene may show the HUD without one.
    static GameManagerLevelOverrideState LevelState();

    Routine SetUp();
    void PlaceHealthRows();
    void MakeRoomForFingers();
    void DropMotionGroupsOfHub();
    Routine SlideCoreGroups();
    Routine SlideGroup(Ref<qvControl> group, bool isShown, bool isLocked, bool instant);
    Routine SlideNonCoreGroup(Ref<qvControl> group, bool isShown);
    void PlaceOnWay(qvControl* group, float partOnScreen);
    std::optional<size_t> IndexOfGroup(const qvControl* control) const;
    void ShowItemPanel(GameUIItemController* items, bool isVisible);
    // Of the online layer, where there is such a window.
    static void ShowWindow(UIWindowId id, bool isShown);
    PauseMenuController* PauseMenu() const;

    void ApplyCamera();
    void CloseAreYouSure();
    void PlaceAnswers(bool isWhich);
    void SelectedAreYouSureYes(qvControl* control, qvMouseEventArgs* mouseEvent);
    void SelectedOther(qvControl* control, qvMouseEventArgs* mouseEvent);
    void SelectedAreYouSureNo(qvControl* control, qvMouseEventArgs* mouseEvent);
    void KeepModifiers(qvControl* control, qvMouseEventArgs* mouseEvent);
    void DropModifiers(qvControl* control, qvMouseEventArgs* mouseEvent);
    void AnswerQuickRestart(bool keepsModifiers);
    void Answer(bool isYes);
    Routine DelayedCenterControl(Ref<qvControl> panel);
    Routine HandlePlayerConversationResponse(Ref<PlayerController> player, std::vector<std::string> responses);
    void ChooseResponse(int playerId, int count, float openSeconds);
    // --- What it hears of players and bosses ---

    void ListenToPlayers();
    void HandlePlayerFrame(PlayerController* player, int gunShift);
    void HandleHealthChanged(PlayerController* player);
    void HandleBlanksChanged(PlayerController* player);
    void BlinkKeys();
    void HandleGunNamed(PlayerController* player);
    void HandleItemNamed(PlayerController* player);
    void HandleFloorBegun(PlayerController* player);
    void HandleDying(PlayerController* player);
    void HandleLastPicture(PlayerController* player);
    void HandleGhost(PlayerController* player);
    void HandleReload(PlayerController* player, float seconds);
    void HandleReloadBroken(PlayerController* player);
    void HandleGunWheelHeld(bool isHeld);
    void ClearNames(const PlayerController& player);
    void ShowCards(PlayerController* player);
    void BanishLevelName();
    void CloseBattleWindow();
    void HandleFloorShown(Dungeon* floor);
    void HandleTalk(bool isTalking);
    void HandleGunStars(PlayerController* player, const std::string& picture, int count);
    void ListenToBosses();
    void HandleBossFight(HealthHaver* boss, const std::string& name);
    void HandleBossFightNear(const std::string& name);
    void HandleBossGone(HealthHaver* boss);
    void HandleBossFightOver();
    void HandleBossPresented(HealthHaver* boss);
    void HandleBossKillCameraOver();
    static FreeRoutine AfterBossKillCamera();
    Routine HandleDemoModeTutorialScreens();

    // To where GunventoryFolded says. The side is that of the last gun's card: 0 is above all others.
    Routine HandlePauseInventoryFolding(Ref<PlayerController> player, bool doGuns, bool doItems, float time = 0,
                                        int side = 0);
    void UnfoldGuns(PlayerController* player, GameUIAmmoController& display, int side, bool withItems);
    void UnfoldItems(PlayerController* player, GameUIItemController& display);
    struct GunSelectHold;
    Routine HandleRedorEduzGunSelect(Ref<PlayerController> player, int side);
    Routine ChooseAgain(Ref<PlayerController> player);
    Routine ChooseGun(Ref<PlayerController> player, Ref<GameUIAmmoController> display, int side);
    bool IsGunSelectOver(const GameUIAmmoController& display, const OrvikInput& input);
    void ChangeCurrentGunShow(PlayerController* playerController, int change);

    void MoveCounters(PlayerController* primaryPlayer);
    void ShowMetaCurrency();
    void UpdateGunNameLabelVisible(PlayerController* player, size_t slot);
    void PlaceGunName(size_t slot);
    void CheckReloadNeeded(PlayerController* player);
    Routine ShowReloadLabel(size_t slot, float duration, std::string key);
    Routine FlashReloadLabel(size_t slot, Ref<PlayerController> player, std::string key);
    void UpdateReloadLabelsOnCameraFinishedFrame();
    // Where a point of the world is seen, in the GUI's world.
    Vector3 OverWorld(Vector3 point);
    Routine HandleDamageNumberCR(Vector3 position, float floor, Ref<qvLabel> label);

    std::vector<Ref<qvControl>> m_nonCoreGroups;
    std::vector<Ref<qvControl>> m_lockedGroups;
    // Of each group, in its panel: on the screen and off it.
    Dictionary<Ref<qvControl>, Vector3> m_interiorPositions;
    Dictionary<Ref<qvControl>, Vector3> m_exteriorPositions;

    // Of the primary player, then of the other one.
    std::vector<Ref<qvLabel>> m_reloadLabels;
    std::vector<bool> m_displayingReloadNeeded;
    std::vector<Ref<GameUIReloadBarController>> m_reloadBars;
    bool m_isDisplayingCustomReload = false;
    std::array<float, 2> m_reloadLabelHeights{};  // of what they speak of, over the player's feet
    // How long names still show.
    std::array<float, 2> m_gunNameTimers{};
    std::array<float, 2> m_itemNameTimers{};

    // Of the primary player, then of the other one.
    std::array<UnfoldedCards, 2> m_unfoldedGuns, m_unfoldedItems;
    std::array<HudFade, 2> m_fades;
    bool m_hasRoomForFingers = false;
    Vector3 m_usualGunPlace, m_usualItemPlace;  // the first player's, without fingers
    bool m_isChoosingGun = false;               // until the last choice has tidied up

    std::vector<Ref<qvLabel>> m_inactiveDamageLabels;
    std::vector<Ref<DefaultLabelController>> m_defaultLabels;
    OverridableBool m_defaultLabelsHidden{false};

    std::vector<Ref<qvSprite>> m_specialKeySprites;
    Ref<qvSprite> m_coinSprite;
    Dictionary<Ref<AIActor>, Ref<qvSlider>> m_enemyHealthBars;

    Ref<qvGUIManager> m_manager;
    Ref<GameUIAmmoController> m_WeaponPanelController;
    bool m_forceHideGunPanel = false;
    bool m_forceHideItemPanel = false;
    // Of the question that is open.
    Ref<qvButton> m_yesButton, m_otherButton, m_noButton;
    bool m_isOtherOneChosen = false;
    Ref<qvLabel> m_questionLabel, m_secondaryLabel;
    Ref<qvControl> m_restartQuestion;
    int m_restartPrice = 0;
    bool m_displayingPlayerConversationOptions = false;
    bool m_hasSelectedOption = false;
    bool m_canAnswer = false;
    bool m_isCameraWanted = true;
    int m_selectedResponse = -1;
    Overlay m_menuOverlay, m_answersOverlay;
};
