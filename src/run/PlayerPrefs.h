/*
 * Passes each call straight to Preferences under the same key and keeps no state of its own. Lists
 * of texts are built on top of GetString and SetString, so a list takes up a single key.
 */
#pragma once
#include "engine/Core.h"
#include "engine/content/Preferences.h"

// The game's own stored settings.
struct PlayerPrefs {
    static int GetInt(const std::string& key, int defaultValue = 0) { return Preferences::GetInt(key, defaultValue); }
    static float GetFloat(const std::string& key, float defaultValue = 0) {
        return Preferences::GetFloat(key, defaultValue);
    }
    // With the default left empty, a missing key looks like a stored empty text; HasKey tells them
    // apart.
    static std::string GetString(const std::string& key, const std::string& defaultValue = "") {
        return Preferences::GetText(key, defaultValue);
    }
    static void SetInt(const std::string& key, int value) { Preferences::SetInt(key, value); }
    static void SetFloat(const std::string& key, float value) { Preferences::SetFloat(key, value); }
    static void SetString(const std::string& key, const std::string& value) { Preferences::SetText(key, value); }
    static bool HasKey(const std::string& key) { return Preferences::Has(key); }
    static void DeleteKey(const std::string& key) { Preferences::Delete(key); }
    static void DeleteAll() { Preferences::DeleteAll(); }
    static void Save() { Preferences::Save(); }

    // Texts joined by a character that stands in none of them.
    static std::vector<std::string> GetStringArray(const std::string& key, char delineator);
    // Read the list back with the same delineator. An empty list is stored as an empty string, and
    // the key isn't deleted.
    static void SetStringArray(const std::string& key, const std::vector<std::string>& value, char delineator);
};
