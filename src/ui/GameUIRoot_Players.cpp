/*
 * Connects the HUD to the players. The ANSWER entries let other code ask about the HUD, the gun
 * wheel and the reload bars without holding the root, while ListenToPlayers ties player signals to
 * the handlers below. HandlePlayerFrame redraws what changes constantly, and the other handlers
 * react to single events such as a new floor, a death or a reload. Whether the gun wheel is up is
 * kept in m_redorEduzGunSelectActive, which the wheel's handlers and HandleDying share.
 */
#include "actors/HealthHaver.h"
#include "core/UIWindowId.h"
#include "core/shown/PlayerSignals.h"
#include "engine/math/Mathf.h"
#include "guikit/qvLabel.h"
#include "guikit/qvSprite.h"
#include "guikit/qvTweenPlayableBase.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIReloadBarController.h"
#include "ui/GameUIRoot.h"
#include "ui/LevelNameUIManager.h"
#include "ui/UINotificationController.h"
#include "ui/menus/PauseMenuController.h"
#include "world/pasts/TimeTubeCreditsController.h"

// The HUD hears what players tell of themselves, and looks at them once a frame.

ANSWER(Hud::Instance, []() -> Hud* { return GameUIRoot::Instance(); });
ANSWER(WorldLabels::Instance, []() -> WorldLabels* { return GameUIRoot::Instance(); });
ANSWER(Answers::Instance, []() -> Answers* { return GameUIRoot::Instance(); });
// Null both without a HUD and while the HUD has no notification controller, so whoever asks has to
// check.
ANSWER(Notices::Instance, []() -> Notices* {
    const GameUIRoot* hud = GameUIRoot::Instance();
    return hud ? hud->notificationController.Get() : nullptr;
});
// HasInstance comes first, so that without a HUD the wheel simply counts as closed.
ANSWER(GunWheel::IsOpen,
       [] { return GameUIRoot::HasInstance() && GameUIRoot::Instance()->m_redorEduzGunSelectActive; });

// Null without a HUD and also when the HUD has no bars yet; the questions below turn that null
// into their own default.
static GameUIReloadBarController* BarOf(PlayerController* player) {
    return GameUIRoot::HasInstance() ? GameUIRoot::Instance()->GetReloadBarForPlayer(player) : nullptr;
}
ANSWER(ReloadBar::IsReloading, [](PlayerController* player) {
    const GameUIReloadBarController* bar = BarOf(player);
    return bar && bar->ReloadIsActive();
});
ANSWER(ReloadBar::ShowsAilment, [](PlayerController* player) {
    const GameUIReloadBarController* bar = BarOf(player);
    return bar && bar->AnyStatusBarVisible();
});
// The default is the other way round here: with no bar to press, it is too early.
ANSWER(ReloadBar::IsTooEarly, [](PlayerController* player) {
    const GameUIReloadBarController* bar = BarOf(player);
    return !bar || bar->IsActiveReloadGracePeriod();
});
// Needs a living HUD, unlike the questions above. A player whose slot has no bar gets false.
ANSWER(ReloadBar::Press, [](PlayerController* player) { return GameUIRoot::Instance()->AttemptActiveReload(player); });

