#pragma once
#include <span>

// The speakers or headphones of this machine. They are opened on a thread of their own, since a system may take long to
// answer: as soon as there are any, and anew after they were gone or the system's sound has begun again.
namespace AudioDevice {
// Another thread asks for each next part of the sound: left and right by turns, at Mixer::kRate.
void Open(void (*mix)(std::span<float> stereo));
void Close();
}  // namespace AudioDevice
