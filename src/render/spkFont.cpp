/*
 * Names the component's base class and its one field to the CLASS macro.
 */
#include "render/spkFont.h"

#include "render/spkFontData.h"

CLASS(spkFont, Component, data);
