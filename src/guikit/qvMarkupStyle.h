#pragma once
#include "engine/Core.h"
#include "engine/fonts/Font.h"
#include "guikit/qvRectOffset.h"

class qvAtlas;
class qvDynamicFont;
class qvRichTextLabel;

ENUM(qvMarkupTextDecoration, None = 0, Underline = 1, Overline = 2, LineThrough = 3);
ENUM(qvMarkupTextAlign, Left = 0, Right = 1, Center = 2, Justify = 3);
ENUM(qvMarkupVerticalAlign, Baseline = 0, Top = 1, Middle = 2, Bottom = 3, None = 4);

// How a part of a formatted text looks. Tags change it for what stands in them.
struct qvMarkupStyle {
    qvRichTextLabel* Host = nullptr;
    qvAtlas* Atlas = nullptr;
    qvDynamicFont* Font = nullptr;
    int FontSize = 0;  // in pixels
    ::FontStyle FontStyle = ::FontStyle::Normal;
    qvMarkupTextDecoration TextDecoration = qvMarkupTextDecoration::None;
    qvMarkupTextAlign Align = qvMarkupTextAlign::Left;
    qvMarkupVerticalAlign VerticalAlign = qvMarkupVerticalAlign::Baseline;  // within the line
    ::Color Color = ::Color::White();
    ::Color BackgroundColor = ::Color::Clear();
    float Opacity = 1;  // of colours that tags name
    bool PreserveWhitespace = false;
    bool Preformatted = false;  // lines never wrap
    int lineHeight = 0;         // 0: that of the letters

    int LineHeight() const { return std::max(lineHeight, FontSize); }

    // "#" and hexadecimal digits, or a name; the default when nobody knows the name.
    static ::Color ParseColor(const std::string& color, ::Color defaultColor);
    // Pixels, or "%" of the usual size, which also stands for what can't be read.
    static int ParseSize(std::string_view text, int usual);
    static ::FontStyle ParseFontStyle(std::string_view text, ::FontStyle usual);
    static qvMarkupTextAlign ParseTextAlignment(std::string_view text);
    static qvMarkupVerticalAlign ParseVerticalAlignment(std::string_view text);
    static qvMarkupTextDecoration ParseTextDecoration(std::string_view text);
};

// Room around a paragraph.
struct qvMarkupBorders : qvRectOffset {
    // One number for all sides, or above and beside, or above, beside and below, or clockwise from above.
    static qvMarkupBorders Parse(std::string_view text);
};
