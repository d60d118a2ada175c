/*
 * Scrolls a panel through a list of stops, rests at each, and then loads the character select; any
 * press leads there at once. WhenStarted first clears the data of the active game and destroys the
 * dungeon's music, then starts the one routine that does the rest. Both the scrolling and the
 * resting run on invariant time.
 */
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/math/Mathf.h"
#include "guikit/qvScrollPanel.h"
#include "guikit/qvVectorExtensions.h"
#include "input/Presses.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"

namespace {
// The credits by themselves: they scroll from stop to stop, and any input leads to the hub.
class CreditsController : public Component {
public:
    Ref<qvScrollPanel> creditsPanel;
    std::vector<int> scrollThresholds;  // pixels
    std::vector<float> scrollDelays;    // seconds at each of them
    float maxScrollSpeed = 20;

    void WhenStarted() override {
        GameManager::Instance()->ClearActiveGameData(false, false);
        if (DungeonFloorMusicController* music = GameManager::Instance()->DungeonMusicController())
            GameObject::Destroy(music);
        StartRoutine(Play());
    }

private:
    Routine Play() {
        bool isLeft = false;
        // A stop needs both a threshold and a delay, so the shorter list sets how many there are.
        for (size_t stop = 0; stop < std::min(scrollThresholds.size(), scrollDelays.size()) && !isLeft; ++stop) {
            const float from = creditsPanel->ScrollPosition().y, to = static_cast<float>(scrollThresholds[stop]);
            // The time follows from the distance: 100 pixels at a speed of 20 take 5 seconds. The
            // speed is thus the average over the way between two stops.
            co_await During((to - from) / maxScrollSpeed, InvariantTime, [&](float part) {
                const Vector2 place(creditsPanel->ScrollPosition().x, OrvikMathCollege::SmoothLerp(from, to, part));
                creditsPanel->SetScrollPosition(Quantize(place, 3));
                // The press is remembered as well as returned, because the rest at this stop and
                // all later stops must be skipped too.
                return !(isLeft = Presses::OfAll(OverlayPlace::Cover).HasAnything());
            });
            if (!isLeft)
                co_await During(scrollDelays[stop], InvariantTime,
                                [&] { return !(isLeft = Presses::OfAll(OverlayPlace::Cover).HasAnything()); });
        }
        GameManager::Instance()->LoadCharacterSelect(false, false, false);
    }
};
CLASS(CreditsController, Component, creditsPanel, scrollThresholds, scrollDelays, maxScrollSpeed);
}  // namespace
