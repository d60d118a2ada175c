#include "ui/DefaultLabelController.h"

CLASS(DefaultLabelController, OrvikBehaviour, label, panel, targetObject, offset);

void DefaultLabelController::Trigger() { NotBuiltYet(); }
void DefaultLabelController::Trigger(Transform* aTarget, Vector3 anOffset) { NotBuiltYet(); }
