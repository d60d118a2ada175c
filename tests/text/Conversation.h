#pragma once
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/input/Input.h"
#include "text/TalkDoerLite.h"
#include "ui/GameUIRoot.h"

// Whoever is in a room that is switched off sleeps.
inline std::string StateOf(const TalkDoerLite* who) {
    const ScriptState* state = who->scriptrailFsm()->ActiveState();
    return state ? state->name : "asleep";
}

// Talks to somebody until all is said, and says yes to everything, or the first question's other answer.
inline void Converse(TalkDoerLite* partner, PlayerController* hero, int firstAnswer = 0) {
    constexpr int kMaxLines = 60;
    partner->Interact(hero);
    int lines = 0;
    for (; lines < kMaxLines && partner->IsTalking(); ++lines) {
        RunFrames(20);
        if (GameUIRoot::Instance()->DisplayingConversationBar()) {
            RunFrames(20);  // a press that comes too early chooses nothing
            GameUIRoot::Instance()->SetConversationResponse(std::exchange(firstAnswer, 0));
        }
        InputFeed::Key(KeyCode::Return, true);
        RunFrames(3);
        InputFeed::Key(KeyCode::Return, false);
    }
    EXPECT_LT(lines, kMaxLines) << "in state " << StateOf(partner);
    RunFrames(60);
}
