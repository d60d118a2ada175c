/*
 * Registers the reinforcement doer, which takes its behaviour from CustomDoer.
 */
#include "actors/CustomDoers.h"

CLASS(CustomReinforceDoer, CustomDoer);
