/*
 * Checks which movements each gesture component recognises. GesturePad puts a control, a
 * GestureLog and the watched gestures on one object; its helpers pass mouse and touch events
 * straight to the control, without the input manager. The gestures call the log's methods by name,
 * and the log joins what it hears into one string that Take returns and empties. Time passes only
 * through RunFrames, so the frame counts between events decide between a tap, a double tap, a hold
 * and a flick.
 */
#include <gtest/gtest.h>

#include "TestGui.h"
#include "engine/scene/Members.h"
#include "guikit/qvDoubleTapGesture.h"
#include "guikit/qvFlickGesture.h"
#include "guikit/qvHoldGesture.h"
#include "guikit/qvPanGesture.h"
#include "guikit/qvResizeGesture.h"
#include "guikit/qvRotateGesture.h"
#include "guikit/qvTapGesture.h"

namespace {
// Writes down the gestures that its object hears of.
class GestureLog : public Component {
public:
    std::string heard;
    std::string Take() { return std::exchange(heard, ""); }

    void OnTapGesture() { heard += "tap "; }
    void OnDoubleTapGesture() { heard += "double "; }
    void OnHoldGestureStart() { heard += "hold "; }
    // The state is read during the call, because it goes back to None once the gesture is over.
    void OnHoldGestureEnd(qvGestureBase* gesture) { heard += "hold-" + ToText(gesture->State) + " "; }
    void OnPanGestureStart(qvPanGesture* pan) { heard += Format("pan{0} ", pan->Delta().x); }
    void OnPanGestureMove(qvPanGesture* pan) { heard += Format("move{0} ", pan->Delta().x); }
    void OnPanGestureEnd() { heard += "pan-end "; }
    void OnFlickGesture() { heard += "flick "; }
    void OnResizeGestureStart() { heard += "resize "; }
    void OnResizeGestureUpdate(qvResizeGesture* resize) { heard += Format("by{0} ", resize->SizeDelta()); }
    void OnResizeGestureEnd(qvGestureBase* gesture) { heard += "resize-" + ToText(gesture->State) + " "; }
    void OnRotateGestureStart() { heard += "rotate "; }
    void OnRotateGestureUpdate() { heard += "turn "; }
    void OnRotateGestureEnd() { heard += "rotate-end "; }
};
CLASS(GestureLog, Component);
METHODS(GestureLog, OnTapGesture, OnDoubleTapGesture, OnHoldGestureStart, OnHoldGestureEnd, OnPanGestureStart,
        OnPanGestureMove, OnPanGestureEnd, OnFlickGesture, OnResizeGestureStart, OnResizeGestureUpdate,
        OnResizeGestureEnd, OnRotateGestureStart, OnRotateGestureUpdate, OnRotateGestureEnd);

struct GesturePad {
    TestGui gui;
    // Members are initialised in the order of their declaration, so gui must stay before control,
    // and control before log.
    qvControl* control = gui.Add<qvControl>("Pad", {0, 0}, {400, 400});
    GestureLog* log = control->gameObject()->AddComponent<GestureLog>();

    template <class Gesture>
    Gesture* Watch() {
        return control->gameObject()->AddComponent<Gesture>();
    }
    Ref<qvMouseEventArgs> At(float x) {
        return New<qvMouseEventArgs>(control, qvMouseButtons::Left, 1, Ray(), Vector2(x, 0), 0.0f);
    }
    void Down(float x) { control->OnMouseDown(At(x)); }
    void Move(float x) { control->OnMouseMove(At(x)); }
    void Up(float x) { control->OnMouseUp(At(x)); }
    // Two fingers, and how they came there.
    void Fingers(Vector2 first, Vector2 firstMove, Vector2 second, Vector2 secondMove) {
        std::vector<qvTouchInfo> touches = {{0, TouchPhase::Moved, 1, first, firstMove, 0},
                                            {1, TouchPhase::Moved, 1, second, secondMove, 0}};
        control->OnMultiTouch(New<qvTouchEventArgs>(control, touches, Ray()));
    }
};
}  // namespace

