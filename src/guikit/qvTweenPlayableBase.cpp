#include "guikit/qvTweenPlayableBase.h"

CLASS(qvTweenPlayableBase, Component);
