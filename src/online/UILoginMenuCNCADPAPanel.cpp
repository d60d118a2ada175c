#include "online/UILoginMenuCNCADPAPanel.h"

CLASS(UILoginMenuCNCADPAPanel, UIElementBase);
