#include "input/CtrlwiseInputAdapter.h"

CLASS(CtrlwiseInputAdapter, Component);

void CtrlwiseInputAdapter::EachFrame() { NotBuiltYet(); }
