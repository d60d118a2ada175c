/*
 * Lists the clip's fields for the engine's class declaration.
 */
#include "guikit/qvAnimationClip.h"

#include "guikit/qvAtlas.h"

CLASS(qvAnimationClip, Asset, atlas, sprites);
