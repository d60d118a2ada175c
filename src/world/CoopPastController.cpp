#include "world/CoopPastController.h"

CLASS(CoopPastController, Component);
