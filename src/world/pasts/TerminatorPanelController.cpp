/*
 * Shows a readout of changing random numbers over the screen for a while. Trigger starts it, and
 * IsActive tells others when it is over; after that the object deactivates itself.
 */
#include "world/pasts/TerminatorPanelController.h"

#include "core/GameWindows.h"
#include "core/Over.h"
#include "engine/math/Random.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"

CLASS(TerminatorPanelController, Component, leftLabel, rightLabel, HangTime);

using GameWindows::TextOf;

// Built from the last digit up, each from 2 to 9: drawing 4, 7 and 2 gives 274. Nine digits are
// the most that fit into an int.
int TerminatorPanelController::GetNumberOfDigitsNotContainingOne(int digits) {
    int number = 0;
    for (int place = 1; digits > 0; --digits, place *= 10) number += Random::Range(2, 10) * place;
    return number;
}

std::string TerminatorPanelController::GenerateLeftString() {
    auto fragment = [] {
        const int first = GetNumberOfDigitsNotContainingOne(6), second = GetNumberOfDigitsNotContainingOne(3);
        return Format("{0} {1} {2}", first, second, GetNumberOfDigitsNotContainingOne(2));
    };
    std::string text = TextOf("#ROBOTVIEW_ANALYSIS") + "\n******************";
    for (int line = 0; line < 7; ++line) text += (line == 4 ? "\n\n" : "\n") + fragment();
    return text;
}

static std::string GenerateRightString() {
    constexpr int kMode = 43894;
    // The pattern comes from the text table, so it can only be checked while running.
    return Format(fmt::runtime(TextOf("#ROBOTVIEW_SCAN")), kMode, Random::Range(1000000, 9999999));
}

void TerminatorPanelController::WhenCreated() {
    m_panel = GetComponent<qvPanel>();
    m_panel->SetOpacity(0);
}

void TerminatorPanelController::Trigger() {
    // Set before the routine starts, so that whoever waits on it does not give up early.
    IsActive = true;
    StartRoutine(HandleReadout());
}

Routine TerminatorPanelController::HandleReadout() {
    constexpr float kDuration = 5, kLineHeight = 42, kLeastHeight = 84;
    constexpr int kLines = 8, kFramesPerText = 5;
    m_panel->SetOpacity(1);
    int frame = 0;
    co_await Over(kDuration, InvariantTime, [&](float part) {
        // The eighth line is reached after four of the five seconds; three lines give a height of
        // 210, all eight 420.
        const int lines = std::min(kLines, static_cast<int>(part * 10));
        leftLabel->SetHeight(static_cast<float>(lines) * kLineHeight + kLeastHeight);
        if (++frame % kFramesPerText == 0) {
            rightLabel->SetText(GenerateRightString());
            leftLabel->SetText(GenerateLeftString());
        }
    });
    co_await Seconds(HangTime);
    // Cleared before the object that runs this routine is deactivated.
    IsActive = false;
    gameObject()->SetActive(false);
}
