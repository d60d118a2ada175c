#include "ui/QVGuiPositionLink.h"

CLASS(QVGuiPositionLink, Component, linkGUIType, thisButton);

void QVGuiPositionLink::SyncAllPositions() { NotBuiltYet(); }
void QVGuiPositionLink::OnChanged() { NotBuiltYet(); }
