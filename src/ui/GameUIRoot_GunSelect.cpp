/*
 * Runs the choice of a gun from the first press to the folding of the cards.
 * TriggerRedorEduzGunSelect starts HandleRedorEduzGunSelect, which waits for an earlier choice and
 * a flipping display, takes input and time through GunSelectHold, and lets ChooseGun turn the
 * cards until one is taken or IsGunSelectOver ends it. m_isChoosingGun says that a hold exists and
 * makes the next choice wait; clearing m_redorEduzGunSelectActive from outside asks the running
 * loop to stop. The hold sets both and resets both.
 */
#include "actors/HealthHaver.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "bosses/common/BossKillCam.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikTime.h"
#include "core/PictureShade.h"
#include "engine/gfx/Display.h"
#include "engine/math/Mathf.h"
#include "guikit/qvButton.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "online/UIWeaponSwitchHelperButton.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIRoot.h"
#include "ui/GunCarousel.h"
#include "world/elevators/WarpPointHandler.h"

// Holding the button for guns slows the game down and spreads them out to choose from.

void GameUIRoot::TriggerRedorEduzGunSelect(PlayerController* sourcePlayer) {
    const size_t count = sourcePlayer->inventory->AllGuns().size();
    if (sourcePlayer->IsGhost || count < 2) return;
    // Two guns give 0 for everyone. With three or more, the primary player gets 1 in local coop,
    // and everybody else gets -1.
    const int side = count == 2 ? 0 : GameManager::IsLocalCoop() && sourcePlayer->IsPrimaryPlayer() ? 1 : -1;
    StartRoutine(HandleRedorEduzGunSelect(sourcePlayer, side));
}

void GameUIRoot::GoOnChoosingGun(PlayerController* player) {
    // Ends the loop in ChooseGun. The new choice can't start at once, because the old hold still
    // has to be let go, so ChooseAgain waits for that.
    m_redorEduzGunSelectActive = false;
    StartRoutine(ChooseAgain(player));
}

Routine GameUIRoot::ChooseAgain(Ref<PlayerController> player) {
    const GameUIAmmoController* display =
        GetAmmoControllerForPlayerID(GameManager::IsLocalCoop() && !player->IsPrimaryPlayer() ? 1 : 0);
    while (m_isChoosingGun || display->IsFlipping()) co_await NextFrame();
    // Tested only after the wait, during which the player may have vanished or lost control.
    if (!player || !player->AcceptingNonMotionInput()) co_return;
    TriggerRedorEduzGunSelect(player);
    // Without this, ShowSwapGunPanel would take the window for still open and return without
    // showing it.
    m_IsShowSelectGunPanel = false;  // the window has closed with the last choice
    // A ghost, or a player left with a single gun, starts no choice; the flag is then false and
    // the window stays closed.
    ShowSwapGunPanel(m_redorEduzGunSelectActive);
}

// --- Input ---

// Arrows for fingers and the mouse; keys and pads turn as they choose in menus. The next gun lies above the held one.
static int ChosenTurn(GameUIAmmoController& display, const OrvikInput& input, float openSeconds) {
    const TombrelActions* actions = input.ActiveActions();
    auto isPushed = [&](const PlayerAction TombrelActions::* way) {
        return actions && (actions->*way).AsDpad().WasPressedRepeatingSince(openSeconds);
    };
    // Each click is cleared as it is read, so it turns by one gun only. If both arrows were
    // clicked in one frame, the left one wins and the right one keeps its flag for the next frame.
    if (std::exchange(display.isLeftBtnClick, false) || isPushed(&TombrelActions::SelectLeft) ||
        isPushed(&TombrelActions::SelectDown))
        return -1;
    return std::exchange(display.isRightBtnClick, false) || isPushed(&TombrelActions::SelectRight) ||
                   isPushed(&TombrelActions::SelectUp)
               ? 1
               : 0;
}

// From the upper left corner of the screen. The window that catches touches is there only while the button is held.
static std::optional<Vector2> PressedPlace(const OrvikInput& input) {
    Vector2 place;
    if (!UIWeaponSwitchHelperButton::IsUIWeaponHelperButtonClickedThisFrame(place)) {
        const std::vector<Vector2> clicks = Presses::Of(input, OverlayPlace::Window).Clicks();
        if (clicks.empty()) return std::nullopt;
        // The first click counts when several fall into one frame.
        place = clicks.front();
    }
    // Both sources measure y from the bottom: on a screen 1080 high, 1000 becomes 80.
    return Vector2(place.x, static_cast<float>(Display::Height()) - place.y);
}

