/*
 * Remembers in the preferences whether the lesson was read at all, and separately whether its page
 * for pads or for the keyboard was. HasPad picks which of the two page marks is read or written.
 * The general mark and the page marks are independent: setting one doesn't set another.
 */
#include "run/KeysLesson.h"

#include "engine/content/Preferences.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

static constexpr const char *kWasRead = "Wir_Tut_Keys", *kWasPadRead = "Wir_Tut_Keys_Pad",
                            *kWasKeyboardRead = "Wir_Tut_Keys_Board";

static void Note(const char* what) {
    // Saved at once, so the mark doesn't depend on a later save.
    Preferences::SetInt(what, 1);
    Preferences::Save();
}

bool KeysLesson::WasRead() { return Preferences::GetInt(kWasRead) != 0; }
void KeysLesson::NoteRead() { Note(kWasRead); }

// Of two, who has the keyboard would count the other one's pad as the one that was used last.
bool KeysLesson::HasPad(const PlayerController& player) {
    if (!GameManager::IsLocalCoop()) return AimDevice::IsPad(*OrvikInput::GetInstanceForPlayer(player.PlayerIDX));
    const std::vector<Ref<InputDevice>>& devices = InputManager::Devices();
    const int* index = GameManager::Options()->PlayerIDtoDeviceIndexMap.Find(player.PlayerIDX);
    // A player without an entry, or with an index outside the list of devices, counts as one
    // without a pad.
    return index && *index >= 0 && *index < std::ssize(devices) && OrvikInput::IsPad(*devices[*index]);
}
bool KeysLesson::WasReadWith(const PlayerController& player) {
    return Preferences::GetInt(HasPad(player) ? kWasPadRead : kWasKeyboardRead) != 0;
}
void KeysLesson::NoteReadWith(const PlayerController& player) { Note(HasPad(player) ? kWasPadRead : kWasKeyboardRead); }
