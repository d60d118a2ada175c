/*
 * Gets the playtester through windows, hero choice, talk, pauses and cutscenes by tapping one
 * button at a time. Handle returns true while something of that kind has the frame, and false when
 * the hero can be played. The order of its questions matters: whatever lies on top is answered
 * first.
 */
#include "playtest/PlaytestMenus.h"

#include "core/GameWindows.h"
#include "engine/Core.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestSight.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "ui/Minimap.h"
#include "world/FoyerCharacterSelectFlag.h"

// Slowly enough for whatever opens or closes.
static constexpr int kPace = 20;

bool PlaytestMenus::Handle(const PlaytestSight& sight, PlaytestPad& pad) {
    const bool isAskedToGoOn =
        GameWindows::IsOpen(UIWindowId::ConnectConfirm);  // as the host, which is the answer at hand
    // Between the beats nothing is tapped, but the answer still holds the caller back.
    if (PlaytestClock::Now() % kPace != 0) return isAskedToGoOn || !sight.hero || !sight.hero->AcceptingAnyInput();
    if (isAskedToGoOn) {
        pad.Tap(InputControlType::Action1);
        return true;
    }
    // Before the question for a hero, as there may be none yet while one is chosen.
    if (ChooseHero(pad) || Answer(pad)) return true;
    if (!sight.hero) {
        pad.Tap(InputControlType::Action1);  // past the title, and on
        return true;
    }
    if (GameManager::Instance()->IsPaused()) {
        // A click on the banner of what he has found opens the book.
        const bool isBook = DezavazovivController::HasInstance() && DezavazovivController::Instance()->IsOpen();
        const bool isMenu = isBook || (GameUIRoot::HasInstance() && GameUIRoot::Instance()->IsPausePanelOpened());
        pad.Tap(isMenu ? InputControlType::RightCommand : InputControlType::Action1);  // or it is a page to read
        return true;
    }
    if (Minimap::IsOpen()) {
        pad.Tap(InputControlType::LeftTrigger);
        return true;
    }
    if (sight.hero->AcceptingAnyInput()) return false;
    pad.Tap(InputControlType::Action1);  // on with the text, or with the scene
    return true;
}

bool PlaytestMenus::ChooseHero(PlaytestPad& pad) {
    Foyer* hall = Foyer::FoyerExist() ? Foyer::Instance() : nullptr;
    if (!hall || !hall->IsWaitingSelect || !hall->CurrentSelectedCharacterFlag) return false;
    const FoyerCharacterSelectFlag* flag = hall->CurrentSelectedCharacterFlag;
    if (m_stepsToHero < 0) m_stepsToHero = m_random.Next(0, 6);
    // Judged before the count goes down. A draw of 2 taps right twice and takes the third hero. If
    // that one can't be selected the count stays at 0, and he tries each next one.
    bool isWanted = m_hero.empty() ? m_stepsToHero == 0 : flag->CharacterPrefabPath.find(m_hero) != std::string::npos;
    if (m_stepsToHero > 0) --m_stepsToHero;
    pad.Tap(isWanted && flag->CanBeSelected() ? InputControlType::Action1 : InputControlType::DPadRight);
    return true;
}

bool PlaytestMenus::Answer(PlaytestPad& pad) {
    if (!GameUIRoot::HasInstance() || !GameUIRoot::Instance()->DisplayingConversationBar()) return false;
    // The talk has the frame even while it takes no answer.
    if (!GameUIRoot::Instance()->CanAnswer()) return true;
    // Sometimes moves down instead of confirming, so that other answers than the first are given
    // too.
    pad.Tap(m_random.Next(0, 3) == 0 ? InputControlType::DPadDown : InputControlType::Action1);
    return true;
}
