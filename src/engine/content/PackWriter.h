#pragma once
#include <deque>

#include "engine/content/PackFile.h"
#include "engine/core/Value.h"

// Makes the file of an asset pack.
class PackWriter {
public:
    // "Effects/Dust.template.yaml" gives the entry "Effects/Dust" with the ending "template.yaml". Throws DataError
    // when the name doesn't say what the file is.
    static PackEntry Describe(std::string_view fileName);

    // Adds a content file as people write it. Throws DataError, whose text names the file, when it can't be read.
    void Add(PackEntry entry, std::string bytes, std::string_view fileName);
    void Add(PackEntry entry, const Value& value);
    // Adds what another pack holds already.
    void Add(const PackEntry& entry) { m_entries.push_back(entry); }
    std::string Write();

private:
    std::vector<PackEntry> m_entries;
    std::deque<std::string> m_bytes;
};
