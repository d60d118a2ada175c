#pragma once
#include <string>

struct BindingSource;

// What players read of a key or a mouse button, in their language.
std::string NameForPlayers(const BindingSource& binding);
