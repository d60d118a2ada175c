/*
 * Lets the second player choose a device by pressing something on it. Await starts a routine that
 * looks for a press each frame, gives that device to the second player, and ends once a press
 * comes from the device he already has. The keyboard has no place in the device list, so it is
 * known by the list's size.
 */
#include "input/DeviceOfSecond.h"

#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "input/OrvikInput.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

static constexpr int kSecond = 1;

static int Keyboard() { return static_cast<int>(InputManager::Devices().size()); }

// -1 while nothing is pressed that the first one leaves to him.
static int FindPressed(const InputDevice* padOfFirst) {
    for (const InputDevice* device : InputManager::Devices())
        if (device != padOfFirst && OrvikInput::IsPad(*device) && device->PressedControl() != InputControlType::None)
            return OrvikInput::GetDeviceIndex(device);
    return padOfFirst && Input::WasAnythingPressed() ? Keyboard() : -1;
}

// Held by value, so that the reference lives in the routine across its waits.
static FreeRoutine FollowPresses(Ref<const InputDevice> padOfFirst) {
    for (; GameManager::IsLocalCoop(); co_await NextFrame()) {
        const int pressed = FindPressed(padOfFirst);
        if (pressed < 0) continue;
        const int* own = GameManager::Options()->PlayerIDtoDeviceIndexMap.Find(kSecond);
        // A press on another device moves him there and the wait goes on; the loop also ends with
        // local co-op.
        if (own && *own == pressed) co_return;
        OrvikInput::ReassignPlayerPort(kSecond, pressed);
    }
}

void DeviceOfSecond::Await(const InputDevice* padOfFirst) {
    const auto isPad = [](const Ref<InputDevice>& device) { return OrvikInput::IsPad(*device); };
    if (std::ranges::count_if(InputManager::Devices(), isPad) < 2) return;  // each has one
    // Without a pad the first player is put on the keyboard explicitly, and FindPressed then
    // offers only pads.
    if (!padOfFirst) OrvikInput::ReassignPlayerPort(0, Keyboard());
    GameManager::Instance()->StartRoutine(FollowPresses(padOfFirst));
}
