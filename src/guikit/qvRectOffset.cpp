#include "guikit/qvRectOffset.h"

CLASS(qvRectOffset, Object, left, right, top, bottom);
