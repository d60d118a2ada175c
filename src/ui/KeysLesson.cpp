/*
 * Teaches the keys with the tutorial panels of the HUD while the game is paused. Teach goes round
 * once a frame: it shows the current page, waits until IsPageRead agrees and moves to the next,
 * changing between the keyboard's and the controller's pages when the device does. A lesson that
 * reaches its end is noted as read, one that is withdrawn or loses its player is not, and the
 * pause is lifted in either case.
 */
#include "run/KeysLesson.h"

#include "app/UIExtension.h"
#include "core/Overlays.h"
#include "core/shown/HeroNotice.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "input/NewMove.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "ui/GameUIRoot.h"
#include "ui/LevelNameUIManager.h"
#include "ui/menus/MenuPages.h"

ANSWER(KeysLesson::IsShown, [] {
    const auto isShown = [](const Ref<qvPanel>& page) { return page->GetIsVisibleRaw(); };
    const GameUIRoot* hud = GameUIRoot::HasInstance() ? GameUIRoot::Instance() : nullptr;
    return hud && (std::ranges::any_of(hud->demoTutorialPanels_Keyboard, isShown) ||
                   std::ranges::any_of(hud->demoTutorialPanels_Controller, isShown));
});

// Whose pad is gone has nothing to press: anybody turns the page then.
static bool IsPageRead(const PlayerController& player, float shownFor) {
    // The press that turned the last page must not turn this one as well.
    if (shownFor <= NewMove::kTimeToSee) return false;
    const OrvikInput& input = *OrvikInput::GetInstanceForPlayer(player.PlayerIDX);
    if (!input.HasKeyboard() && !KeysLesson::HasPad(player)) return Presses::OfAll(OverlayPlace::Menu).HasAnything();
    // A new move turns the page like a key does, but one that is merely held has to wait for the
    // longer time, so that somebody who was already walking doesn't rush through.
    const TombrelActions* actions = input.ActiveActions();
    const Presses presses = Presses::Of(input, OverlayPlace::Menu);
    return actions && Overlays::Hears(OverlayPlace::Menu) &&
           (actions->MenuSelectAction.WasPressed() || actions->ShootAction.WasPressed() || !presses.Clicks().empty() ||
            presses.Has(KeyCode::Space) || presses.Has(KeyCode::Escape) || NewMove::IsMadeBy(input) ||
            (shownFor > NewMove::kTimeToWalkOn && NewMove::IsHeldBy(input)));
}

// Of two, each has his own.
static void NameReader(qvPanel& page, const PlayerController& player) {
    auto* title = page.Find<qvLabel>("Title");
    if (title && GameManager::IsLocalCoop()) title->SetText(HeroNotice::Text("#T_LESSON_OF", player));
}

static Routine TeachKeys(Ref<PlayerController> player) {
    GameUIRoot& hud = *GameUIRoot::Instance();
    hud.levelNameUI->BanishLevelNameText();
    GameManager::Instance()->PauseRaw(true);
    // Asked again every frame, since the device can change. It reads the player, so the loop
    // checks first that he still exists.
    auto pages = [&] {
        return KeysLesson::HasPad(*player) ? &hud.demoTutorialPanels_Controller : &hud.demoTutorialPanels_Keyboard;
    };
    const std::vector<Ref<qvPanel>>* shown = pages();
    float shownAt = 0;
    bool isWithdrawn = false;  // by a fight, to which his partner has called him
    Overlay overlay;
    // The callback only sets the flag, and the loop tidies up on its next round. The flag is
    // declared before the overlay and so outlives it.
    overlay.Open(&hud, OverlayPlace::Menu, {.thumbs = OverlayThumbs::Free}, [&isWithdrawn] { isWithdrawn = true; });
    for (size_t page = 0; player && page < shown->size() && !isWithdrawn; co_await NextFrame()) {
        if (shown != pages()) {
            (*shown)[page]->SetIsVisible(false);
            shown = pages();
            // The page number is kept across the change, so page 1 of one device is followed by
            // page 1 of the other. If that one has fewer pages, the lesson ends and counts as
            // read.
            if (page >= shown->size()) break;
        }
        qvPanel* panel = (*shown)[page];
        if (!panel->GetIsVisibleRaw()) {
            NameReader(*panel, *player);
            const float growth = MenuPages::GrowthOf(*panel);
            panel->transform()->SetLocalScale({growth, growth, 1});
            panel->SetIsVisible(true);
            // Unscaled, because the game's own time is paused.
            shownAt = Time::UnscaledTime();
        } else if (IsPageRead(*player, Time::UnscaledTime() - shownAt)) {
            panel->SetIsVisible(false);
            ++page;
        }
    }
    // Cut off in the middle, a page may still be open; a lesson read to its end has already hidden
    // its last one.
    if (isWithdrawn || !player)
        for (qvPanel* panel : *shown) panel->SetIsVisible(false);
    else
        KeysLesson::NoteReadWith(*player);
    GameManager::Instance()->ForceUnpause();
    GamePause::Allow(GameManager::Instance());
}
ANSWER(KeysLesson::Teach, TeachKeys);
