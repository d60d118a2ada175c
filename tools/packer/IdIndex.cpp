#include "IdIndex.h"

#include <algorithm>

#include "engine/content/ValueBytes.h"
#include "engine/core/Log.h"

namespace {
// The authored fields that tell one thing from all others; a negative number or an empty text is no id.
constexpr std::string_view kIdFields[] = {"PickupObjectId", "EnemyGuid"};

bool IsId(const Value& value) { return value.IsText() ? !value.AsText().empty() : value.AsInt(-1) >= 0; }
bool ComesBefore(const Value& a, const Value& b) {
    return a.IsText() || b.IsText() ? a.AsText() < b.AsText() : a.AsInt() < b.AsInt();
}
}  // namespace

void IdIndex::Add(const std::string& packName, const PackFile& pack) {
    for (const PackEntry& entry : pack.Entries()) {
        std::string place = packName + ":" + entry.name;
        if (entry.ending == "scene.yaml") Add("scene", entry.ShortName(), place);
        if (entry.ending == "asset.yaml") AddFieldsOf(FromBytes(entry.bytes), place);
        if (entry.ending != "template.yaml") continue;
        Value description = FromBytes(entry.bytes);
        for (const Value& component : description["components"].Items())
            for (const Value& fields : component.Items()) AddFieldsOf(fields, place);
    }
}

void IdIndex::AddFieldsOf(const Value& fields, const std::string& place) {
    for (std::string_view field : kIdFields)
        if (const Value* value = fields.Find(field); value && IsId(*value)) Add(field, *value, place);
}

void IdIndex::Add(std::string_view field, const Value& value, const std::string& place) {
    auto kind = std::ranges::find(m_kinds, field, &Kind::field);
    if (kind == m_kinds.end()) kind = m_kinds.insert(kind, Kind{std::string(field), {}});
    auto at = std::ranges::lower_bound(kind->ids, value, ComesBefore, &Id::value);
    if (at != kind->ids.end() && at->value == value)
        m_faults.push_back(Format("{0} and {1} both have the {2} {3}", at->place, place, field, value.AsText()));
    else
        kind->ids.insert(at, Id{value, place});
}

std::string IdIndex::ToText() const {
    Value index = Value::NewMap();
    for (const Kind& kind : m_kinds) {
        Value& list = index.AddNew(kind.field, Value::NewList());
        for (const Id& id : kind.ids) {
            Value pair = Value::NewList();
            pair.Add(id.value);
            pair.Add(id.place);
            list.Add(pair);
        }
    }
    return ToJson(index, 1);
}
