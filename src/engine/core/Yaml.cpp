/*
 * Turns YAML into a tree of Value, walking yaml-cpp's nodes recursively and guessing the type of
 * each plain scalar from its spelling. Faults of the parser and repeated keys both come out as
 * DataError with file and line.
 */
#include <yaml-cpp/yaml.h>

#include "engine/core/Log.h"
#include "engine/core/Value.h"

namespace {
Value FromScalar(const YAML::Node& node) {
    const std::string& text = node.Scalar();
    // yaml-cpp gives quoted scalars this tag, so "5" in quotes stays a text.
    if (node.Tag() == "!") return text;  // quoted
    bool flag;
    if ((text == "true" || text == "false") && YAML::convert<bool>::decode(node, flag)) return flag;
    Value scalar(text);
    // Two different fallbacks agree only if the conversion worked: "12" gives 12 twice, while
    // "1-2" gives 0 and 1 and stays a text.
    if (text.find_first_not_of("+-0123456789") == std::string::npos && scalar.AsInt(0) == scalar.AsInt(1))
        return scalar.AsInt();
    if (text.find_first_not_of("+-0123456789.e") == std::string::npos && scalar.AsFloat(0) == scalar.AsFloat(1))
        return scalar.AsFloat();
    return scalar;
}

Value FromNode(const YAML::Node& node, std::string_view fileName) {
    // A null node matches none of the branches and stays None.
    Value value;
    if (node.IsScalar()) {
        value = FromScalar(node);
    } else if (node.IsSequence()) {
        value = Value::NewList();
        for (const YAML::Node& item : node) value.Add(FromNode(item, fileName));
    } else if (node.IsMap()) {
        value = Value::NewMap();
        for (const auto& entry : node) {
            const std::string& key = entry.first.Scalar();
            if (value.Find(key))
                throw DataError{Format("{0}:{1}: '{2}' stands here twice", fileName, entry.first.Mark().line + 1, key)};
            value.Set(key, FromNode(entry.second, fileName));
        }
    }
    // yaml-cpp counts lines from 0.
    value.line = node.Mark().line + 1;
    return value;
}
}  // namespace

Value ParseYaml(std::string_view text, std::string_view fileName) {
    try {
        return FromNode(YAML::Load(std::string(text)), fileName);
    } catch (const YAML::Exception& error) {
        throw DataError{Format("{0}:{1}: {2}", fileName, error.mark.line + 1, error.msg)};
    }
}
