#pragma once

// The lesson in the hall that names the keys: whether somebody has read it on this computer, in whichever mode.
namespace KeysLesson {
bool WasRead();
void NoteRead();
}  // namespace KeysLesson
