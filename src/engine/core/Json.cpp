#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/core/Log.h"
#include "engine/core/Value.h"

namespace {
using Json = nlohmann::ordered_json;

// Deeper texts are hostile: reading them would end in a full stack.
constexpr int kMaxDepth = 200;

Value FromJson(const Json& json) {
    switch (json.type()) {
        case Json::value_t::boolean: return json.get<bool>();
        case Json::value_t::number_integer: return json.get<int64_t>();
        case Json::value_t::number_unsigned:
            if (json.get<uint64_t>() > INT64_MAX) return json.get<double>();
            return json.get<int64_t>();
        case Json::value_t::number_float: return json.get<double>();
        case Json::value_t::string: return json.get<std::string>();
        case Json::value_t::array: {
            Value list = Value::NewList();
            for (const Json& item : json) list.Add(FromJson(item));
            return list;
        }
        case Json::value_t::object: {
            Value map = Value::NewMap();
            for (const auto& [key, item] : json.items()) map.Set(key, FromJson(item));
            return map;
        }
        default: return {};
    }
}

Json ToTree(const Value& value) {
    switch (value.GetKind()) {
        case Value::Kind::None: return nullptr;
        case Value::Kind::Bool: return value.AsBool();
        case Value::Kind::Int: return value.AsInt();
        case Value::Kind::Float: return std::isfinite(value.AsFloat()) ? value.AsFloat() : 0.0;  // JSON knows no others
        case Value::Kind::Text: return value.AsText();
        case Value::Kind::List: {
            Json list = Json::array();
            for (const Value& item : value.Items()) list.push_back(ToTree(item));
            return list;
        }
        case Value::Kind::Map: break;
    }
    Json map = Json::object();
    for (Value::Entry entry : value.Entries()) map[entry.key] = ToTree(entry.value);
    return map;
}
}  // namespace

Value ParseJson(std::string_view text, std::string_view fileName) {
    try {
        auto refuseDeep = [](int depth, Json::parse_event_t, Json&) {
            if (depth > kMaxDepth) throw DataError{"it is nested too deeply"};
            return true;
        };
        return FromJson(Json::parse(text, refuseDeep));
    } catch (const Json::exception& error) {
        throw DataError{Format("{0}: {1}", fileName, error.what())};
    } catch (const DataError& error) {
        throw DataError{Format("{0}: {1}", fileName, error.text)};
    }
}

std::string ToJson(const Value& value, int indent) {
    return ToTree(value).dump(indent, ' ', false, Json::error_handler_t::replace);
}
