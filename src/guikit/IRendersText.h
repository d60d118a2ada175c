#pragma once

// A control that draws text: asks its font for the characters.
struct IRendersText {
    virtual ~IRendersText() = default;
    virtual void UpdateFontInfo() = 0;
};
