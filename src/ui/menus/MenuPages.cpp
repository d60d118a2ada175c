/*
 * Helpers shared by the pages that open over the paused game: they find the pause and options
 * menus through the HUD, go back to the pause menu, open the book, size and animate a page, move
 * the focus along a list of buttons and wait for a yes or no. They keep no state of their own and
 * work on the HUD, the GUI manager and the GameManager. WantedGrowth feeds GrowthOf, whose result
 * is the scale at which Shwoop leaves an opened page.
 */
#include "ui/menus/MenuPages.h"

#include "engine/math/Mathf.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvScrollPanel.h"
#include "input/CtrlwiseInputAdapter.h"
#include "input/Fingers.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/PauseMenuController.h"

namespace MenuPages {

PauseMenuController* PauseMenu() {
    const GameUIRoot* hud = GameUIRoot::Instance();
    return hud && hud->PauseMenuPanel ? hud->PauseMenuPanel->GetComponent<PauseMenuController>() : nullptr;
}

void ReturnToPauseMenu() {
    CtrlwiseInputAdapter::SetSkipInputForRestOfFrame(true);  // what closed the page isn't meant for the menu
    GameUIRoot::Instance()->ReturnToBasePause();
    qvControl* panel = GameUIRoot::Instance()->PauseMenuPanel;
    // Pushed only while it isn't on the stack, so that the panel doesn't lie there twice.
    if (!qvGUIManager::ModalStackContainsControl(panel)) qvGUIManager::PushModal(panel);
}

FullOptionsMenuController* OptionsMenu() {
    const PauseMenuController* menu = PauseMenu();
    return menu ? menu->OptionsMenu.Get() : nullptr;
}

void OpenBook() {
    const PlayerController* player = OrvikInput::PlayerAtScreen();
    OpenBookOf(player ? player->PlayerIDX : 0);
}

void OpenBookOf(int playerId) {
    GameManager* game = GameManager::Instance();
    PauseMenuController* menu = PauseMenu();
    const bool isOpen = DezavazovivController::HasInstance() && DezavazovivController::ForceInstance()->IsOpen();
    if (!menu || isOpen || !GamePause::MayBegin()) return;  // it may still be closing
    if (InputManagerEx* controls = InputManagerEx::Instance()) controls->LeftStickContrlTouchEnded();
    // Noted before the pause begins, so that whatever Pause() sets off already finds the right
    // player.
    game->LastPausingPlayerID = playerId;
    game->Pause();
    DezavazovivController::isBookClickOpen = true;
    menu->DoShowBestiary();
}

float WantedGrowth(qvControl& page) {
    constexpr float kButton = 54, kLargest = 1.8f;  // GUI pixels; what rows are high
    qvGUIManager* manager = page.GetManager();
    if (!manager || !manager->renderCamera) return 1;
    const float pixels = manager->renderCamera->PixelRect().height / manager->GetScreenSize().y;
    // pixels is the number of screen pixels to one GUI pixel. With a screen 1440 high, a GUI 720
    // high and a smallest button of 162, this gives 162 / (54 * 2) = 1.5.
    return std::clamp(InHand::SmallestButton() / (kButton * pixels), 1.0f, kLargest);
}

float GrowthOf(qvControl& page) {
    constexpr float kMargin = 0.98f;
    const float wanted = WantedGrowth(page);
    // Beyond this line the manager is known to exist, and the clamp below has an upper bound above
    // its lower one.
    if (wanted <= 1) return 1;
    const Vector2 room = page.GetManager()->GetScreenSize() * kMargin;
    return std::clamp(std::min(room.x / page.size.x, room.y / page.size.y), 1.0f, wanted);
}

Routine Shwoop(Ref<qvControl> page, bool isOpening, ShwoopStyle style) {
    constexpr float kSmallest = 0.01f;
    const PauseMenuController& menu = *PauseMenu();
    const AnimationCurve& curve = isOpening ? menu.ShwoopInCurve : menu.ShwoopOutCurve;
    const float growth = GrowthOf(*page);
    for (float elapsed = 0; elapsed < style.duration;) {
        // Added before it is used, so the last round has t = 1 at any frame rate. With a duration
        // of 0 the loop is skipped and an opening page jumps to its final size.
        elapsed += GameManager::INVARIANT_DELTA_TIME * style.speed;
        const float t = Mathf::Clamp01(elapsed / style.duration), size = Mathf::Clamp01(curve.Evaluate(t));
        // Fading late, the page is transparent up to t = 0.5 and half opaque at 0.75; otherwise it
        // is opaque from 0.5 on.
        const float shown = style.fadesLate ? 2 * (t - 0.5f) : 2 * t;
        page->SetOpacity(Mathf::Clamp01(isOpening ? shown : 1 - 2 * t));
        page->transform()->SetLocalScale({kSmallest + size * growth, kSmallest + size * growth, 1 + size});
        co_await NextFrame();
    }
    if (!isOpening) co_return;
    page->SetOpacity(1);
    page->transform()->SetLocalScale({growth, growth, 1});
    page->MakePixelPerfect();
}

qvButton* FindFocused(const std::vector<Ref<qvButton>>& buttons) {
    auto found = std::ranges::find_if(
        buttons, [](const auto& button) { return button->gameObject()->IsActive() && button->HasFocus(); });
    return found != buttons.end() ? found->Get() : nullptr;
}

void FocusNext(const std::vector<Ref<qvButton>>& buttons, const qvButton* from, int step) {
    const int count = static_cast<int>(buttons.size());
    const int current = static_cast<int>(std::ranges::find(buttons, from) - buttons.begin());
    for (int i = 1; i < count; ++i) {
        // Adding i * count keeps the sum from going negative: of 4 buttons, from the first with
        // step -1, (0 - 1 + 4) % 4 = 3, the last. A button that isn't in the list has the index
        // count and so counts as the first.
        qvButton* next = buttons[(current + i * step + i * count) % count];
        if (!next->CanFocus() || !next->IsEnabled() || !next->IsVisible()) continue;
        next->Focus();
        return;
    }
}

FreeRoutine WaitForAreYouSure(std::function<void()> yes, std::function<void()> no, std::function<void()> withdrawn) {
    const Ref<GameUIRoot> hud = GameUIRoot::Instance();
    while (hud && hud->IsAskingAreYouSure()) co_await NextFrame();
    // When the HUD has gone in the meantime, none of the three is called. Only withdrawn may be
    // left empty.
    if (hud && hud->HasSelectedAreYouSureOption())
        hud->GetAreYouSureOption() ? yes() : no();
    else if (hud && withdrawn)
        withdrawn();
}

}  // namespace MenuPages
