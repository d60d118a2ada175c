/*
 * Names the fields of a font asset, its characters and its kerning pairs to the RECORD and CLASS
 * macros, with no behaviour of its own.
 */
#include "render/spkFontData.h"

#include "engine/gfx/Material.h"
#include "render/spkSpriteCollectionData.h"

RECORD(spkFontChar, p0, p1, uv0, uv1, flipped, gradientUv, advance, channel);
RECORD(spkFontKerning, c0, c1, amount);
CLASS(spkFontData, Asset, lineHeight, charDictKeys, chars, kerning, largestWidth, texelSize, material, spriteCollection,
      isPacked, premultipliedAlpha, textureGradients, gradientTexture, gradientCount);
