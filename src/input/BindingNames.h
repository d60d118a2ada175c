#pragma once
#include <string>

struct BindingSource;

// What players read of a key or a mouse button in a sentence, in their language.
std::string NameForPlayers(const BindingSource& binding);
// Where it stands by itself.
std::string NameInList(const BindingSource& binding);
