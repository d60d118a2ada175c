#pragma once
#include "engine/Core.h"

class spkFontData;

// Which point of a text lies at its place.
ENUM(TextAnchor, UpperLeft = 0, UpperCenter = 1, UpperRight = 2, MiddleLeft = 3, MiddleCenter = 4, MiddleRight = 5,
     LowerLeft = 6, LowerCenter = 7, LowerRight = 8);

struct spkTextMeshData {
    Ref<spkFontData> font;
    std::string text;
    Color color = Color::White();
    Color color2 = Color::White();  // of the lower edge
    bool useGradient = false;
    int textureGradient = 0;
    TextAnchor anchor = TextAnchor::LowerLeft;
    int renderLayer = 0;
    Vector3 scale{1, 1, 1};
    bool kerning = false;
    int maxChars = 16;
    bool inlineStyling = false;  // "^" begins a command
    bool formatting = false;     // wraps words
    int wordWrapWidth = 0;       // in the font's pixels; 0 never wraps
    float spacing = 0;
    float lineSpacing = 0;
};
