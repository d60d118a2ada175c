/*
 * Registers the component that holds a curve for others.
 */
#include "render/SimpleAnimationCurveHolder.h"

CLASS(SimpleAnimationCurveHolder, Component, curve);
