#pragma once
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class TextAsset;

// The variants of one text, in the order of the file.
class StringCollection {
public:
    int Count() const { return static_cast<int>(m_variants.size()); }
    void AddString(std::string value, float weight);

    // All variants, each with a line break after it.
    std::string GetCombinedString() const;
    // The index starts anew after the last variant.
    std::string GetExactString(int index) const;
    // One by chance.
    std::string GetWeightedString() const;
    // The one after lastIndex, which moves on. After the last comes the first again, or the last for ever.
    std::string GetWeightedStringSequential(int& lastIndex, bool& isLast, bool repeatLast) const;

private:
    struct Variant {
        std::string text;
        float weight;
    };
    std::vector<Variant> m_variants;
    float m_maxWeight = 0;  // of all together
};

// A file of texts: lines that begin with "#" are keys, those after them variants, "3|text" one with a weight, and "//"
// begins a remark.
class StringTable {
public:
    // duplicateError begins the error for a key that comes a second time, and duplicateEnd ends it.
    void Read(const TextAsset& file, std::string_view duplicateError, std::string_view duplicateEnd);
    const StringCollection* Find(const std::string& key) const { return m_entries.Find(key); }

private:
    Dictionary<std::string, StringCollection> m_entries;
};
