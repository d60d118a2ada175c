#include "guikit/qvGUIManager.h"

CLASS(qvGUIManager, Component);
