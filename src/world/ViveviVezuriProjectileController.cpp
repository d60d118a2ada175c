#include "world/ViveviVezuriProjectileController.h"
