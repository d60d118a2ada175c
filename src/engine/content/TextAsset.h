#pragma once
#include "engine/core/Asset.h"

// A .txt file of a pack.
class TextAsset : public Asset {
public:
    static Ref<TextAsset> FromBytes(std::string_view bytes, std::string_view fileName);
    const std::string& Text() const { return m_text; }

private:
    std::string m_text;
};
