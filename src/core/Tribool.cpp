/*
 * Writes the number of the step, not its name: Ready() gives "[Tribool] 1".
 */
#include "core/Tribool.h"

std::string Tribool::ToString() const { return Format("[Tribool] {0}", value); }
