/*
 * Gives ColorChannel, an Object, the bodies of its members. Each body is a single call to
 * NotBuiltYet() that reads none of its arguments, and the getters return what that call gives.
 * None of them touches clearColor, which keeps the white of its initialiser until a caller sets
 * it.
 */
#include "render/ColorChannel.h"

// No field follows the base, so clearColor is not among what the macro is told.
CLASS(ColorChannel, Object);

ColorChannel::ColorChannel(int width, int height, int divX, int divY) { NotBuiltYet(); }
void ColorChannel::Create() { NotBuiltYet(); }
void ColorChannel::Delete() { NotBuiltYet(); }
bool ColorChannel::IsEmpty() const { return NotBuiltYet(); }
Color ColorChannel::GetColor(int x, int y) const { return NotBuiltYet(); }
void ColorChannel::SetColor(int x, int y, Color color) { NotBuiltYet(); }
void ColorChannel::SetTileColorOverride(int x, int y, Color32 color) { NotBuiltYet(); }
void ColorChannel::SetTileColorGradient(int x, int y, Color32 bottomLeft, Color32 bottomRight, Color32 topLeft,
                                        Color32 topRight) {
    NotBuiltYet();
}
void ColorChannel::Clear(Color color) { NotBuiltYet(); }
void ColorChannel::Optimize() { NotBuiltYet(); }
void ColorChannel::ClearDirtyFlag() { NotBuiltYet(); }
int ColorChannel::NumActiveChunks() const { return NotBuiltYet(); }
