/*
 * Holds the settings in one map, which is read from a JSON file at the first use and written back
 * whole by Save. Getters and setters go through All, which does the reading, so no call has to
 * come first. Setting and deleting change only the map; Forget drops it, and the next use reads
 * again.
 */
#include "engine/content/Preferences.h"

#include <map>

#include "engine/content/TwinFile.h"
#include "engine/core/Log.h"
#include "engine/core/Value.h"

namespace {
const std::string kFile = "preferences.json";

using Stored = std::map<std::string, Value, std::less<>>;
// Without a value, nothing has been read yet. An empty map is something else: after DeleteAll it
// stays loaded, so the file isn't read again and the old settings don't come back.
std::optional<Stored> s_stored;

// Throws DataError when the file is damaged.
Stored Read(const std::string& file) {
    std::string text;
    if (FileResult result = Files::Read(file, text); !result)
        throw DataError{Format("{0}: {1}", file, result.Reason())};
    Stored stored;
    Value values = ParseJson(text, Files::PersistentFolder() + "/" + file);
    for (auto [key, value] : values.Entries()) stored[key] = value;
    return stored;
}

Stored ReadWholeOne() {
    // A missing file counts as no damage, and the loop goes on to the copy in silence. When
    // neither can be read, the settings start empty.
    for (const std::string& file : {kFile, TwinFile::CopyOf(kFile)}) try {
            if (Files::Exists(file)) return Read(file);
        } catch (const DataError& error) {
            Log::Warning("The damaged preferences are kept beside the others. {0}", error.text);
            Files::Copy(file, kFile + ".damaged");
        }
    return {};
}

Stored& All() {
    if (!s_stored) s_stored = ReadWholeOne();
    return *s_stored;
}

const Value* Find(std::string_view key, Value::Kind kind) {
    auto found = All().find(key);
    // A value of another kind counts as absent: GetInt gives its fallback for a key that holds a
    // text, though Has says true.
    return found != All().end() && found->second.GetKind() == kind ? &found->second : nullptr;
}

void Set(std::string_view key, Value value) { All().insert_or_assign(std::string(key), std::move(value)); }
}  // namespace

int Preferences::GetInt(std::string_view key, int fallback) {
    const Value* value = Find(key, Value::Kind::Int);
    return value ? static_cast<int>(value->AsInt()) : fallback;
}

float Preferences::GetFloat(std::string_view key, float fallback) {
    const Value* value = Find(key, Value::Kind::Float);
    return value ? static_cast<float>(value->AsFloat()) : fallback;
}

std::string Preferences::GetText(std::string_view key, std::string_view fallback) {
    const Value* value = Find(key, Value::Kind::Text);
    return value ? value->AsText() : std::string(fallback);
}

void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, static_cast<double>(value)); }
void Preferences::SetText(std::string_view key, std::string_view value) { Set(key, value); }

bool Preferences::Has(std::string_view key) { return All().contains(key); }
void Preferences::Delete(std::string_view key) {
    if (auto found = All().find(key); found != All().end()) All().erase(found);
}
void Preferences::DeleteAll() { All().clear(); }

void Preferences::Save() {
    Value file = Value::NewMap();
    for (const auto& [key, value] : All()) file.AddNew(key, value);
    // Keep holds on to a text that it can't write and tries again later, so a warning is enough
    // here.
    if (FileResult result = TwinFile::Keep(kFile, ToJson(file, 2)); !result)
        Log::Warning("The preferences can't be written: {0}", result.Reason());
}

void Preferences::Forget() { s_stored.reset(); }
