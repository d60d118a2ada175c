/*
 * Gives CommandComponent its class entry on ComponentBase, listing storeAddress.
 */
#include "app/CommandComponent.h"

CLASS(CommandComponent, ComponentBase, storeAddress);
