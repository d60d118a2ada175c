/*
 * Finds the words for a key or mouse button, taking a translated text if the string table has one
 * and the binding's usual name if not.
 */
#include "input/BindingNames.h"

#include "engine/input/BindingSource.h"
#include "engine/platform/Keyboard.h"
#include "text/StringTableManager.h"

namespace {
// Kind "KEY" and button "X" look for "#KEY_X". The count is asked first, so a missing entry gives
// the usual name.
std::string NameOf(const std::string& kind, const std::string& button, const std::string& usual) {
    const std::string key = "#" + kind + "_" + button;
    return StringTableManager::GetNumStrings(key) > 0 ? StringTableManager::GetString(key) : usual;
}
}  // namespace

std::string NameForPlayers(const BindingSource& binding) {
    if (binding.type == BindingSourceType::MouseBindingSource)
        return NameOf("MOUSE", ToText(binding.mouseControl), binding.Name());
    if (binding.type != BindingSourceType::KeyBindingSource) return binding.Name();
    std::string text;
    for (KeyCode key : binding.keys) {
        // The keyboard's own label goes before the string table. Several keys are joined by
        // spaces.
        const std::string label = Keyboard::LabelOf(key);
        text += text.empty() ? "" : " ";
        text += label.empty() ? NameOf("KEY", ToText(key), BindingSource(key).Name()) : label;
    }
    return text;
}

std::string NameInList(const BindingSource& binding) {
    const std::string inSentence = NameForPlayers(binding);
    if (binding.type != BindingSourceType::MouseBindingSource) return inSentence;
    // Falls back to the name used in sentences if the list has no wording of its own.
    return NameOf("LISTED_MOUSE", ToText(binding.mouseControl), inSentence);
}
