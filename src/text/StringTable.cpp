/*
 * Reads a text file into keys with weighted variants and picks from the variants on request. In
 * Read, each key line decides which StringCollection takes the variants after it. The pickers
 * choose by index, by weight or in sequence; for the sequence the caller keeps the position.
 */
#include "text/StringTable.h"

#include <charconv>

#include "engine/content/TextAsset.h"
#include "engine/math/Random.h"

void StringCollection::AddString(std::string value, float weight) {
    m_variants.push_back({std::move(value), weight});
    m_maxWeight += weight;
}

std::string StringCollection::GetCombinedString() const {
    std::string text;
    for (const Variant& variant : m_variants) text += variant.text + "\n";
    return text;
}

std::string StringCollection::GetExactString(int index) const {
    return m_variants.empty() ? "" : m_variants[std::max(index, 0) % m_variants.size()].text;
}

std::string StringCollection::GetWeightedString() const {
    float chosen = Random::Value() * m_maxWeight;
    float sum = 0;
    for (const Variant& variant : m_variants) {
        // With weights 3 and 1 and a chosen value of 3.5, the sum 3 falls short and 4 doesn't, so
        // the second variant is taken.
        sum += variant.weight;
        if (sum >= chosen) return variant.text;
    }
    return GetExactString(0);
}

std::string StringCollection::GetWeightedStringSequential(int& lastIndex, bool& isLast, bool repeatLast) const {
    int next = lastIndex + 1;
    isLast = next == Count() - 1;
    // With three variants and lastIndex 2, next is 3: repeatLast keeps 2 and sets isLast,
    // otherwise it starts again at 0.
    if (next >= Count()) {
        isLast |= repeatLast;
        next = repeatLast ? lastIndex : 0;
    }
    // Must come before the clamp, whose upper bound would be -1. lastIndex stays as it was.
    if (Count() == 0) return "";
    lastIndex = std::clamp(next, 0, Count() - 1);
    return m_variants[lastIndex].text;
}

namespace {
// What begins with something that is no number has the weight 1.
float ReadWeight(std::string_view text) {
    // from_chars takes neither leading blanks nor a plus sign, and it leaves weight at 1 when it
    // finds no number.
    text.remove_prefix(std::min(text.find_first_not_of(" \t+"), text.size()));
    float weight = 1;
    std::from_chars(text.data(), text.data() + text.size(), weight);
    return weight;
}

void AddVariant(StringCollection& entry, std::string_view line) {
    size_t bar = line.find('|');
    if (bar == std::string_view::npos) return entry.AddString(std::string(line), 1);
    std::string_view text = line.substr(bar + 1);
    // "3|Yes|x" gives the text "Yes" with weight 3; what follows a second bar is dropped.
    entry.AddString(std::string(text.substr(0, text.find('|'))), ReadWeight(line.substr(0, bar)));
}

std::string_view NextLine(std::string_view& text) {
    size_t end = text.find_first_of("\r\n");
    std::string_view line = text.substr(0, end);
    // Makes the pair count as one break. As two, it would yield an empty line, which Read adds as
    // an empty variant.
    if (end != std::string_view::npos && text.substr(end, 2) == "\r\n") ++end;
    text.remove_prefix(end == std::string_view::npos ? text.size() : end + 1);
    return line;
}
}  // namespace

void StringTable::Read(const TextAsset& file, std::string_view duplicateError, std::string_view duplicateEnd) {
    StringCollection dropped;
    StringCollection* entry = &dropped;
    for (std::string_view text = file.Text(); !text.empty();) {
        std::string_view line = NextLine(text);
        if (line.starts_with("//")) continue;
        if (!line.starts_with("#")) {
            AddVariant(*entry, line);
        } else if (std::string key(line); m_entries.Find(key)) {
            Log::Error("{0}{1}{2}", duplicateError, key, duplicateEnd);
            // The first entry of a key stays. Variants under its repetition are discarded, like
            // those before the first key.
            entry = &dropped;
        } else {
            entry = &m_entries[key];
        }
    }
}
