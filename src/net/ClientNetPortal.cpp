#include "net/ClientNetPortal.h"

CLASS(ClientNetPortal, Component);

void ClientNetPortal::StartClient() { NotBuiltYet(); }
void ClientNetPortal::AbortReconnect() { NotBuiltYet(); }
