/*
 * Reads the index of ids once, at the first question, and answers from memory afterwards.
 */
#include "engine/content/ContentIds.h"

#include "engine/content/Files.h"
#include "engine/core/Log.h"

namespace {
using Ids = std::map<std::string, std::vector<ContentId>, std::less<>>;

Ids ReadIds() {
    Ids ids;
    std::string path = Files::ShippedFolder() + "/ids.json", text;
    try {
        // A failed read takes the same way as bad JSON: it is logged, and what was read until then
        // is kept.
        if (FileResult result = Files::Read(path, text); !result)
            throw DataError{Format("{0}: {1}", path, result.Reason())};
        Value index = ParseJson(text, path);
        for (auto [kind, list] : index.Entries())
            for (const Value& item : list.Items())
                if (item.Items().size() == 2) ids[kind].push_back({item.Items()[0], item.Items()[1].AsText()});
    } catch (const DataError& error) {
        Log::Error("{0}", error.text);
    }
    return ids;
}
}  // namespace

std::span<const ContentId> FindContentIds(std::string_view kind) {
    // Never changed after this, so the spans handed out stay valid.
    static const Ids s_ids = ReadIds();
    auto found = s_ids.find(kind);
    if (found == s_ids.end()) return {};
    return found->second;
}
