/*
 * Checks the way from SDL's event queue to the engine's input classes, with a virtual pad and
 * events pushed by hand. RunFrameWithEvents first hands the queue to the engine and then runs the
 * game, after which the tests read Input and InputManager. The fixture opens SystemEvents before a
 * test's body and closes it after the body's own objects, such as a pad, are gone.
 */
#include "engine/platform/SystemEvents.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "../../TestMain.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"

namespace {
// A pad that the system believes to be plugged in.
class VirtualPad {
public:
    explicit VirtualPad(SDL_JoystickType type) {
        SDL_VirtualJoystickDesc description{};
        description.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
        description.type = type;
        description.naxes = SDL_CONTROLLER_AXIS_MAX;
        description.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
        description.name = "Virtual pad";
        // SDL hands this pointer back to Rumble, a plain function without captures, so the pad has
        // to stay at its address while it is attached.
        description.userdata = this;
        description.Rumble = [](void* pad, Uint16 large, Uint16 small) {
            // SDL's strengths go from 0 to 65535: a half arrives as about 32767 and becomes
            // 0.49999.
            static_cast<VirtualPad*>(pad)->rumble = {large / 65535.0f, small / 65535.0f};
            return 0;
        };
        m_index = SDL_JoystickAttachVirtualEx(&description);
        m_joystick = SDL_JoystickOpen(m_index);
    }
    ~VirtualPad() { Unplug(); }

    void SetButton(int button, bool isDown) { SDL_JoystickSetVirtualButton(m_joystick, button, isDown); }
    void SetAxis(int axis, float value) {
        // 1 becomes 32767, the largest Sint16; 32768 would not fit.
        SDL_JoystickSetVirtualAxis(m_joystick, axis, static_cast<Sint16>(value * 32767));
    }
    void Unplug() {
        // A null joystick means already unplugged, so the destructor may follow a call from the
        // test.
        if (!m_joystick) return;
        SDL_JoystickDetachVirtual(m_index);
        SDL_JoystickClose(std::exchange(m_joystick, nullptr));
    }

    Vector2 rumble;

private:
    int m_index;
    SDL_Joystick* m_joystick;
};

void RunFrameWithEvents() {
    SystemEvents::Handle(true);
    RunFrames();
}

void Push(SDL_Event event) { SDL_PushEvent(&event); }
}  // namespace

class SystemEventsTest : public testing::Test {
    void SetUp() override { SystemEvents::Open(); }
    void TearDown() override { SystemEvents::Close(); }
};

TEST_F(SystemEventsTest, PadsArePluggedInAndOutWhileTheGameRuns) {
    VirtualPad plugged(SDL_JOYSTICK_TYPE_GAMECONTROLLER);
    RunFrameWithEvents();
    ASSERT_EQ(InputManager::Devices().size(), 1u);
    // Keeps hold of the device, which is still used after it has left the list.
    Ref<InputDevice> pad = InputManager::Devices()[0];
    EXPECT_EQ(pad->Kind(), InputDeviceKind::Pad);

    plugged.SetButton(SDL_CONTROLLER_BUTTON_START, true);
    plugged.SetAxis(SDL_CONTROLLER_AXIS_LEFTX, 1);
    plugged.SetAxis(SDL_CONTROLLER_AXIS_RIGHTY, 1);
    RunFrameWithEvents();
    EXPECT_TRUE(pad->Control(InputControlType::Start).WasPressed());
    EXPECT_TRUE(pad->Control(InputControlType::RightCommand).WasPressed());
    EXPECT_EQ(pad->Stick(InputStick::Left), Vector2(1, 0));
    // SDL counts this axis downwards and the engine upwards, so 1 turns into -1.
    EXPECT_EQ(pad->Stick(InputStick::Right), Vector2(0, -1)) << "pulled towards the player";
    EXPECT_EQ(InputManager::ActiveDevice(), pad);

    // The second strength is above the range and must arrive as 1.
    pad->Vibrate(0.5f, 2);
    EXPECT_NEAR(plugged.rumble.x, 0.5f, 0.001f);
    EXPECT_EQ(plugged.rumble.y, 1);

    plugged.Unplug();
    RunFrameWithEvents();
    EXPECT_TRUE(InputManager::Devices().empty());
    EXPECT_EQ(InputManager::ActiveDevice(), nullptr);
    EXPECT_FALSE(pad->Control(InputControlType::Start).IsPressed());
    pad->Vibrate(1, 1);
}

TEST_F(SystemEventsTest, KeysAndTextReachTheGame) {
    struct {
        SDL_Scancode place;
        KeyCode key;
    } cases[] = {{SDL_SCANCODE_W, KeyCode::W},
                 {SDL_SCANCODE_LEFT, KeyCode::LeftArrow},
                 {SDL_SCANCODE_KP_PLUS, KeyCode::PadPlus},
                 {SDL_SCANCODE_LCTRL, KeyCode::LeftControl},
                 {SDL_SCANCODE_RETURN, KeyCode::Return}};
    for (auto [place, key] : cases) {
        SCOPED_TRACE(ToText(key));
        SDL_Event event{.type = SDL_KEYDOWN};
        // The symbol is the same for all the cases, so the key can be told by its scancode alone.
        event.key.keysym.scancode = place;
        event.key.keysym.sym = 0x446;  // what a Russian layout writes there
        Push(event);
        RunFrameWithEvents();
        EXPECT_TRUE(Input::WasKeyPressed(key));
        EXPECT_EQ(Input::TypedText(), key == KeyCode::Return ? "\n" : "");
        event.type = SDL_KEYUP;
        Push(event);
        // With false the release isn't passed on, so the key must still count as held.
        SystemEvents::Handle(false);  // a script plays
        RunFrames();
        EXPECT_TRUE(Input::IsKeyHeld(key));
    }
}

TEST_F(SystemEventsTest, FingersAreNumberedFromZero) {
    auto finger = [](uint32_t type, int64_t id, float x) {
        SDL_Event event{.type = type};
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = 0.25f;
        Push(event);
    };
    finger(SDL_FINGERDOWN, 7001, 0.5f);
    finger(SDL_FINGERDOWN, 7002, 0.25f);
    RunFrameWithEvents();
    ASSERT_EQ(Input::Touches().size(), 2u);
    EXPECT_EQ(Input::Touches()[1].fingerId, 1);
    // SDL gives parts of the window from the top: on 1280 by 720, 0.25 across is 320, and 0.25
    // down is 540 from the bottom.
    EXPECT_EQ(Input::Touches()[1].position, Vector2(320, 540));
    finger(SDL_FINGERUP, 7001, 0.5f);
    RunFrameWithEvents();
    finger(SDL_FINGERDOWN, 7003, 0.5f);
    RunFrameWithEvents();
    ASSERT_EQ(Input::Touches().size(), 2u);
    // The lifted finger freed number 0 and the new one takes it, but stands behind 7002, which
    // keeps number 1.
    EXPECT_EQ(Input::Touches()[1].fingerId, 0);
}
