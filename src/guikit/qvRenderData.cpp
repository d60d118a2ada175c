#include "guikit/qvRenderData.h"

CLASS(qvRenderData, Object);
