/*
 * Holds the CLASS line that names NetworkTransport with Component.
 */
#include "engine/net/NetworkTransport.h"

CLASS(NetworkTransport, Component);
