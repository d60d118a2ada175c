/*
 * Passes ThrownItem to CLASS with Component as its base.
 */
#include "items/active/ThrownItem.h"

#include "player/PlayerController.h"

CLASS(ThrownItem, Component);
