#pragma once
#include <cstdint>

// What the system tells of them: one more, or the one with this number gone. The sound goes to another one then.
namespace AudioDevices {
void NoteAdded();
void NoteRemoved(uint32_t device);
}  // namespace AudioDevices
