#include "engine/audio/AudioEvent.h"

RECORD(AudioBusChange, Bus, Volume, Pitch, Seconds);
CLASS(AudioEvent, Object, Name, Switch, Values, Sounds, Bus, Volume, Pitch, PitchRange, PitchParameter, PitchSpan, Loop,
      FadeIn, Limit, Priority, Range, Stops, Everywhere, OnlyLoops, FadeOut, SetSwitch, SetValue, Mix);
CLASS(AudioEventList, Asset, Events);
