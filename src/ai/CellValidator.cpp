#include "ai/CellValidator.h"
