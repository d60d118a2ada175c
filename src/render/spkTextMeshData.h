#pragma once
#include "engine/Core.h"
#include "render/TextAnchor.h"

class spkFontData;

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
