/*
 * Turns what SDL tells of joysticks and controllers into devices of the InputManager and the state
 * of their controls. Handle sorts the events: a device that is plugged in is opened, kept in
 * s_pads and attached, and later events find it there by its instance id. Controller events set
 * named controls and sticks, while joystick events count for pads of the kind UnknownPad, whose
 * buttons and axes are merely numbered. Open has to come before the first event, and Close lets go
 * of the pads before it ends SDL's part.
 */
#include "engine/platform/SystemEvents.h"

#include <SDL2/SDL.h>

#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"

namespace {
// Every pad is a joystick to the system; of most it knows the layout too.
class SystemPad final : public InputDevice {
public:
    SystemPad(SDL_Joystick* joystick, SDL_GameController* controller)
        : InputDevice(NameOf(joystick, controller), KindOf(joystick, controller)),
          m_joystick(joystick),
          m_controller(controller) {}

    SDL_JoystickID Id() const { return SDL_JoystickInstanceID(m_joystick); }

    void Vibrate(float largeMotor, float smallMotor) override {
        // In milliseconds, so a rumble ends by itself after about 65 seconds unless a new call
        // replaces it.
        constexpr uint32_t untilToldOtherwise = 0xffff;
        auto strength = [](float force) { return static_cast<uint16_t>(std::clamp(force, 0.0f, 1.0f) * 0xffff); };
        if (m_joystick) SDL_JoystickRumble(m_joystick, strength(largeMotor), strength(smallMotor), untilToldOtherwise);
    }

    // The joystick of a controller belongs to it and is closed with it, so just one of the two is
    // closed here. Null then keeps Vibrate from using a closed joystick.
    void Close() {
        if (m_controller)
            SDL_GameControllerClose(m_controller);
        else
            SDL_JoystickClose(m_joystick);
        m_joystick = nullptr;
        m_controller = nullptr;
    }

    // An event brings one axis, but a stick is set as a whole, so the other half comes from m_left
    // or m_right. SDL's y grows downwards and is turned round: a stick pushed fully up comes as -1
    // and is set as 1.
    void MoveAxis(SDL_GameControllerAxis axis, float value) {
        switch (axis) {
            case SDL_CONTROLLER_AXIS_LEFTX: return SetStick(InputStick::Left, m_left = {value, m_left.y});
            case SDL_CONTROLLER_AXIS_LEFTY: return SetStick(InputStick::Left, m_left = {m_left.x, -value});
            case SDL_CONTROLLER_AXIS_RIGHTX: return SetStick(InputStick::Right, m_right = {value, m_right.y});
            case SDL_CONTROLLER_AXIS_RIGHTY: return SetStick(InputStick::Right, m_right = {m_right.x, -value});
            case SDL_CONTROLLER_AXIS_TRIGGERLEFT: return SetControl(InputControlType::LeftTrigger, value);
            case SDL_CONTROLLER_AXIS_TRIGGERRIGHT: return SetControl(InputControlType::RightTrigger, value);
            default: return;
        }
    }

private:
    // Of some wheels the layout is known as well, but nobody walks with them.
    static InputDeviceKind KindOf(SDL_Joystick* joystick, const SDL_GameController* controller) {
        const SDL_JoystickType type = SDL_JoystickGetType(joystick);
        const bool isForDriving = type == SDL_JOYSTICK_TYPE_WHEEL || type == SDL_JOYSTICK_TYPE_FLIGHT_STICK ||
                                  type == SDL_JOYSTICK_TYPE_THROTTLE;
        // Decides too which events count: HandleNumbered turns away the kind Pad, which would
        // otherwise get its input twice.
        return controller && !isForDriving ? InputDeviceKind::Pad : InputDeviceKind::UnknownPad;
    }
    static std::string NameOf(SDL_Joystick* joystick, SDL_GameController* controller) {
        const char* name = controller ? SDL_GameControllerName(controller) : SDL_JoystickName(joystick);
        return name ? name : "Pad";
    }

