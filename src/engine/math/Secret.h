#pragma once
#include <string>

// Hexadecimal digits that nobody can guess, and that only come again where programs keep step.
std::string NewSecret(size_t digits);
