#pragma once
#include "core/StringTableManagerTombrelSupportedLanguages.h"

class qvFontBase;

// Languages may have fonts of their own among the content.
namespace qvAlternateFonts {
// Whether the language asks for one.
bool HasOwn(StringTableManagerTombrelSupportedLanguages language);
// Null when there is none.
qvFontBase* Find(StringTableManagerTombrelSupportedLanguages language);
// What a text's scale becomes when the language's font takes the place of the usual one.
float ScaleFor(StringTableManagerTombrelSupportedLanguages language, const qvFontBase* usual, const qvFontBase* chosen,
               float scale);
}  // namespace qvAlternateFonts
