/*
 * Runs short input scripts and compares what a game would see of them, frame by frame. Read parses
 * a text and Play turns the run into one string such as "0W 2w", with the frame number before each
 * event. Advance has to come before the frame, since it feeds the input which that frame then
 * reads. The later tests call Advance alone, as they ask just for the length of a script or for
 * the moments when drawing begins.
 */
#include "engine/input/InputScript.h"

#include <gtest/gtest.h>

#include <sstream>

#include "../../TestMain.h"
#include "engine/core/Value.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"

namespace {
InputScript Read(const std::string& text) {
    std::istringstream stream(text);
    return InputScript(stream, "test.input");
}

// What each frame saw, until the script ended.
std::string Play(InputScript script, std::string_view stateOfFrame4 = {}) {
    std::string seen;
    for (int frame = 0; frame < 100; ++frame) {
        // The script is told of the state from outside, as the game would do it, while it waits.
        if (frame == 4 && !stateOfFrame4.empty()) InputScript::NoteState(std::string(stateOfFrame4));
        bool goesOn = script.Advance();
        RunFrames();
        if (Input::WasKeyPressed(KeyCode::W)) seen += Format("{0}W ", frame);
        if (Input::WasKeyReleased(KeyCode::W)) seen += Format("{0}w ", frame);
        if (Input::WasMouseButtonPressed(1)) seen += Format("{0}mouse{1} ", frame, Input::MousePosition().x);
        for (const Touch& touch : Input::Touches()) seen += Format("{0}touch{1} ", frame, touch.position.y);
        if (InputDevice* pad = InputManager::ActiveDevice())
            if (pad->Control(InputControlType::Action1).WasPressed()) seen += Format("{0}pad ", frame);
        for (const std::string& file : script.DuePictures()) seen += Format("{0}{1} ", frame, file);
        // The last frame has been looked at by now, so events that fall together with the end are
        // in the text too.
        if (!goesOn) return seen + Format("{0}end", frame);
    }
    return seen;
}
}  // namespace

TEST(InputScriptTest, PlaysEachLineInItsFrame) {
    // Without an end line, a script stops one frame after its last line: 3 + 1 = 4.
    EXPECT_EQ(Play(Read("0 key W down\n2 key W up\n3 pointer 7 8\n3 mouse right\n")), "0W 2w 3mouse7 4end");
    // Lines may stand in any order, and remarks and empty lines are passed over. The touch shows
    // in frame 2 as well, because a lifted finger is still listed in the frame in which it ends.
    EXPECT_EQ(Play(Read("5 end\n1 touch 0 down 3 4 # remark\n2 touch 0 up\n\n3 pad Action1\n4 picture a.png")),
              "1touch4 2touch4 3pad 4a.png 5end");
    // Frames after a wait are counted from the one in which the state came: 4 + 1 = 5. A key with
    // neither down nor up is let go one frame later.
    EXPECT_EQ(Play(Read("wait floor loaded\n1 key W"), "floor loaded"), "5W 6w 6end");
}

TEST(InputScriptTest, EndsWhenAStateNeverComes) {
    InputScript script = Read("wait for ever\n0 key W");
    ExpectError("test.input: 'for ever' didn't come within 36000 frames");
    // Starts at 1 to count the last call as well, which returns false and so doesn't enter the
    // loop.
    int frames = 1;
    while (script.Advance()) ++frames;
    EXPECT_EQ(frames, 36000);
}

TEST(InputScriptTest, DrawsOnlyTheLastSecondBeforeAPicture) {
    // The handler below is a template argument and can't capture anything, so the count has to be
    // static.
    static int beginnings;
    Display::OnDrawingAgain.Add<+[] { ++beginnings; }>();
    auto framesWhenDrawingBegins = [](const std::string& text) {
        InputScript script = Read(text);
        script.DrawOnlyForPictures();
        std::vector<int> frames;
        for (int frame = 0; script.Advance(); ++frame)
            if (std::exchange(beginnings, 0) > 0) frames.push_back(frame);
        return frames;
    };
    // Sixty frames are drawn up to and including the wanted one: 41 to 100 for the picture and 241
    // to 300 for the end.
    EXPECT_EQ(framesWhenDrawingBegins("100 picture a.png\n300 end"), (std::vector{41, 241}));
    // Drawing is already on from frame 200, so nothing begins anew at 241 for the picture.
    EXPECT_EQ(framesWhenDrawingBegins("50 draw off\n200 draw on\n300 picture a.png"), std::vector{200});
}

TEST(InputScriptTest, SaysWhereItCantBeRead) {
    struct {
        const char* text;
        const char* error;
    } cases[] = {
        {"\n0 key Foo", "test.input:2: There is no key 'Foo'"},
        {"0 jump", "test.input:1: There is no command 'jump'"},
        {"x key W", "test.input:1: 'x' should be a number"},
        {"-1 key W", "test.input:1: Frames are counted from 0"},
        {"0 pointer 5", "test.input:1: The line ends too early"},
        {"0 pointer 5 6 7", "test.input:1: '7' is too much"},
        {"0 touch 0 sideways", "test.input:1: A touch goes down, move or up, not 'sideways'"},
        {"0 key W left", "test.input:1: 'left' should be down, up or nothing"},
        {"wait", "test.input:1: The line ends too early"},
    };
    for (auto [text, expected] : cases) {
        try {
            Read(text);
            ADD_FAILURE() << text;
        } catch (const DataError& error) {
            EXPECT_EQ(error.text, expected);
        }
    }
    EXPECT_THROW(InputScript::Open("no/such.input"), DataError);
}