    SDL_Joystick* m_joystick;
    SDL_GameController* m_controller;
    Vector2 m_left, m_right;
};

std::vector<Ref<SystemPad>> s_pads;

SystemPad* FindPad(SDL_JoystickID id) {
    auto found = std::ranges::find(s_pads, id, [](const Ref<SystemPad>& pad) { return pad->Id(); });
    return found == s_pads.end() ? nullptr : found->Get();
}

void Attach(int index) {
    // The index serves just for opening; from then on the pad goes by its instance id. A
    // controller that can't be opened is tried as a plain joystick.
    SDL_GameController* controller = SDL_IsGameController(index) ? SDL_GameControllerOpen(index) : nullptr;
    SDL_Joystick* joystick = controller ? SDL_GameControllerGetJoystick(controller) : SDL_JoystickOpen(index);
    if (!joystick) return Log::Warning("A pad can't be opened: {0}", SDL_GetError());
    if (FindPad(SDL_JoystickInstanceID(joystick))) return;
    InputManager::Attach(s_pads.emplace_back(New<SystemPad>(joystick, controller)));
}

void Detach(SDL_JoystickID id) {
    Ref<SystemPad> pad = FindPad(id);
    if (!pad) return;
    // The Ref keeps the pad alive past this. It leaves the list before Close, after which its Id
    // could no longer be matched.
    std::erase(s_pads, pad);
    pad->Close();
    InputManager::Detach(pad);
}

void HandleButton(const SDL_ControllerButtonEvent& event) {
    using enum InputControlType;
    static const std::map<int, std::vector<InputControlType>> controls = {
        {SDL_CONTROLLER_BUTTON_A, {Action1}},
        {SDL_CONTROLLER_BUTTON_B, {Action2}},
        {SDL_CONTROLLER_BUTTON_X, {Action3}},
        {SDL_CONTROLLER_BUTTON_Y, {Action4}},
        {SDL_CONTROLLER_BUTTON_BACK, {Back, LeftCommand}},
        {SDL_CONTROLLER_BUTTON_START, {Start, RightCommand}},
        {SDL_CONTROLLER_BUTTON_GUIDE, {System}},
        {SDL_CONTROLLER_BUTTON_LEFTSTICK, {LeftStickButton}},
        {SDL_CONTROLLER_BUTTON_RIGHTSTICK, {RightStickButton}},
        {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, {LeftBumper}},
        {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, {RightBumper}},
        {SDL_CONTROLLER_BUTTON_DPAD_UP, {DPadUp}},
        {SDL_CONTROLLER_BUTTON_DPAD_DOWN, {DPadDown}},
        {SDL_CONTROLLER_BUTTON_DPAD_LEFT, {DPadLeft}},
        {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, {DPadRight}},
        {SDL_CONTROLLER_BUTTON_TOUCHPAD, {TouchPadButton}},
    };
    SystemPad* pad = FindPad(event.which);
    // A button may set two controls, as BACK does with Back and LeftCommand; one that isn't listed
    // is ignored.
    auto found = controls.find(event.button);
    if (!pad || found == controls.end()) return;
    for (InputControlType control : found->second) pad->SetControl(control, event.state == SDL_PRESSED ? 1 : 0);
}

// Numbered controls, of pads without a known layout.
void HandleNumbered(SDL_JoystickID id, InputControlType first, int number, int count, float value) {
    SystemPad* pad = FindPad(id);
    // Without the check against count, a high number would run past the numbered controls: with a
    // count of 20, the numbers 0 to 19 pass.
    if (!pad || pad->Kind() != InputDeviceKind::UnknownPad || number >= count) return;
    pad->SetControl(static_cast<InputControlType>(static_cast<int>(first) + number), value);
}

// The range isn't even: -32768 / 32767 lies just below -1 and is cut to it, while 32767 gives
// exactly 1.
float ToForce(int16_t value) { return std::max(value / 32767.0f, -1.0f); }
}  // namespace

CLASS(SystemPad, InputDevice);

void SystemPads::Open() {
    // Set before the subsystem starts: A, B, X and Y then mean places on the pad rather than what
    // is printed there, so Action1 is the lower one of the four.
    SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0");
    if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) Log::Warning("There are no pads: {0}", SDL_GetError());
}

// Pads are detached while SDL's part still runs, as their ids and handles come from it.
void SystemPads::Close() {
    while (!s_pads.empty()) Detach(s_pads.back()->Id());
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

void SystemPads::Handle(const SDL_Event& event) {
    switch (event.type) {
        // Here which is a device index, but in the events below it is an instance id. Pads that
        // were plugged in before the start are told this way too.
        case SDL_JOYDEVICEADDED: return Attach(event.jdevice.which);
        case SDL_JOYDEVICEREMOVED: return Detach(event.jdevice.which);
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP: return HandleButton(event.cbutton);
        case SDL_CONTROLLERAXISMOTION:
            if (SystemPad* pad = FindPad(event.caxis.which))
                pad->MoveAxis(static_cast<SDL_GameControllerAxis>(event.caxis.axis), ToForce(event.caxis.value));
            return;
        case SDL_JOYBUTTONDOWN:
        case SDL_JOYBUTTONUP:
            return HandleNumbered(event.jbutton.which, InputControlType::Button0, event.jbutton.button, 20,
                                  event.jbutton.state == SDL_PRESSED ? 1 : 0);
        case SDL_JOYAXISMOTION:
            return HandleNumbered(event.jaxis.which, InputControlType::Analog0, event.jaxis.axis, 10,
                                  ToForce(event.jaxis.value));
        default: return;
    }
}
