#pragma once
#include "engine/Core.h"

// What stands in a save file: a line with the number of its format, then the record as JSON. Older files have it
// scrambled with a key, which is content: the text "SaveKey".
struct SaveText {
    uint32_t version = 0;
    std::string body;

    // Throws DataError, whose text is the number that can't be read.
    static SaveText Read(std::string_view text);
    std::string Write() const { return Format("version: {0}\n{1}", version, body); }

    static bool IsDataEncrypted(std::string_view text);
    // Doing it twice gives the text back.
    static std::string Decrypt(std::string_view text);
};
