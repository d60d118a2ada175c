/*
 * Turns YAML text into a tree of Value by walking the nodes that yaml-cpp has parsed. YamlReader
 * serves one call of ParseYaml and goes down recursively, with the depth passed along and one
 * count shared by the whole walk. Faults found by the parser and by the walk both leave as
 * DataError in the form file:line: message.
 */
#include "engine/content/Yaml.h"

#include <yaml-cpp/yaml.h>

#include "engine/core/Log.h"

namespace {
// Repeated parts (&name, *name) may hold themselves or grow without end.
constexpr int kMaxDepth = 200;
constexpr int kMaxCount = 1'000'000;

class YamlReader {
public:
    explicit YamlReader(std::string_view fileName) : m_fileName(fileName) {}

    Value Read(const YAML::Node& node, int depth = 0) {
        if (depth > kMaxDepth) Fail(node.Mark(), "it is nested too deeply");
        // An alias is walked again at each use, so a block of 1000 nodes used ten times counts as
        // 10000.
        if (++m_count > kMaxCount) Fail(node.Mark(), "it is too large");
        Value value;
        if (node.IsScalar()) {
            value = ReadScalar(node);
        } else if (node.IsSequence()) {
            value = Value::NewList(node.size());
            for (const YAML::Node& item : node) value.Add(Read(item, depth + 1));
        } else if (node.IsMap()) {
            value = Value::NewMap(node.size());
            for (const auto& entry : node) {
                const std::string& key = entry.first.Scalar();
                if (value.Find(key)) Fail(entry.first.Mark(), Format("'{0}' stands here twice", key));
                value.AddNew(key, Read(entry.second, depth + 1));
            }
        }
        // Set last, since the branches above replace the whole Value. yaml-cpp counts lines from
        // 0.
        value.line = node.Mark().line + 1;
        return value;
    }

private:
    static Value ReadScalar(const YAML::Node& node) {
        const std::string& text = node.Scalar();
        // Tested first, so that "true" in quotes stays a text.
        if (node.Tag() == "!") return text;  // quoted
        if (text == "true" || text == "false") return text == "true";
        return Value::FromWriting(text);
    }

    [[noreturn]] void Fail(const YAML::Mark& mark, std::string_view text) const {
        throw DataError{Format("{0}:{1}: {2}", m_fileName, mark.line + 1, text)};
    }

    std::string_view m_fileName;
    int m_count = 0;
};
}  // namespace

Value ParseYaml(std::string_view text, std::string_view fileName) {
    try {
        return YamlReader(fileName).Read(YAML::Load(std::string(text)));
    } catch (const YAML::Exception& error) {
        throw DataError{Format("{0}:{1}: {2}", fileName, error.mark.line + 1, error.msg)};
    }
}
