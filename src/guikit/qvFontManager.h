#pragma once

class qvFontBase;

// Which fonts need characters in this frame. Only dynamic ones do.
struct qvFontManager {
    static void Invalidate(qvFontBase* font);
    static bool IsDirty(qvFontBase* font);
    static void FlagPendingRequests(qvFontBase* font);
    // Asks all texts, then draws what they need; whether there was anything to draw.
    static bool RebuildDynamicFonts();
};
