/*
 * Makes OrvikFsmStateAction known as a kind of NpcAction, without listed fields.
 */
#include "text/actions/OrvikFsmStateAction.h"

CLASS(OrvikFsmStateAction, NpcAction);
