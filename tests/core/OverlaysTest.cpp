/*
 * Checks which place hears a press while overlays are open: the game, the menu or the window.
 * Opening cuts off what lies below, but closing gives it back only with the next frame, so one
 * press cannot act twice. The other tests cover modal controls, owners that vanish, and the order
 * in which overlays are asked to go.
 */
#include "core/Overlays.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "guikit/qvGUIManager.h"

namespace {
class Opener : public Component {
public:
    Overlay overlay;
};
CLASS(Opener, Component);

class OverlaysTest : public testing::Test {
protected:
    Opener* menu = GameObject::Create("Menu")->AddComponent<Opener>();
    Opener* window = GameObject::Create("Window")->AddComponent<Opener>();

    // Gathers the places that hear a press into one string, so a single comparison also shows who
    // does not hear.
    static std::string Hearers() {
        std::string hearers;
        for (const auto& [place, letter] : std::initializer_list<std::pair<OverlayPlace, char>>{
                 {OverlayPlace::Game, 'g'}, {OverlayPlace::Menu, 'm'}, {OverlayPlace::Window, 'w'}})
            if (Overlays::Hears(place)) hearers += letter;
        return hearers;
    }
};
}  // namespace

TEST_F(OverlaysTest, APressReachesOnlyWhatLayOnTopInItsFrame) {
    EXPECT_EQ(Hearers(), "gmw");
    menu->overlay.Open(menu, OverlayPlace::Menu, {.heroes = true});
    // The game goes deaf at once, with no frame in between.
    EXPECT_EQ(Hearers(), "mw");
    window->overlay.Open(window, OverlayPlace::Window);
    RunFrames();
    EXPECT_EQ(Hearers(), "w");
    window->overlay.Close();
    EXPECT_EQ(Hearers(), "w") << "what closed the window was meant for nobody else";
    RunFrames();
    EXPECT_EQ(Hearers(), "mw");
    menu->overlay.Close();
    // The hold on the heroes also lasts until the frame is over, just as the deafness does.
    EXPECT_TRUE(Overlays::HoldHeroes());
    RunFrames();
    EXPECT_EQ(Hearers(), "gmw");
    EXPECT_FALSE(Overlays::HoldHeroes());
    // Spending the presses silences every place for this frame, although nothing is open.
    Overlays::TakePresses();
    EXPECT_EQ(Hearers(), "");
}

TEST_F(OverlaysTest, OfTwoInOnePlaceTheLaterOneHears) {
    window->overlay.Open(window, OverlayPlace::Window);
    // Both overlays share one place, so the order of opening decides.
    menu->overlay.Open(menu, OverlayPlace::Window);
    EXPECT_FALSE(window->overlay.Hears());
    menu->overlay.Close();
    EXPECT_FALSE(window->overlay.Hears()) << "the press that closed the other one is spent";
    RunFrames();
    EXPECT_TRUE(window->overlay.Hears());
}

TEST_F(OverlaysTest, WhatIsModalLiesAboveTheGame) {
    auto* question = GameObject::Create("Question")->AddComponent<qvControl>();
    bool isWithdrawn = false;
    qvGUIManager::PushModal(question, {}, [&isWithdrawn] { isWithdrawn = true; });
    // A modal control shuts out only the game, and the menu and window places still hear.
    EXPECT_EQ(Hearers(), "mw");
    EXPECT_TRUE(Overlays::HoldHeroes());
    Overlays::MakeWay();
    // MakeWay runs the callback given to PushModal. This callback only sets a flag, so the control
    // has to be popped by hand below.
    EXPECT_TRUE(isWithdrawn);
    qvGUIManager::PopModal();
    RunFrames();
    EXPECT_EQ(Hearers(), "gmw");
}

TEST_F(OverlaysTest, EndsWithItsOwner) {
    // Hiding comes before destroying, because the window is needed again for the second round.
    for (const bool isDestroyed : {false, true}) {
        window->overlay.Open(window, OverlayPlace::Window, {.heroes = true, .time = OverlayTime::StopsAlone});
        RunFrames();
        // The overlay asked for time to stop, so the check after its end also shows that time is
        // released.
        EXPECT_EQ(Time::TimeScale(), 0);
        isDestroyed ? window->gameObject()->Destroy() : window->gameObject()->SetActive(false);
        RunFrames(2);
        // Nobody called Close: the overlay ended because its owner was hidden or destroyed.
        EXPECT_EQ(Hearers(), "gmw");
        EXPECT_FALSE(Overlays::HoldHeroes() || Overlays::StopTime() || Overlays::HideThumbs());
        if (!isDestroyed) window->gameObject()->SetActive(true);
    }
}

TEST_F(OverlaysTest, MakesWayFromTheTop) {
    std::string gone;
    // The callback notes its turn and then closes its own overlay, which MakeWay leaves to it.
    window->overlay.Open(window, OverlayPlace::Window, {}, [&] { gone += "window ", window->overlay.Close(); });
    menu->overlay.Open(menu, OverlayPlace::Menu, {}, [&] { gone += "menu ", menu->overlay.Close(); });
    Opener* question = GameObject::Create("Question")->AddComponent<Opener>();
    // Opened without a callback, so there is nothing to run for it and it stays open.
    question->overlay.Open(question, OverlayPlace::Question);
    window->gameObject()->SetActive(false);  // for a fade, which would show it again
    // No frame has run since the window was hidden, and it must still get its turn.
    Overlays::MakeWay();
    // Place decides the order, not time: the window was opened first and yet goes before the menu.
    EXPECT_EQ(gone, "window menu ");
    EXPECT_TRUE(question->overlay.IsOpen()) << "it has to be answered";
}
