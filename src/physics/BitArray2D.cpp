#include "physics/BitArray2D.h"

void BitArray2D::Reinitialize(int width, int height, bool fixedSize) { NotBuiltYet(); }
void BitArray2D::ReinitializeWithDefault(int width, int height, bool defaultValue, float defaultFloatValue,
                                         bool fixedSize) {
    NotBuiltYet();
}
void BitArray2D::SetSafe(int x, int y, bool value, const SetBackingFloatFunc& floatFunc) { NotBuiltYet(); }
void BitArray2D::SetColumn(int x, int y0, int y1, bool value, const SetBackingFloatFunc& floatFunc) { NotBuiltYet(); }
void BitArray2D::SetCircle(int x0, int y0, int radius, bool value, const SetBackingFloatFunc& floatFunc) {
    NotBuiltYet();
}