// Around the arrows there is some room for fingers.
static bool IsAnyInputAndNoArrowsBtn(const GameUIAmmoController& display, const OrvikInput& input) {
    constexpr Vector2 kRoom(1.3f, 2);
    // A press on an arrow turns the cards and must not end the choice, so it is told apart here
    // from a press anywhere else.
    const std::optional<Vector2> place = PressedPlace(input);
    if (!place) return false;
    for (qvButton* arrow : {display.BtnLeftArrow.Get(), display.BtnRightArrow.Get()}) {
        const Rect shown = arrow->GetScreenRect();
        // The room grows around the centre: an arrow of 100 by 50 answers to 130 by 100.
        const Vector2 size = shown.Size() * kRoom;
        if (Rect(shown.Center() - size / 2, size).Contains(*place)) return false;
    }
    return true;
}

// --- The choice ---

// Everything that the choice holds, which is let go however it ends.
struct GameUIRoot::GunSelectHold {
    GameUIRoot& root;
    Ref<PlayerController> player;

    GunSelectHold(GameUIRoot& root, PlayerController* player) : root(root), player(player) {
        // The destructor undoes these steps, so whatever is added here needs its counterpart
        // there.
        if (GameManager::IsLocalCoop()) root.ToggleItemPanels(false);
        root.ClearGunName(player->IsPrimaryPlayer());
        player->SetInputOverride(kReason);
        OrvikTime::RegisterTimeScaleMultiplier(kSlowness, root.gameObject());
        root.m_isChoosingGun = root.m_redorEduzGunSelectActive = true;
    }
    // Runs on leaving the block in HandleRedorEduzGunSelect, also when there were too few guns to
    // choose from.
    ~GunSelectHold() {
        ShowWindow(UIWindowId::WeaponSwitch, false);
        if (GameManager::IsLocalCoop()) root.ToggleItemPanels(true);
        // Empty settings end the darkening, which ChooseGun holds under the same root.
        PictureShade::Hold(&root, {});
        OrvikTime::ClearMultiplier(root.gameObject());
        // The player may be gone by now; input is given back under the same reason that took it.
        if (player) player->ClearInputOverride(kReason);
        root.m_isChoosingGun = root.m_redorEduzGunSelectActive = false;
    }

private:
    static constexpr const char* kReason = "metal gear";
    // At a twentieth of the speed, one second of the game lasts twenty, if nothing else scales
    // time.
    static constexpr float kSlowness = 0.05f;
};

Routine GameUIRoot::HandleRedorEduzGunSelect(Ref<PlayerController> player, int side) {
    constexpr float kUnfoldTime = 0.1f, kFoldTime = 0.25f;
    OrvikInput& input = *OrvikInput::GetInstanceForPlayer(player->PlayerIDX);
    // Noted before the wait, as afterwards nothing shows that there was one.
    const bool hasWaited = m_isChoosingGun;
    while (m_isChoosingGun) co_await NextFrame();  // the last choice is about to end
    const TombrelActions* held = input.ActiveActions();
    // Whoever had to wait may have let go of the button meanwhile, and then no longer wants to
    // choose. ForceRedorEduzMenu opens the cards without the button.
    if (hasWaited && !player->ForceRedorEduzMenu && !(held && held->SwapGunTriggerAction.IsPressed())) co_return;
    const int id = player->IsPrimaryPlayer() ? 0 : 1;
    // Outside local coop the first display serves whoever chooses, while id still picks the cards
    // of that player.
    GameUIAmmoController* display = GetAmmoControllerForPlayerID(GameManager::IsLocalCoop() ? id : 0);
    for (; display->IsFlipping(); co_await NextFrame()) {
        const TombrelActions* actions = input.ActiveActions();
        // Letting go during the flip makes it a short press, which ends in a quick equip instead
        // of the cards.
        if (player->ForceRedorEduzMenu || !actions || actions->SwapGunTriggerAction.IsPressed()) continue;
        player->DoQuickEquip();
        co_return;
    }
    {
        // The hold ends with this block, so the player has input and speed back while the cards
        // are still folding below.
        GunSelectHold hold(*this, player);
        // Counted again, since guns may have been lost during the waits.
        if (player->inventory->AllGuns().size() > 1) {
            // Has to be false before ChooseGun starts, because IsGunSelectOver takes a folded
            // inventory for the end.
            GunventoryFolded = false;
            // Started and not awaited, so one can choose while the cards are still unfolding; the
            // folding at the end is awaited.
            StartRoutine(HandlePauseInventoryFolding(player, true, false, kUnfoldTime, side));
            co_await ChooseGun(player, display, side);
            input.Flush();  // the cards may lie over buttons of the fight
        }
    }
    GunventoryFolded = true;
    m_unfoldedGuns[id].StayWhereTheyAre();
    co_await HandlePauseInventoryFolding(player, true, false, kFoldTime, side);
}

