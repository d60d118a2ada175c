#include "items/IPaydayItem.h"
