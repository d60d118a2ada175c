#include "guikit/qvLanguageManager.h"

CLASS(qvLanguageManager, Component);
