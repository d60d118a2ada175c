/*
 * Declares PointerReceiver as a WidgetBranch with no fields of its own.
 */
#include "engine/widgets/PointerReceiver.h"

CLASS(PointerReceiver, WidgetBranch);
