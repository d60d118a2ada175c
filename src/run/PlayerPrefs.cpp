/*
 * Stores a list of texts as one joined string and splits it again at the same character.
 */
#include "run/PlayerPrefs.h"

std::vector<std::string> PlayerPrefs::GetStringArray(const std::string& key, char delineator) {
    std::vector<std::string> texts;
    std::string joined = GetString(key);
    // Without this, an empty string would give one empty text instead of none.
    if (joined.empty()) return texts;
    size_t begin = 0;
    for (size_t end; (end = joined.find(delineator, begin)) != std::string::npos; begin = end + 1)
        texts.push_back(joined.substr(begin, end - begin));
    texts.push_back(joined.substr(begin));
    return texts;
}

void PlayerPrefs::SetStringArray(const std::string& key, const std::vector<std::string>& value, char delineator) {
    std::string joined;
    for (const std::string& text : value) {
        // Compares addresses, not contents, so a later text equal to the first still gets its
        // separator.
        if (&text != &value.front()) joined += delineator;
        joined += text;
    }
    SetString(key, joined);
}
