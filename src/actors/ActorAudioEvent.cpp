/*
 * Registers the record with both its fields, tag and name.
 */
#include "actors/ActorAudioEvent.h"

RECORD(ActorAudioEvent, eventTag, eventName);
