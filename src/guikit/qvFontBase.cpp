/*
 * Registers the fonts' common base with the engine as an Asset.
 */
#include "guikit/qvFontBase.h"

CLASS(qvFontBase, Asset);
