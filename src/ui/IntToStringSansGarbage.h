#pragma once
#include <string>

// The texts of whole numbers.
struct IntToStringSansGarbage {
    static std::string GetStringForInt(int input) { return std::to_string(input); }
};
