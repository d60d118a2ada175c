#pragma once

class qvDynamicFont;
class qvFontBase;

// Which fonts need characters in this frame, so that they are all there before any text is drawn.
struct qvFontManager {
    static void Invalidate(qvFontBase* font);
    static bool IsDirty(qvFontBase* font);
    // The font has been asked for characters that it must draw in this frame.
    static void FlagPendingRequests(qvDynamicFont* font);
    // Asks all texts with such fonts for their characters.
    static void RebuildDynamicFonts();
};
