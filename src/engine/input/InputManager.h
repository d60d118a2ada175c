#pragma once
#include "engine/core/Event.h"
#include "engine/core/Object.h"

class InputDevice;
class PlayerActionSet;

// All devices, and the frame's beginning for them and for the action sets that listen to them. It is always there; no
// object of a scene carries it.
class InputManager {
public:
    static const std::vector<Ref<InputDevice>>& Devices();
    // The one that was used last; null until one is.
    static InputDevice* ActiveDevice();

    static Event<void(InputDevice*)> OnDeviceAttached;
    static Event<void(InputDevice*)> OnDeviceDetached;
    // After one or the other.
    static Event<void()> OnDevicesReattached;

    // Of all pads, also of those that are attached later, only this one; none when it is null.
    static void HearOnly(InputDevice* pad);
    static void HearAll();
    static bool Hears(const InputDevice& device);
    // In this frame, a pad that isn't heard.
    static bool WasOtherPressed();

    static void Attach(InputDevice* device);
    static void Detach(InputDevice* device);

    // The engine's: after the raw input of the frame is known.
    static void BeginFrame();
    static void Reset();

private:
    friend class PlayerActionSet;
    static void Add(PlayerActionSet* actions);
    static void Remove(PlayerActionSet* actions);
};
