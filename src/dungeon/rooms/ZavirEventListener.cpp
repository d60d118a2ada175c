/*
 * Tells the subscribers of OnTrigger first, then sends the event of each matching pair in list
 * order.
 */
#include "dungeon/rooms/ZavirEventListener.h"

RECORD(ZavirEventListenerPair, eventIndex, scriptrailEvent);
CLASS(ZavirEventListener, OrvikBehaviour, events);

void ZavirEventListener::Trigger(int index) {
    OnTrigger(index);
    for (const Pair& pair : events)
        if (pair.eventIndex == index) SendScriptrailEvent(pair.scriptrailEvent);
}