// Each handler is called with the arguments of its signal, so the parameters of the two have to be
// changed together.
void GameUIRoot::ListenToPlayers() {
    PlayerSignals::OnFrame.Add<&GameUIRoot::HandlePlayerFrame>(this);
    PlayerSignals::OnHealthChanged.Add<&GameUIRoot::HandleHealthChanged>(this);
    PlayerSignals::OnBlanksChanged.Add<&GameUIRoot::HandleBlanksChanged>(this);
    PlayerSignals::OnConsumablesChanged.Add<&GameUIRoot::UpdatePlayerConsumables>(this);
    PlayerSignals::OnKeyMissed.Add<&GameUIRoot::BlinkKeys>(this);
    PlayerSignals::OnGunNamed.Add<&GameUIRoot::HandleGunNamed>(this);
    PlayerSignals::OnItemNamed.Add<&GameUIRoot::HandleItemNamed>(this);
    PlayerSignals::OnPassiveTaken.Add<&GameUIRoot::AddPassiveItemToDock>(this);
    PlayerSignals::OnPassiveLost.Add<&GameUIRoot::RemovePassiveItemFromDock>(this);
    PlayerSignals::OnAllPassivesLost.Add<&GameUIRoot::RemoveAllPassiveItemFromDock>(this);
    PlayerSignals::OnFloorBegun.Add<&GameUIRoot::HandleFloorBegun>(this);
    PlayerSignals::OnSecondJoined.Add<&GameUIRoot::ConvertCoreUIToCoopMode>(this);
    PlayerSignals::OnDying.Add<&GameUIRoot::HandleDying>(this);
    PlayerSignals::OnLastPicture.Add<&GameUIRoot::HandleLastPicture>(this);
    PlayerSignals::OnGhost.Add<&GameUIRoot::HandleGhost>(this);
    PlayerSignals::OnRevived.Add<&GameUIRoot::ReenableCoopPlayerUI>(this);
    ReloadBar::OnReload.Add<&GameUIRoot::HandleReload>(this);
    ReloadBar::OnBroken.Add<&GameUIRoot::HandleReloadBroken>(this);
    GunWheel::OnWanted.Add<&GameUIRoot::TriggerRedorEduzGunSelect>(this);
    GunWheel::OnHeld.Add<&GameUIRoot::HandleGunWheelHeld>(this);
    TimeTubeCreditsController::OnBegun.Add<&GameUIRoot::CloseBattleWindow>(this);
    Hud::OnPictureScaled.Add<&GameUIRoot::UpdateScale>(this);
    Hud::OnFloorShown.Add<&GameUIRoot::HandleFloorShown>(this);
    Answers::OnTalk.Add<&GameUIRoot::HandleTalk>(this);
    PlayerSignals::OnGunStars.Add<&GameUIRoot::HandleGunStars>(this);
    Hud::OnPictureNeeded.Add<&GameUIRoot::BanishLevelName>(this);
}

// Health and blanks are drawn for both players, so they come before the early return. Ammo, items
// and status bars belong to the player at this screen.
void GameUIRoot::HandlePlayerFrame(PlayerController* player, int gunShift) {
    UpdatePlayerHealthUI(player, player->healthHaver());
    UpdatePlayerBlankUI(player);
    if (GameNetPortal::IsMultiplayerMode() && !player->IsPrimaryPlayer())
        return;  // the partner looks at a screen of his own
    // The drain meter runs from white at 0 to red at 1; at 0.5 the ammo count is half way, with
    // green and blue at 0.5.
    SetAmmoCountColor(Color::Lerp(Color::White(), Color::Red(), player->CurrentDrainMeterValue), player);
    UpdateGunData(player->inventory, gunShift, player);
    UpdateItemData(player, player->CurrentItem(), player->activeItems);
    if (GameUIReloadBarController* bar = GetReloadBarForPlayer(player)) bar->UpdateStatusBars(player);
}

void GameUIRoot::HandleHealthChanged(PlayerController* player) { UpdatePlayerHealthUI(player, player->healthHaver()); }

// Blanks are drawn again together with the other consumables, so that both show the same moment.
void GameUIRoot::HandleBlanksChanged(PlayerController* player) {
    UpdatePlayerBlankUI(player);
    UpdatePlayerConsumables(&player->carriedConsumables);
}

// The animation sits on the label's parent, not on the label. If any link of that chain is absent,
// nothing blinks.
void GameUIRoot::BlinkKeys() {
    auto* blinking = p_playerKeyLabel && p_playerKeyLabel->Parent()
                         ? p_playerKeyLabel->Parent()->GetComponent<qvTweenPlayableBase>()
                         : nullptr;
    if (blinking) blinking->Play();
}

void GameUIRoot::HandleGunNamed(PlayerController* player) { TemporarilyShowGunName(player->IsPrimaryPlayer()); }
void GameUIRoot::HandleItemNamed(PlayerController* player) { TemporarilyShowItemName(player->IsPrimaryPlayer()); }

void GameUIRoot::ClearNames(const PlayerController& player) {
    ClearGunName(player.IsPrimaryPlayer());
    ClearItemName(player.IsPrimaryPlayer());
}

// Draws the gun and item cards at once with no gun shift, for moments that can't wait for, or
// won't get, a player frame.
void GameUIRoot::ShowCards(PlayerController* player) {
    UpdateGunData(player->inventory, 0, player);
    UpdateItemData(player, player->CurrentItem(), player->activeItems);
}

// In local co-op the card is taken from controller 1, otherwise from 0. Null until that controller
// has its ammo sprite.
qvControl* GameUIRoot::CardOfGuns() {
    const GameUIAmmoController* guns = GetAmmoControllerForPlayerID(GameManager::IsLocalCoop() ? 1 : 0);
    return guns && guns->DefaultAmmoFGSprite() ? guns->GunBoxSprite.Get() : nullptr;
}

