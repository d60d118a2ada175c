/*
 * Lists BlocksGoopsToo for the class; BlockRigidbody is static and takes its own goop choice.
 */
#include "world/PathBlocker.h"

CLASS(PathBlocker, OrvikBehaviour, BlocksGoopsToo);

void PathBlocker::BlockRigidbody(SpeculativeRigidbody* rigidbody, bool blockGoopsToo) { NotBuiltYet(); }
