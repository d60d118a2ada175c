#pragma once
#include "core/IntVector2.h"
#include "text/spkFontData.h"

// A font whose characters stand in the cells of a picture, row by row. Each is as wide as its pixels are.
//     type: spkPictureFont
//     picture: Fonts/Pixel
//     cell: [8, 10]
//     characters: "ABC"
class spkPictureFont : public spkFontData {
public:
    Ref<Texture> picture;
    IntVector2 cell{8, 8};
    std::string characters;  // the first one stands for all that are missing
    int spaceWidth = 3;      // in pixels
    int gap = 1;             // between characters and lines

    void WhenLoaded() override;

private:
    spkFontChar Cut(int column, int row) const;
};
