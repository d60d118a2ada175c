/*
 * Lists the frame count and frame time in CLASS; both methods call NotBuiltYet().
 */
#include "world/UVScrollTriggerableInitializer.h"

CLASS(UVScrollTriggerableInitializer, Component, NumberFrames, TimePerFrame);

void UVScrollTriggerableInitializer::TriggerAnimation() { NotBuiltYet(); }
void UVScrollTriggerableInitializer::ResetAnimation() { NotBuiltYet(); }
