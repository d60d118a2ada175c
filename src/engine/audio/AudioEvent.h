#pragma once
#include <limits>

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioRoom.h"
#include "engine/audio/AudioVolley.h"

// What the player can set the volume of: "VOL_" and the name of the bus is the parameter, 0 to 100.
ENUM(AudioBus, SFX, MUS, UI);

// A change of everything on one bus, from now on.
struct AudioBusChange {
    AudioBus Bus = AudioBus::SFX;
    float Volume = 1;
    float Pitch = 1;
    float Seconds = 0.3f;  // until it is reached
    // Makes room for a moment only: the volume comes back by itself within so many seconds. Without it the change
    // lasts as long as it is held; of several the quietest counts.
    float Back = 0;
    // What sounds there stands still meanwhile. What begins later is heard.
    bool Holds = false;
};

// Which of several recordings were heard last, the latest first.
using AudioChoices = std::array<int, 2>;

struct AudioStart {
    double time;
    Ref<GameObject> object;
};

// What happens when an event is posted. Names are compared without regard to case.
class AudioEvent : public Object {
public:
    std::string Name;
    // Several events may have one name. The one is taken whose switch has one of its values, on the object or else for
    // the whole game; if there is none, the one without a switch. "*" stands for all values. Music changes over when
    // its switch does.
    std::string Switch;
    std::vector<std::string> Values;

    // One of them sounds, never the same twice running, nor of four or more one of the last two; of music the one that
    // was heard longest ago.
    std::vector<Ref<AudioClip>> Sounds;
    // What hushes others and comes quickly from the same one, as his shots do, is a volley, and sounds as one: its
    // first shot, and as long as it goes on one of these after the other. Without them now and then a shot.
    std::vector<Ref<AudioClip>> Volley;
    // Whoever has heard it within the last seconds needs no more than a reminder: one of these, if there are any.
    std::vector<Ref<AudioClip>> Again;
    AudioBus Bus = AudioBus::SFX;
    float Volume = 1;
    float Pitch = 0;       // in semitones
    float PitchRange = 0;  // up and down by chance; effects always vary a little
    bool Sized = false;    // lower for large objects and higher for small ones, as AudioEmitter::Pitch says
    // Of which the pitch rises by so many semitones while it goes from 0 to 1.
    std::string PitchParameter;
    float PitchSpan = 12;
    bool Loop = false;
    // Music goes over to its full end, in step, once this parameter is above 0.
    std::string EndParameter;
    float FadeIn = 0;
    float Fanfare = 1;  // of music: its first bars are so much louder
    // So loud is a loop, or what comes ten times a second, after some seconds, when everybody knows of it.
    float Settles = 1;
    // Begins only when nothing makes room for a moment any more, so that its opening is heard.
    bool WaitsForRoom = false;
    // Of more than this many at once, the oldest ends.
    int Limit = 4;
    // So many seconds after it has begun it doesn't begin anew on the same object: a ring of bullets would buzz. Loops
    // always begin.
    float Gap = 0.03f;
    float OthersGap = 0.025f;  // and on others; two within that time are one for ears
    // Each that begins within a second after another one is so many decibels louder, or softer, up to the fourth.
    float Further = 0;
    // When there are too many sounds altogether, those of the lowest priority end first.
    int Priority = 50;
    // While it sounds, whatever yields has only this volume, so that players hear what they must. What says little
    // yields wholly, 1, what is only less important by a part. Effects yield by 0.22 at least, but
    // for those that hush others or have a Priority from 80.
    float Hushes = 1;
    float Yields = 0;
    // How far it is heard, in units; 0 for everywhere alike.
    float Range = 40;
    // From a point, 0, to all around, 1.
    float Width = 0;
    // As long as it sounds, all effects sound in this room; the latest counts.
    AudioRoom Room;

    // The events whose sounds end; "Play_MUS_*" stands for all that begin so. On the object only, unless Everywhere.
    std::vector<std::string> Stops;
    bool Everywhere = false;
    bool OnlyLoops = false;
    float FadeOut = 0.05f;

    // Sets a switch for the whole game.
    std::string SetSwitch;
    std::string SetValue;
    std::vector<AudioBusChange> Mix;

    // Until somebody ends it. Music has an order of its own.
    bool Lasts() const;

    AudioChoices LastSounds{-1, -1};  // from Sounds
    AudioChoices LastVolley{-1, -1};  // and from Volley
    AudioChoices LastAgain{-1, -1};   // and from Again
    double LastHeard = -std::numeric_limits<double>::infinity();
    int InRow = 0;          // how many came right before it
    double QuickSince = 0;  // from when on they have followed each other without a pause
    std::vector<AudioStart> LastStarts;
    std::vector<AudioVolley> Volleys;  // that go on
};

// Event definitions; each bank may have any number of such files.
class AudioEventList : public Asset {
public:
    std::vector<Ref<AudioEvent>> Events;
    // How loud whole buses are against the others from the start; only their volumes count.
    std::vector<AudioBusChange> Levels;
};