TEST(qvGestureTest, TapsAndHoldsStayInOnePlace) {
    GesturePad pad;
    pad.Watch<qvTapGesture>();
    pad.Watch<qvDoubleTapGesture>();
    auto* hold = pad.Watch<qvHoldGesture>();
    pad.Down(10);
    pad.Up(12);
    RunFrames(20);
    pad.Down(30);
    // The double tap is heard at the second press already, and a distance of 20 between the two
    // presses is still near enough.
    EXPECT_EQ(pad.log->Take(), "tap double ");
    pad.Move(60);
    pad.Up(60);
    // The finger has moved 30 since the press, which is too far for a tap.
    EXPECT_EQ(pad.log->Take(), "");

    // This wait lets the time for a double tap run out, so the next press counts as a first one.
    RunFrames(40);
    pad.Down(10);
    RunFrames(50);
    EXPECT_GT(hold->HoldLength(), 0.75f);
    pad.Up(10);
    // The long press gives no tap when it is released.
    EXPECT_EQ(pad.log->Take(), "hold hold-Ended ");
    EXPECT_EQ(hold->State, qvGestureState::None);
    RunFrames(40);
    pad.Down(10);
    RunFrames(50);
    pad.Move(50);
    EXPECT_EQ(pad.log->Take(), "hold hold-Cancelled ");

    // The pad goes while it is pressed, and comes back.
    pad.Down(10);
    pad.control->gameObject()->SetActive(false);
    // The press is forgotten with the object, so no hold may start during this time or after the
    // return.
    RunFrames(50);
    pad.control->gameObject()->SetActive(true);
    RunFrames(2);
    EXPECT_EQ(pad.log->Take(), "");
}

TEST(qvGestureTest, PansAndFlicksGoFar) {
    GesturePad pad;
    pad.Watch<qvPanGesture>();
    pad.Watch<qvFlickGesture>();
    pad.Down(0);
    for (float x : {20, 30, 35}) pad.Move(x);
    pad.Up(35);
    // The move to 20 is too short to start a pan. At 30 it starts with the whole way from the
    // press, and 35 adds the last 5.
    EXPECT_EQ(pad.log->Take(), "pan30 move5 pan-end flick ");

    pad.Down(0);
    RunFrames(20);
    pad.control->OnMouseHover(pad.At(0));  // a rest doesn't count
    // A way of 24 is too short for a pan but long enough for a flick, if it is quick.
    pad.Move(24);
    pad.Up(26);
    EXPECT_EQ(pad.log->Take(), "flick ");
    pad.Down(0);
    pad.Move(24);
    // The pause comes after the movement has begun, so it counts and makes the flick too slow.
    RunFrames(20);
    pad.Up(26);
    EXPECT_EQ(pad.log->Take(), "");
}

TEST(qvGestureTest, TwoFingersResizeAndRotate) {
    GesturePad pad;
    pad.Watch<qvResizeGesture>();
    pad.Watch<qvRotateGesture>();
    // Both fingers move outwards, so x = 50, 55 and 60 put them 100, 110 and 120 apart.
    auto part = [&](float x) { pad.Fingers({-x, 0}, {-5, 0}, {x, 0}, {5, 0}); };
    for (float x : {50, 55, 60}) part(x);
    pad.control->OnMultiTouchEnd();
    // Only the last step is reported as an update, by 120 - 110 = 10. Without that third step the
    // gesture ends as cancelled.
    EXPECT_EQ(pad.log->Take(), "resize by10 resize-Ended ");
    for (float x : {50, 55}) part(x);
    pad.control->OnMultiTouchEnd();
    EXPECT_EQ(pad.log->Take(), "resize resize-Cancelled ");

    // Each step turns them by 5.7 degrees, the last by 45.
    auto turn = [&](float y) { pad.Fingers({100, 0}, {0, y}, {-100, 0}, {0, -y}); };
    for (float y : {10, 10, 10, 10, 100}) turn(y);
    pad.control->OnMultiTouchEnd();
    EXPECT_EQ(pad.log->Take(), "rotate turn rotate-end ");
}
