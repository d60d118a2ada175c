/*
 * Moves the first player to the keyboard and then waits, frame by frame, until some pad is
 * pressed, which becomes the second player's, or until local co-op ends.
 */
#include "input/PadOfSecond.h"

#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "input/OrvikInput.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

static constexpr int kSecond = 1;

static bool IsPad(const Ref<InputDevice>& device) { return OrvikInput::IsPad(*device); }

static bool IsPressed(const Ref<InputDevice>& device) {
    return IsPad(device) && device->PressedControl() != InputControlType::None;
}

static FreeRoutine GiveHimWhatHePresses() {
    const std::vector<Ref<InputDevice>>& devices = InputManager::Devices();
    while (GameManager::IsLocalCoop() && std::ranges::none_of(devices, &IsPressed)) co_await NextFrame();
    // The loop also ends when co-op does, perhaps with nothing pressed, and then the search below
    // would find no device to dereference.
    if (!GameManager::IsLocalCoop()) co_return;
    const int pad = OrvikInput::GetDeviceIndex(*std::ranges::find_if(devices, &IsPressed));
    const int* own = GameManager::Options()->PlayerIDtoDeviceIndexMap.Find(kSecond);
    if (!own || *own != pad) OrvikInput::ReassignPlayerPort(kSecond, pad);
}

void PadOfSecond::Await() {
    const std::vector<Ref<InputDevice>>& devices = InputManager::Devices();
    // With fewer than two pads the ports stay as they are.
    if (std::ranges::count_if(devices, &IsPad) < 2) return;
    OrvikInput::ReassignPlayerPort(0, static_cast<int>(devices.size()));  // the keyboard
    GameManager::Instance()->StartRoutine(GiveHimWhatHePresses());
}
