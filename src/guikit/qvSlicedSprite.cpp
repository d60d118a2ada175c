#include "guikit/qvSlicedSprite.h"

CLASS(qvSlicedSprite, qvSprite);

void qvSlicedSprite::OnRebuildRenderData() { NotBuiltYet(); }
