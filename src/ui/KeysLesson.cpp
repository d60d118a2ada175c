#include "ui/KeysLesson.h"

#include "engine/content/Preferences.h"

static constexpr const char* kWasRead = "Wir_Tut_Keys";

bool KeysLesson::WasRead() { return Preferences::GetInt(kWasRead) != 0; }

void KeysLesson::NoteRead() {
    Preferences::SetInt(kWasRead, 1);
    Preferences::Save();
}
