#include "engine/audio/AudioEvent.h"

RECORD(AudioBusChange, Bus, Volume, Pitch, Seconds, Back);
CLASS(AudioEvent, Object, Name, Switch, Values, Sounds, Bus, Volume, Pitch, PitchRange, PitchParameter, PitchSpan, Loop,
      Layer, LayerParameter, FadeIn, Limit, Gap, Priority, Range, Stops, Everywhere, OnlyLoops, FadeOut, SetSwitch,
      SetValue, Mix);
CLASS(AudioEventList, Asset, Events, Levels);
