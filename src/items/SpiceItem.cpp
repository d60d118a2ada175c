#include "items/SpiceItem.h"

CLASS(SpiceItem, PlayerItem, FirstTimeStatModifiers, SecondTimeStatModifiers, ThirdTimeStatModifiers,
      FourthAndBeyondStatModifiers);

float SpiceItem::GetSpiceWeight(int spiceCount) { return NotBuiltYet(); }
