#include "world/PersistentVFXBehaviour.h"

CLASS(PersistentVFXBehaviour, OrvikBehaviour);
