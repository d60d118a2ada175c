#include "guikit/qvFontRendererBase.h"

CLASS(qvFontRendererBase, Object);

void qvFontRendererBase::Reset() { NotBuiltYet(); }
