/*
 * Registers PatternBank with the engine as a kind of Component.
 */
#include "PatternBank.h"

CLASS(PatternBank, Component);
