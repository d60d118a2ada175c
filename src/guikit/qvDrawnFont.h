#pragma once
#include "guikit/qvFont.h"

class Font;

// A font for languages of many characters, whose sheet is drawn as texts need them.
//     type: qvDrawnFont
//     font: Fonts/Hard
//     size: 13
//     lineHeight: 16
class qvDrawnFont : public qvFont {
public:
    Ref<Font> font;
    int baseline = 0;  // from the upper edge of a line, in pixels; 0: so that the line's middle is that of the letters

    void WhenLoaded() override;
    void RequestCharacters(const std::string& text, float scale) override;

private:
    void TakeCharacters();
    void HandleTextureRebuilt();

    std::string m_known;
};
