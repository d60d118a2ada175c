#pragma once
#include <string>
#include <string_view>

// Small settings that outlast the program, each a number or a text by its key. What was set is on the disk after Save
// or the program's end, all of it or, when that fails, none.
struct Preferences {
    // The fallback when nothing of the kind is stored.
    static int GetInt(std::string_view key, int fallback = 0);
    static float GetFloat(std::string_view key, float fallback = 0);
    static std::string GetText(std::string_view key, std::string_view fallback = "");

    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetText(std::string_view key, std::string_view value);

    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    static void DeleteAll();
    static void Save();
    // Reads the file anew at the next use; what wasn't saved is lost.
    static void Forget();
};
