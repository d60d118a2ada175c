#include "combat/ViveviVezuriGunController.h"

CLASS(ViveviVezuriGunController, Component);
