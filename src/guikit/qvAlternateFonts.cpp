/*
 * Chooses fonts for languages that the usual one doesn't serve and adapts the text's scale to
 * them. Find loads by language, and ScaleFor then balances the sizes of the two fonts, by rules
 * that differ between languages.
 */
#include "guikit/qvAlternateFonts.h"

#include "engine/content/Resources.h"
#include "guikit/qvFontBase.h"
#include "guikit/qvGame.h"

using enum StringTableManagerTombrelSupportedLanguages;

bool qvAlternateFonts::HasOwn(StringTableManagerTombrelSupportedLanguages language) {
    return language == JAPANESE || language == KOREAN || language == RUSSIAN || language == CHINESE;
}

qvFontBase* qvAlternateFonts::Find(StringTableManagerTombrelSupportedLanguages language) {
    auto load = [](std::string_view name) { return Resources::Load<qvFontBase>(name); };
    switch (language) {
        case JAPANESE: return load("Alternate Fonts/MirelleFont12_QV");
        case KOREAN: return load("Alternate Fonts/NanumGothic16_QV");
        case RUSSIAN: return load("Alternate Fonts/PixelaCYR_15_QV");
        case CHINESE: return load("Alternate Fonts/SimSun12_QV");
        default: return nullptr;
    }
}

float qvAlternateFonts::ScaleFor(StringTableManagerTombrelSupportedLanguages language, const qvFontBase* usual,
                                 const qvFontBase* chosen, float scale) {
    // Both fonts must be there, and the chosen one's size must not be 0. Above 1, the chosen font
    // is the smaller one.
    auto usualSize = static_cast<float>(usual->FontSize()), ratio = usualSize / static_cast<float>(chosen->FontSize());
    switch (language) {
        // Measured against a fixed size, not the chosen font's: a usual size of 21 at scale 2
        // gives 1.5 * 2 = 3.
        case JAPANESE: return std::ceil(std::max(1.0f, usualSize / 14) * scale);
        case CHINESE: return std::ceil(std::max(1.0f, usualSize / 16) * scale);
        case KOREAN:
            // A larger font shrinks by one step of the pixel size, whatever the real ratio: to 3/4
            // at 4, to 2/3 at 3 or less.
            if (ratio < 1) {
                float pixels = std::max(3.0f, qvGame::PixelSize());
                ratio = (pixels - 1) / pixels;
            }
            break;
        case RUSSIAN:
        // Never made smaller. Polish has no font in Find, but is scaled here when a caller brings
        // one.
        case POLISH: ratio = std::max(1.0f, ratio); break;
        default: return scale;
    }
    // Only enlarged texts are rounded up to whole scales: 1.25 * 2 becomes 3, while 0.75 * 2 stays
    // 1.5.
    return ratio > 1 ? std::ceil(ratio * scale) : ratio * scale;
}
