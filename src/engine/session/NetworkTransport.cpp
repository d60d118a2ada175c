/*
 * Names the class of transports, whose work subclasses do.
 */
#include "engine/session/NetworkTransport.h"

CLASS(NetworkTransport, Component);
