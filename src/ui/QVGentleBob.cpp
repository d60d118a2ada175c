/*
 * Registers the component with its five public fields; the start position stays out.
 */
#include "ui/QVGentleBob.h"

CLASS(QVGentleBob, Component, upPixels, downPixels, bounceSpeed, Quantized, BobDuringBossIntros);
