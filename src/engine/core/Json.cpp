/*
 * Reads JSON text into a Value tree and writes such a tree as JSON. For reading, nlohmann's parser
 * calls a TreeBuilder for each part of the text, and a call that returns false stops it; ParseJson
 * then throws the fault as a DataError. For writing, Writer goes down the tree by calling itself
 * and adds to a single string, which ToJson hands over.
 */
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/core/Log.h"
#include "engine/core/Value.h"

namespace {
using Json = nlohmann::json;

// Receives the parts of a text in their order and puts them into a tree.
class TreeBuilder : public nlohmann::json_sax<Json> {
public:
    Value root;
    std::string fault;

    bool null() override { return Put({}); }
    bool boolean(bool value) override { return Put(value); }
    bool number_integer(int64_t value) override { return Put(value); }
    // The parser sends whole numbers without a minus sign here. One above INT64_MAX, such as
    // 9223372036854775808, is kept as a double and may lose its last digits.
    bool number_unsigned(uint64_t value) override {
        return value > INT64_MAX ? Put(static_cast<double>(value)) : Put(static_cast<int64_t>(value));
    }
    bool number_float(double value, const std::string&) override { return Put(value); }
    bool string(std::string& value) override { return Put(std::move(value)); }
    bool binary(Json::binary_t&) override { return false; }

    bool start_object(size_t) override { return Open(Value::NewMap()); }
    bool start_array(size_t) override { return Open(Value::NewList()); }
    // Kept until the value arrives; Add uses it up before a nested object can bring keys of its
    // own.
    bool key(std::string& name) override {
        m_key = std::move(name);
        return true;
    }
    bool end_object() override { return Close(); }
    bool end_array() override { return Close(); }

    bool parse_error(size_t, const std::string&, const Json::exception& error) override {
        fault = error.what();
        return false;
    }

private:
    bool Put(Value value) {
        Add(std::move(value));
        return true;
    }
    // Returns the value in its final place in the tree, since Open needs its address there and not
    // that of the argument.
    Value& Add(Value value) {
        if (m_open.empty()) return root = std::move(value);
        Value& parent = *m_open.back();
        return parent.IsMap() ? parent.AddNew(m_key, std::move(value)) : parent.Add(std::move(value));
    }
    bool Open(Value container) {
        // Deeper texts are hostile: reading them would end in a full stack.
        constexpr size_t kMaxDepth = 200;
        if (m_open.size() == kMaxDepth) {
            fault = "it is nested too deeply";
            return false;
        }
        // Only the innermost container grows, and its parents stand still until it is closed, so
        // these pointers stay good.
        m_open.push_back(&Add(std::move(container)));
        return true;
    }
    bool Close() {
        m_open.pop_back();
        return true;
    }

    std::vector<Value*> m_open;  // the innermost last
    std::string m_key;
};

class Writer {
public:
    explicit Writer(int indent) : m_indent(indent) {}
    std::string text;

    void Write(const Value& value) {
        switch (value.GetKind()) {
            case Value::Kind::None: text += "null"; break;
            case Value::Kind::Bool: text += value.AsBool() ? "true" : "false"; break;
            case Value::Kind::Int: text += std::to_string(value.AsInt()); break;
            case Value::Kind::Float: WriteFloat(value.AsFloat()); break;
            case Value::Kind::Text: WriteText(value.AsText()); break;
            case Value::Kind::List:
                WriteItems('[', value.Items(), [this](const Value& item) { Write(item); });
                text += ']';
                break;
            case Value::Kind::Map:
                WriteItems('{', value.Entries(), [this](Value::Entry entry) {
                    WriteText(entry.key);
                    text += m_indent < 0 ? ":" : ": ";
                    Write(entry.value);
                });
                text += '}';
                break;
        }
    }

private:
    // The added .0 marks the number as a float for the next reading: 5 is written as 5.0, while
    // 0.5 and 1e+20 are clear already.
    void WriteFloat(double number) {
        if (!std::isfinite(number)) number = 0;  // JSON knows no others
        std::string written = Format("{0}", number);
        text += written;
        if (written.find_first_of(".e") == std::string::npos) text += ".0";
    }

    // Plain ASCII is copied straight. Everything else, UTF-8 bytes included, goes through
    // nlohmann, which escapes what it must and puts U+FFFD for broken UTF-8 instead of throwing.
    void WriteText(const std::string& value) {
        auto isPlain = [](char letter) { return letter >= ' ' && letter < 0x7f && letter != '"' && letter != '\\'; };
        if (std::ranges::all_of(value, isPlain))
            text.append(1, '"').append(value).append(1, '"');
        else
            text += Json(value).dump(-1, ' ', false, Json::error_handler_t::replace);
    }

    // Leaves the closing bracket to the caller. An empty container gets no line breaks, so it
    // comes out as [] or {}.
    template <class Items>
    void WriteItems(char open, const Items& items, auto write) {
        text += open;
        if (items.size() == 0) return;
        ++m_depth;
        bool isFirst = true;
        for (const auto& item : items) {
            if (!std::exchange(isFirst, false)) text += ',';
            StartLine();
            write(item);
        }
        --m_depth;
        StartLine();
    }

    void StartLine() {
        if (m_indent >= 0) text.append(1, '\n').append(static_cast<size_t>(m_indent) * m_depth, ' ');
    }

    int m_indent;
    int m_depth = 0;
};
}  // namespace

Value ParseJson(std::string_view text, std::string_view fileName) {
    TreeBuilder builder;
    if (!Json::sax_parse(text, &builder)) throw DataError{Format("{0}: {1}", fileName, builder.fault)};
    return std::move(builder.root);
}

std::string ToJson(const Value& value, int indent) {
    Writer writer(indent);
    writer.Write(value);
    return std::move(writer.text);
}
