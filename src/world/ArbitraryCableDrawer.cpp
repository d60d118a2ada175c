/*
 * Registers ArbitraryCableDrawer as a Component, with no fields listed.
 */
#include "world/ArbitraryCableDrawer.h"

CLASS(ArbitraryCableDrawer, Component);

void ArbitraryCableDrawer::Initialize(Transform* t1, Transform* t2) { NotBuiltYet(); }
