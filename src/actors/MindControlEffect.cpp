#include "actors/MindControlEffect.h"

CLASS(MindControlEffect, OrvikBehaviour);

void MindControlEffect::WhenStarted() { NotBuiltYet(); }
void MindControlEffect::EachFrame() { NotBuiltYet(); }
