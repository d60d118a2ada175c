/*
 * Once every 20 sixtieths of a second it taps the next of 13 buttons in a fixed order, for as long
 * as the match lasts.
 */
#include "playtest/PlaytestBoxer.h"

#include "engine/Core.h"
#include "modes/PunchoutController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"

bool PlaytestBoxer::Box(PlaytestPad& pad) {
    using enum InputControlType;
    constexpr int kBeat = 20;
    static constexpr InputControlType kMoves[] = {DPadLeft, Action1, Action2,  DPadRight, Action1, Action2, DPadUp,
                                                  Action1,  Action2, DPadDown, Action1,   Action2, Action3};
    if (!PunchoutController::IsActive) return false;
    // At 100 sixtieths, 100 / 20 = 5 picks the sixth move, Action2.
    if (PlaytestClock::Now() % kBeat == 0) pad.Tap(kMoves[PlaytestClock::Now() / kBeat % std::size(kMoves)]);
    return true;
}
