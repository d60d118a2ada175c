#include "guikit/qvFontRendererBase.h"

#include "guikit/qvAtlas.h"
#include "guikit/qvRenderData.h"

CLASS(qvFontRendererBase, Object);
