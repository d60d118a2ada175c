#pragma once
#include <optional>

class GameOptions;
enum class OrvikOptionsMenuItemOrvikOptionsOptionType : int;

// How the rows of the options menu show what the options hold, and the other way round. Nothing comes of an option that
// isn't edited by such a row.
namespace OptionTables {
using OptionType = OrvikOptionsMenuItemOrvikOptionsOptionType;

// A bar, from 0 to 1.
std::optional<float> ReadBar(OptionType option, const GameOptions& options);
void WriteBar(OptionType option, GameOptions& options, float value);

// A box.
std::optional<bool> ReadBox(OptionType option, const GameOptions& options);
void WriteBox(OptionType option, GameOptions& options, bool isChecked);

// One of several values, by its place in the row.
std::optional<int> ReadChoice(OptionType option, GameOptions& options);
void WriteChoice(OptionType option, GameOptions& options, int index);
}  // namespace OptionTables
