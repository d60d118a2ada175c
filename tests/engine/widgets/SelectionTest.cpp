/*
 * Moves the selection among buttons by pad and keyboard and checks which one is selected and which
 * were clicked. After() plays a string of presses, each held for one frame and released for
 * another, and returns the name of the selected control. Every button but the one that can't be
 * pressed carries a listener that appends its name to a global string, which the fixture clears.
 * The selection itself is static, so cases read it through Selection::Current().
 */
#include "engine/widgets/Selection.h"

#include <gtest/gtest.h>

#include "TestCanvas.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/widgets/Button.h"

namespace {
std::string s_clicked;
struct ClickListener : Component {
    void HandleClick() { s_clicked += Name(); }
    void WhenStarted() override { GetComponent<Button>()->OnClick.Add<&ClickListener::HandleClick>(this); }
};
CLASS(ClickListener, Component);

//   A  B      and a window over them:   X  Y
//   C     D
constexpr const char* kWindows = R"(
name: Root
components: [LayoutRect: {size: [1280, 720]}]
children:
  - name: Menu
    components: [LayoutRect]
    children:
      - {name: A, components: [Image: {anchoredPosition: [-300, 200]}, Button, ClickListener]}
      - {name: B, components: [Image: {anchoredPosition: [-150, 200]}, Button, ClickListener]}
      - {name: C, components: [Image: {anchoredPosition: [-300, 50]}, Button, ClickListener]}
      - {name: D, components: [Image: {anchoredPosition: [100, 60]}, Button, ClickListener]}
      - {name: Off, components: [Image: {anchoredPosition: [-150, 60]}, Button: {interactable: false}]}
  - name: Popup
    active: false
    components: [Image: {size: [1000, 700]}]
    children:
      - {name: X, components: [Image: {anchoredPosition: [-50, -200]}, Button, ClickListener]}
      - {name: Y, components: [Image: {anchoredPosition: [100, -200]}, Button, ClickListener]}
)";

class SelectionTest : public testing::Test {
protected:
    SelectionTest() {
        InputManager::Attach(pad);
        s_clicked.clear();
        RunFrames();
    }

    std::string Selected() const { return Selection::Current() ? Selection::Current()->Name() : "none"; }
    // U, D, L, R and !, by the pad.
    std::string After(std::string_view presses) {
        for (char press : presses) {
            auto control = press == 'U'   ? InputControlType::DPadUp
                           : press == 'D' ? InputControlType::DPadDown
                           : press == 'L' ? InputControlType::LeftStickLeft
                           : press == 'R' ? InputControlType::DPadRight
                                          : InputControlType::Action1;
            pad->SetControl(control, 1);
            RunFrames();
            pad->SetControl(control, 0);
            RunFrames();
        }
        return Selected();
    }

    // Declared before the canvas, so it exists when the constructor's body attaches it.
    Ref<InputDevice> pad = New<InputDevice>("Pad");
    TestCanvas test{kWindows};
};
}  // namespace

TEST_F(SelectionTest, MovesToTheNextControlThatCanBePressed) {
    // With nothing selected, a push doesn't pick a control and a press clicks none.
    EXPECT_EQ(After("R!"), "none");
    EXPECT_EQ(s_clicked, "");
    Selection::Select(test.Find<Button>("Menu/A"));
    struct Case {
        const char *presses, *selected;
    };
    // Each case goes on from where the one before ended. A has nothing to its left and stays. From
    // B, right leads down to D; from D, left passes over Off, which isn't interactable, and
    // reaches C.
    const Case cases[] = {{"L", "A"}, {"R", "B"}, {"R", "D"}, {"L", "C"}, {"U", "A"}, {"D", "C"}, {"R!", "D"}};
    for (const Case& one : cases) EXPECT_EQ(After(one.presses), one.selected) << one.presses;
    EXPECT_EQ(s_clicked, "D");

    InputFeed::Key(KeyCode::LeftArrow, true);
    InputFeed::Key(KeyCode::Return, true);
    RunFrames();
    // Both keys go down in the same frame. The move from D to C comes first, so the press clicks C
    // and the text is "C" + "DC".
    EXPECT_EQ(Selected() + s_clicked, "CDC");
}

TEST_F(SelectionTest, WaitsForANewPushOfWhoeverWalksWhileAWindowOpens) {
    // The stick is held before anything is selected. That push must not count for the selection
    // made later, or a window would lose its first choice at once.
    pad->SetStick(InputStick::Left, {1, 0});
    RunFrames(60);
    Selection::Select(test.Find<Button>("Menu/A"));
    RunFrames(60);
    EXPECT_EQ(Selected(), "A");
    pad->SetStick(InputStick::Left, {});
    RunFrames();
    // After a frame at rest the same direction is a new push. Held for 60 frames it goes from A
    // past B to D, where nothing lies further right.
    pad->SetStick(InputStick::Left, {1, 0});
    RunFrames(60);
    EXPECT_EQ(Selected(), "D") << "it repeats";
}

TEST_F(SelectionTest, HearsTheKeysThatHeroesWalkBy) {
    InputFeed::Key(KeyCode::D, true);
    RunFrames(60);
    Selection::Select(test.Find<Button>("Menu/A"));
    RunFrames(60);
    EXPECT_EQ(Selected(), "A") << "he has walked up to it";
    // No frame runs between this release and the first press in the loop, yet that press has to
    // count as a new one and lead to B.
    InputFeed::Key(KeyCode::D, false);
    for (const auto& [key, selected] :
         {std::pair(KeyCode::D, "B"), {KeyCode::A, "A"}, {KeyCode::S, "C"}, {KeyCode::W, "A"}}) {
        InputFeed::Key(key, true);
        RunFrames();
        InputFeed::Key(key, false);
        RunFrames();
        EXPECT_EQ(Selected(), selected);
    }
}

TEST_F(SelectionTest, KeepsToTheWindowOnTop) {
    Selection::Select(test.Find<Button>("Menu/A"));
    Transform* popup = test.root->Find("Popup");
    popup->gameObject()->SetActive(true);
    Selection::Select(test.Find<Button>("Popup/X"));
    RunFrames();
    // The buttons of Menu lie above X on the screen, but they aren't candidates while X in the
    // popup is selected.
    EXPECT_EQ(After("U"), "X");
    EXPECT_EQ(After("R"), "Y");
    // What hides itself hands the selection on; what is closed ends it.
    test.Find<Button>("Popup/Y")->gameObject()->SetActive(false);
    RunFrames();
    EXPECT_EQ(Selected(), "X");
    // Closing the whole window leaves no neighbour to take over. The selection doesn't return to A
    // either, though that is active and was selected before.
    popup->gameObject()->SetActive(false);
    RunFrames();
    EXPECT_EQ(After("U!"), "none");
    EXPECT_EQ(s_clicked, "");
}

TEST_F(SelectionTest, OfTwoPlayersOnlyTheOneWhoIsMeantMovesIt) {
    const Ref<InputDevice> other = New<InputDevice>("Other");
    InputManager::Attach(other);
    // A selection made for a device listens to that device alone, so the first pad can neither
    // move nor press it.
    Selection::Select(test.Find<Button>("Menu/A"), other.Get());
    EXPECT_EQ(After("R!"), "A");
    EXPECT_EQ(s_clicked, "");
    other->SetControl(InputControlType::DPadRight, 1);
    RunFrames();
    EXPECT_EQ(After("D!"), "B");  // still his
    // Without a device the selection is open to everyone again, and the first pad moves it.
    Selection::Select(test.Find<Button>("Menu/A"));
    EXPECT_EQ(After("R"), "B");
}
