/*
 * Lists the fields of the event types for the engine's macros, and tells which events last.
 */
#include "engine/audio/AudioEvent.h"

RECORD(AudioBusChange, Bus, Volume, Pitch, Seconds, Back, Holds);
RECORD(AudioRoom, Volume, Seconds, Size, Dullness);
CLASS(AudioEvent, Object, Name, Switch, Values, Sounds, Volley, Again, Bus, Volume, Pitch, PitchRange, Sized,
      PitchParameter, PitchSpan, Loop, EndParameter, FadeIn, Fanfare, Settles, WaitsForRoom, Limit, Gap, OthersGap,
      Further, Priority, Hushes, Yields, Range, Width, Room, Stops, Everywhere, OnlyLoops, FadeOut, SetSwitch, SetValue,
      Mix);
CLASS(AudioEventList, Asset, Events, Levels);

bool AudioEvent::Lasts() const {
    // One change without Back is enough, even beside others that come back; looping music lasts
    // only through such a change.
    return (Loop && Bus != AudioBus::MUS) ||
           std::ranges::any_of(Mix, [](const auto& change) { return change.Back == 0; });
}
