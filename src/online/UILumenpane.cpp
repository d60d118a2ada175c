#include "online/UILumenpane.h"

CLASS(UILumenpane, Component);
