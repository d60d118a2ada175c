#pragma once
#include "engine/content/PackFile.h"
#include "engine/core/Value.h"

// Where the things with an id of their own stand, over all packs; finds ids that were given twice.
class IdIndex {
public:
    void Add(const std::string& packName, const PackFile& pack);
    const std::vector<std::string>& Faults() const { return m_faults; }
    // A list of ids and places for each kind of id, sorted.
    std::string ToText() const;

private:
    struct Id {
        Value value;
        std::string place;  // as content names it: "enemies_base_001:Kin"
    };
    struct Kind {
        std::string field;
        std::vector<Id> ids;
    };
    void Add(std::string_view field, const Value& value, const std::string& place);
    void AddFieldsOf(const Value& fields, const std::string& place);

    std::vector<Kind> m_kinds;
    std::vector<std::string> m_faults;
};
