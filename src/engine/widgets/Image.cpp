#include "engine/widgets/Image.h"

CLASS(Image, Component);

void Image::SetMaterial(Material*) { NotBuiltYet(); }
