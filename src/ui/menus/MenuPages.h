#pragma once
#include "engine/Core.h"

class FullOptionsMenuController;
class PauseMenuController;
class qvButton;
class qvControl;

// What the pages of the pause menu have in common.
namespace MenuPages {
// Null without a HUD.
PauseMenuController* PauseMenu();
// From a page that had taken its place.
void ReturnToPauseMenu();
FullOptionsMenuController* OptionsMenu();
// The encyclopedia, from a button over the game.
void OpenBook();  // by its button on the screen
void OpenBookOf(int playerId);

struct ShwoopStyle {
    float duration = 0.1f;
    float speed = 1;
    bool fadesLate = false;  // in the second half of the opening
};
// Grows into view, or shrinks out of it, in real time. What shrinks is still visible in the end.
Routine Shwoop(Ref<qvControl> page, bool isOpening, ShwoopStyle style);
// How much larger than designed a page should be for fingers on this screen, and how much it can be.
float WantedGrowth(qvControl& page);
float GrowthOf(qvControl& page);

// The first one that has the focus; null when none has.
qvButton* FindFocused(const std::vector<Ref<qvButton>>& buttons);
// From one button up (-1) or down (1) to the next that can take the focus, round and round.
void FocusNext(const std::vector<Ref<qvButton>>& buttons, const qvButton* from, int step);

// Until the question that the HUD asks is answered.
FreeRoutine WaitForAreYouSure(std::function<void()> yes, std::function<void()> no,
                              std::function<void()> withdrawn = {});
}  // namespace MenuPages
