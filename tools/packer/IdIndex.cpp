/*
 * Templates, scenes and data assets of the packs are gathered by Add, and Write turns them into a
 * JSON index from ids to places. A place is the pack's name, a colon and the entry's name.
 * Templates may inherit from others, even in the common pack, so all packs must be added before
 * Write or EncounterSprites looks anything up. Doubled ids and ambiguous bases do not stop the
 * work but are collected in m_faults.
 */
#include "IdIndex.h"

#include <algorithm>

#include "engine/content/ValueBytes.h"
#include "engine/core/Log.h"

namespace {
// The authored fields that tell one thing from all others; a negative number or an empty text is no id.
constexpr const char* kIdFields[] = {"PickupObjectId", "EnemyGuid", "m_encounterGuid"};

// A value that is neither text nor number falls back to -1 and so is no id, while 0 is one.
bool IsId(const Value& value) { return value.IsText() ? !value.AsText().empty() : value.AsInt(-1) >= 0; }
// Numbers compare as numbers, so 9 comes before 10, which as texts would be the other way round.
bool ComesBefore(const Value& a, const Value& b) {
    return a.IsText() || b.IsText() ? a.AsText() < b.AsText() : a.AsInt() < b.AsInt();
}
}  // namespace

// Ids of scenes and data assets stand in the entry itself and are indexed at once. Those of
// templates may come from a base in a pack not yet added, so they wait for Write.
void IdIndex::Add(const std::string& packName, const PackFile& pack) {
    AddName(packName);
    for (const PackEntry& entry : pack.Entries()) {
        std::string place = packName + ":" + entry.name;
        if (entry.ending == kScene) {
            AddId("scene", entry.ShortName(), place);
            m_scenes[place] = FromBytes(entry.bytes);
        }
        if (IsDataAsset(entry.ending))
            if (Value guid = FromBytes(entry.bytes)["GUID"]; IsId(guid)) AddId("GUID", guid, place);
        if (entry.ending != kTemplate) continue;
        m_things[place] = FromBytes(entry.bytes);
        // Several templates of a pack may share a short name, so each is kept in a list and the
        // ambiguity can be reported.
        m_shortNames[Format("{0}:{1}", packName, entry.ShortName())].push_back(place);
    }
}

// This is to run once: a second call would find the template ids already listed and report each as
// doubled.
std::string IdIndex::Write() {
    for (const auto& [place, thing] : m_things) CheckBases(thing, place);
    for (const auto& [place, scene] : m_scenes)
        for (const Value& thing : scene.Items()) CheckBases(thing, place);
    for (const auto& [place, thing] : m_things)
        for (const char* field : kIdFields)
            if (Value id = FindId(place, field); IsId(id)) AddId(field, id, place);

    Value index = Value::NewMap();
    for (const auto& [kind, ids] : m_ids) {
        // Each kind holds a list of pairs, such as "PickupObjectId": [[7, "a:Guns/Pistol"]],
        // sorted by id.
        Value& list = index.AddNew(kind, Value::NewList());
        for (const Id& id : ids) {
            Value& pair = list.Add(Value::NewList());
            pair.Add(id.value);
            pair.Add(id.place);
        }
    }
    return ToJson(index, 1);
}

// The three fields are looked up one by one, so a template can name its own spriteName and inherit
// the collection. Those without a guid or collection are left out.
std::vector<IdIndex::Sprite> IdIndex::EncounterSprites() const {
    std::vector<Sprite> sprites;
    for (const auto& [place, thing] : m_things) {
        std::string guid = FindId(place, "m_encounterGuid").AsText();
        std::string collection = FindId(place, "collection").AsText();
        if (!guid.empty() && !collection.empty())
            sprites.push_back(
                {guid, place.substr(0, place.find(':')), collection, FindId(place, "spriteName").AsText()});
    }
    return sprites;
}

void IdIndex::AddId(const std::string& kind, const Value& value, const std::string& place) {
    std::vector<Id>& ids = m_ids[kind];
    // The list is kept sorted by inserting at this position, which the binary search relies on.
    // When an id is doubled, the first place keeps it and the second appears only in the faults.
    auto at = std::ranges::lower_bound(ids, value, ComesBefore, &Id::value);
    if (at != ids.end() && at->value == value)
        m_faults.push_back(Format("{0} and {1} both have the {2} {3}", at->place, place, kind, value.AsText()));
    else
        ids.insert(at, Id{value, place});
}

// The template's own components come before its base, and the first field found ends the search,
// even if its value is no id. So a template with PickupObjectId -1 hides the number of its base
// and goes unlisted.
Value IdIndex::FindId(const std::string& place, std::string_view field, int depth) const {
    auto thing = m_things.find(place);
    // The limit on depth ends the search when templates name each other as bases in a circle.
    if (thing == m_things.end() || depth > 30) return {};
    for (const Value& component : thing->second["components"].Items()) {
        if (component.IsMap() && component.Find("CorpseSpawnController")) continue;  // it names another enemy
        for (const Value& fields : component.Items())
            if (const Value* id = fields.Find(field)) return *id;
    }
    std::string base = thing->second["from"].AsText();
    std::vector<std::string> found = base.empty() ? std::vector<std::string>() : FindTemplates(base, place);
    return found.empty() ? Value() : FindId(found.front(), field, depth + 1);
}

// Children can have bases too, so the check goes down through them. Only a base with several
// candidates is a fault here; one that is not found passes silently.
void IdIndex::CheckBases(const Value& description, const std::string& place) {
    std::string base = description["from"].AsText();
    std::vector<std::string> found = base.empty() ? std::vector<std::string>() : FindTemplates(base, place);
    if (found.size() > 1) m_faults.push_back(Format("{0}: '{1}' may be {2} or {3}", place, base, found[0], found[1]));
    for (const Value& child : description["children"].Items()) CheckBases(child, place);
}

// For "Pistol" named in "a:Shop", pack a is searched before the common pack, but "b:Pistol" is
// sought in b alone. Within a pack a full name beats short ones, and the first pack with a match
// ends the search. More than one result means that the short name is ambiguous.
std::vector<std::string> IdIndex::FindTemplates(const std::string& name, const std::string& place) const {
    size_t colon = name.find(':');
    std::vector<std::string> packs = {place.substr(0, place.find(':')), std::string(kCommonPack)};
    if (colon != std::string::npos) packs = {name.substr(0, colon)};
    for (const std::string& pack : packs) {
        std::string wanted = Format("{0}:{1}", pack, colon == std::string::npos ? name : name.substr(colon + 1));
        if (m_things.contains(wanted)) return {wanted};
        if (auto found = m_shortNames.find(wanted); found != m_shortNames.end()) return found->second;
    }
    return {};
}
