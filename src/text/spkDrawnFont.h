#pragma once
#include "text/spkFontData.h"

class Font;

// A font for languages of many characters, which are drawn when a text needs them.
//     type: spkDrawnFont
//     font: Fonts/Hard
//     size: 12
class spkDrawnFont : public spkFontData {
public:
    Ref<Font> font;
    int size = 12;  // in pixels

    void WhenLoaded() override;
    void Request(std::u32string_view text) override;

private:
    void TakeCharacters(std::u32string_view text);
    void HandleTextureRebuilt();

    std::u32string m_known;
    bool m_isTakingAll = false;
};