void GameUIRoot::BanishLevelName() {
    if (levelNameUI) levelNameUI->BanishLevelNameText();
}

void GameUIRoot::CloseBattleWindow() { ShowWindow(UIWindowId::Battle, false); }

// In the hub the name is shown just while the death count is 0; on other floors it is shown each
// time. The hub also never enters battle mode.
void GameUIRoot::HandleFloorShown(Dungeon* floor) {
    const bool isHub = LevelState() == GameManagerLevelOverrideState::FOYER;
    if (levelNameUI && (!isHub || GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::NUMBER_DEATHS) == 0))
        levelNameUI->ShowLevelName(floor);
    if (!isHub) EnterBattleLevel();
}

// Who talks in the hub doesn't look at his money.
void GameUIRoot::HandleTalk(bool isTalking) {
    // The meta currency panel is hidden and revealed for the hub alone; talk elsewhere leaves it
    // untouched.
    if (!GameManager::Instance()->IsFoyer()) return;
    isTalking ? PauseMenu()->ForceHideMetaCurrencyPanel() : PauseMenu()->ForceRevealMetaCurrencyPanel();
}

// A remote player's stars are skipped, as his guns aren't on this screen. The count must not be
// negative, or the cast to size_t makes it huge.
void GameUIRoot::HandleGunStars(PlayerController* player, const std::string& picture, int count) {
    if (player->IsRemotePlayer()) return;
    if (GameUIAmmoController* guns = GetAmmoControllerForPlayerID(player->PlayerIDX))
        guns->SetAdditionalSprites(picture, static_cast<size_t>(count));
}

// --- Their lives ---

void GameUIRoot::HandleFloorBegun(PlayerController* player) {
    UpdatePlayerHealthUI(player, player->healthHaver());
    for (PassiveItem* item : player->passiveItems) AddPassiveItemToDock(item, player);
    // Stays null outside local co-op, where no second set of cards needs drawing.
    PlayerController* partner = GameManager::IsLocalCoop() ? GameManager::Instance()->GetOtherPlayer(player) : nullptr;
    if (partner) ShowCards(partner);
    // Comes last: a player who enters the floor as a ghost has his part of the HUD disabled after
    // everything above has filled it.
    if (player->IsGhost) DisableCoopPlayerUI(player);
}

// Status bars are refreshed for whoever dies, but the gun wheel closes for the primary player
// alone. The flag is dropped as well as the panel, since HandleGunWheelHeld would otherwise show
// it again while the button is held.
void GameUIRoot::HandleDying(PlayerController* player) {
    if (GameUIReloadBarController* bar = GetReloadBarForPlayer(player)) bar->UpdateStatusBars(player);
    if (!player->IsPrimaryPlayer()) return;
    m_redorEduzGunSelectActive = false;
    ShowSwapGunPanel(false);
}

void GameUIRoot::HandleLastPicture(PlayerController* player) {
    ForceClearReload();
    ClearNames(*player);
    if (notificationController) notificationController->ForceHide();
}

// The cards are drawn one last time before this part of the HUD is disabled. ReenableCoopPlayerUI
// takes it back on revival.
void GameUIRoot::HandleGhost(PlayerController* player) {
    ClearNames(*player);
    ShowCards(player);
    DisableCoopPlayerUI(player);
}

// --- Reloading, and choosing a gun ---

void GameUIRoot::HandleReload(PlayerController* player, float seconds) {
    // Half the sprite's height plus a quarter unit: a sprite 1.5 high puts the bar at 0.75 + 0.25
    // = 1 above its anchor.
    StartPlayerReloadBar(player, {0.1f, player->SpriteDimensions().y / 2 + 0.25f, 0}, seconds);
}

// The index follows SlotOf, so the other player's bar and prompt stay.
void GameUIRoot::HandleReloadBroken(PlayerController* player) { ForceClearReload(player->IsPrimaryPlayer() ? 0 : 1); }

// While the book is open or moving, both press and release are ignored. Otherwise a release hides
// the panel, and a press shows it if the wheel is active.
void GameUIRoot::HandleGunWheelHeld(bool isHeld) {
    const DezavazovivController* book = DezavazovivController::Instance();  // none while a level is loaded
    if (!book || book->m_isOpen || book->m_isOpening || book->m_isClosing) return;
    ShowSwapGunPanel(isHeld && m_redorEduzGunSelectActive);
}
