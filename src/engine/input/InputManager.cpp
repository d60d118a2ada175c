/*
 * Keeps the attached devices, decides which pads are heard and remembers which device was used
 * last. BeginFrame advances the devices before the action sets, so that these work with the values
 * of the same frame.
 */
#include "engine/input/InputManager.h"

#include "engine/input/InputDevice.h"
#include "engine/input/PlayerActionSet.h"
#include "engine/input/TouchManager.h"

namespace {
std::vector<Ref<InputDevice>> s_devices;
Ref<InputDevice> s_active;
// Empty, all pads are heard; with a null Ref, none; with another, that pad alone. Devices of other
// kinds are heard in each case.
std::optional<Ref<InputDevice>> s_onlyPad;
std::vector<PlayerActionSet*> s_actionSets;
}  // namespace

Event<void(InputDevice*)> InputManager::OnDeviceAttached;
Event<void(InputDevice*)> InputManager::OnDeviceDetached;
Event<void()> InputManager::OnDevicesReattached;

const std::vector<Ref<InputDevice>>& InputManager::Devices() { return s_devices; }
InputDevice* InputManager::ActiveDevice() { return s_active; }

void InputManager::HearOnly(InputDevice* pad) {
    s_onlyPad = Ref<InputDevice>(pad);
    if (s_active && !Hears(*s_active)) s_active = pad;
}
void InputManager::HearAll() { s_onlyPad.reset(); }

bool InputManager::Hears(const InputDevice& device) {
    return !s_onlyPad || device.Kind() != InputDeviceKind::Pad || *s_onlyPad == &device;
}

bool InputManager::WasOtherPressed() {
    return std::ranges::any_of(s_devices, [](const Ref<InputDevice>& device) {
        return !Hears(*device) && device->FindPressed() != InputControlType::None;
    });
}

void InputManager::Attach(InputDevice* device) {
    s_devices.push_back(device);
    Log::Message("Device attached: {0}", device->Name());
    OnDeviceAttached(device);
    OnDevicesReattached();
}

void InputManager::Detach(InputDevice* device) {
    // The list may hold the last reference, and the device is still needed below.
    Ref<InputDevice> kept = device;
    if (std::erase(s_devices, device) == 0) return;
    // BeginFrame no longer reaches the device, so it is advanced here to bring its controls to
    // rest for those who still hold it.
    device->ReleaseAll();
    device->Advance();
    if (s_active == device) s_active = nullptr;
    Log::Message("Device detached: {0}", device->Name());
    OnDeviceDetached(device);
    OnDevicesReattached();
}

void InputManager::BeginFrame() {
    TouchManager::BeginFrame();
    InputDevice* used = nullptr;
    // Advance stands first in the condition, so that devices that aren't heard move on as well. If
    // several are used, the active one stays; otherwise the first in the list wins.
    for (const Ref<InputDevice>& device : s_devices)
        if (device->Advance() && Hears(*device) && (!used || device == s_active)) used = device;
    if (used) s_active = used;
    for (PlayerActionSet* actions : s_actionSets) actions->Advance();
}

void InputManager::Reset() {
    s_devices.clear();
    s_active = nullptr;
    s_onlyPad.reset();
    OnDeviceAttached.Clear();
    OnDeviceDetached.Clear();
    OnDevicesReattached.Clear();
}

void InputManager::Add(PlayerActionSet* actions) { s_actionSets.push_back(actions); }
void InputManager::Remove(PlayerActionSet* actions) { std::erase(s_actionSets, actions); }
