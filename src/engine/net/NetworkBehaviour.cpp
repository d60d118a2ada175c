/*
 * Holds the CLASS line that names NetworkBehaviour with Component.
 */
#include "engine/net/NetworkBehaviour.h"

CLASS(NetworkBehaviour, Component);
