#include "guikit/qvTiledSprite.h"

CLASS(qvTiledSprite, qvSprite, tileScale, tileScroll, EnableBlackLineFix);

void qvTiledSprite::OnRebuildRenderData() { NotBuiltYet(); }
