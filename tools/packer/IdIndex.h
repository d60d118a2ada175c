#pragma once
#include <map>

#include "engine/content/PackFile.h"
#include "engine/core/Value.h"

// Where the things with an id of their own stand, over all packs; finds ids that were given twice, and templates whose
// base may be one of several.
class IdIndex {
public:
    void Add(const std::string& packName, const PackFile& pack);
    void AddName(const std::string& packName) { AddId("pack", packName, packName); }
    // After all packs: a list of ids and places for each kind of id, sorted, with the packs themselves.
    std::string Write();
    const std::vector<std::string>& Faults() const { return m_faults; }

    // What a thing that can be met looks like.
    struct Sprite {
        std::string guid, packName, collection, name;
    };
    std::vector<Sprite> EncounterSprites() const;

private:
    // Places are written as content names them: "enemies_base_001:Kin".
    struct Id {
        Value value;
        std::string place;
    };

    void AddId(const std::string& kind, const Value& value, const std::string& place);
    // Also one that the thing has from the template that it copies.
    Value FindId(const std::string& place, std::string_view field, int depth = 0) const;
    // Also in the children of what stands there.
    void CheckBases(const Value& description, const std::string& place);
    // Several when only a folder could tell which one is meant.
    std::vector<std::string> FindTemplates(const std::string& name, const std::string& place) const;

    std::map<std::string, Value> m_things;
    std::map<std::string, Value> m_scenes;
    std::map<std::string, std::vector<std::string>> m_shortNames;
    std::map<std::string, std::vector<Id>> m_ids;
    std::vector<std::string> m_faults;
};