Routine GameUIRoot::ChooseGun(Ref<PlayerController> player, Ref<GameUIAmmoController> display, int side) {
    constexpr float kDarkness = 0.5f, kDarkening = 8;
    const int id = player->IsPrimaryPlayer() ? 0 : 1;
    const OrvikInput& input = *OrvikInput::GetInstanceForPlayer(player->PlayerIDX);
    // Clicks left from an earlier choice would turn the cards in the first frame.
    display->isLeftBtnClick = display->isRightBtnClick = false;
    co_await NextFrame();
    GunCarousel carousel(player, display, m_unfoldedGuns[id], m_fades[id], side);
    auto isAlive = [&] { return player && player->healthHaver()->IsAlive(); };
    auto hasTakenCard = [&] {
        const std::optional<Vector2> place = PressedPlace(input);
        return place && carousel.TakeGunAt(*place);
    };
    // The order matters: a press on a card takes that gun before IsGunSelectOver sees the same
    // press, which would end the choice without taking one.
    for (float time = 0;
         m_redorEduzGunSelectActive && isAlive() && !hasTakenCard() && !IsGunSelectOver(*display, input);) {
        // Darkness grows to 0.5 within an eighth of a second; after 0.05 seconds it is 0.2.
        PictureShade::Hold(this, {.darkness = kDarkness * Mathf::Clamp01(kDarkening * time)});
        if (int change = ChosenTurn(*display, input, time); change != 0) {
            // The player's gun and the cards have to turn together, by the same sign.
            ChangeCurrentGunShow(player, change);
            carousel.Turn(change > 0);
        }
        carousel.Move(m_deltaTime);
        co_await NextFrame();
        carousel.Tint();
        time += GameManager::INVARIANT_DELTA_TIME;
    }
    carousel.DropLeavingCards();
}

bool GameUIRoot::IsGunSelectOver(const GameUIAmmoController& display, const OrvikInput& input) {
    GameManager& manager = *GameManager::Instance();
    const PlayerController* primary = manager.PrimaryPlayer();
    const TombrelActions* actions = input.ActiveActions();
    // Presses end the choice only while the primary player isn't forced to keep the menu open. The
    // other conditions, such as a pause, a loading level or a boss intro, end it regardless.
    const bool isDone = IsAnyInputAndNoArrowsBtn(display, input) ||
                        (actions && (actions->MenuSelectAction.WasPressed() || actions->CancelAction.WasPressed()));
    return GunventoryFolded || (isDone && !(primary && primary->ForceRedorEduzMenu)) || GameManager::IsBossIntro ||
           manager.IsPaused() || manager.IsLoadingLevel() || (GameEntry::UI() && !GameEntry::UI()->IsUiRootActive()) ||
           BossKillCam::BossDeathCamRunning || WarpPointHandler::m_justWarped;
}

void GameUIRoot::ChangeCurrentGunShow(PlayerController* playerController, int change) {
    const int count = static_cast<int>(playerController->inventory->AllGuns().size());
    // A change by a whole round leads back to the held gun: with three guns, 3 only shows the
    // name, while 1 or -1 changes the gun. There must be at least one gun, as their number is the
    // divisor.
    if (change % count == 0)
        TemporarilyShowGunName(playerController->IsPrimaryPlayer());
    else
        playerController->ChangeGun(change, true, false);
}

// --- While the button is held ---

void GameUIRoot::ShowSwapGunPanel(bool isShow) {
    // The foyer is tested first, so a call there leaves the remembered state alone. Elsewhere a
    // repeated call with the same value does nothing. GunSelectHold closes the window without
    // touching this state.
    if (GameManager::Instance()->IsFoyer() || std::exchange(m_IsShowSelectGunPanel, isShow) == isShow) return;
    ShowWindow(UIWindowId::WeaponSwitch, isShow);
}
