/*
 * Turns named events into playing sounds and hands their voices to the mixer each frame. A post
 * finds its event, picks a clip, stops or displaces others and adds a Playing to one shared list.
 * EachFrame then lets lasting sounds shape the mix, quiets the rest for urgent ones, moves music
 * on when switches change, gathers the voices and removes what has ended. Held sounds share that
 * path but belong to a component, which has to end them. Mixing itself is done by the device's
 * callback, or by EachFrame for whoever asks for the frame's sound.
 */
#include "engine/audio/Audio.h"

#include <ranges>
#include <set>

#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioEventIndex.h"
#include "engine/audio/AudioMix.h"
#include "engine/audio/AudioPlaces.h"
#include "engine/audio/AudioRecord.h"
#include "engine/audio/HeldSound.h"
#include "engine/audio/Playing.h"
#include "engine/content/Pack.h"
#include "engine/math/Random.h"
#include "engine/platform/SystemInfo.h"
#include "engine/scene/Errors.h"
#include "engine/scene/FrameLoop.h"

namespace {
constexpr size_t kMostSounds = 48;
constexpr float kLeastPitchRange = 0.25f;  // of effects, so that none is exactly the last one
constexpr float kQuickEnd = 0.02f, kLoopEnd = 0.2f;
constexpr float kVolleyEnd = 0.12f;
// Music fades for a moment when all is stopped, so that a piece goes on that begins again at once.
constexpr float kMusicEnd = 0.5f;
constexpr float kFullEnd = 0.35f;  // until a piece has gone over to it

std::vector<std::string> s_banks;
AudioEventIndex s_events;
std::set<std::string> s_unknown;

std::vector<Playing> s_playing;
// Counts upward from 1, so 0 can mean no sound, and of two sounds the one with the higher id began
// later. Reset leaves it alone, so an id from before doesn't come to mean a new sound.
uint32_t s_lastId = 0;
AudioMix s_mix;
// The game's own chance must not depend on what is heard.
RandomGenerator s_chance(0);
// In seconds, without regard to the game's time scale. It moves once per frame, so all that is
// posted within a frame has the same time.
double s_now = 0;
// Posts gather in the first list, and EachFrame moves them to the second, where they can be read
// for one frame.
std::vector<PostedSound> s_posts, s_framePosts;

std::optional<Mixer> s_mixer(std::in_place);
bool s_isForDevice = false;  // which mixes, though there may be none yet
std::vector<float> s_frameSound;
bool s_isRecorded = false;  // somebody asks for it

// The piece that was heard longest ago, whatever event or state of the game began it.
AudioClip* ChoosePiece(const AudioEvent& event) {
    // Holds the id of its latest playing, so of clips with 4, 2 and 7 the second is chosen. A
    // missing clip counts as 0.
    auto lastBegun = [](const AudioClip* clip) { return clip ? clip->LastBegun : 0; };
    return event.Sounds.empty() ? nullptr : *std::ranges::min_element(event.Sounds, {}, lastBegun);
}

bool WasHeardWithin(const AudioEvent& event, double seconds) { return s_now - event.LastHeard < seconds; }

bool WasJustHeard(const AudioEvent& event) { return WasHeardWithin(event, 3); }

// Counts it in its row, and tells its volume there.
float NoteInRow(AudioEvent& event) {
    constexpr int kLongest = 3;
    constexpr double kPause = 1;
    // Must be called before LastHeard is set to now, or each sound would seem to follow itself.
    // The first has 0, and the count stops at 3. With Further at -3 decibels the third in a row
    // has a count of 2 and so about half the volume.
    event.InRow = WasHeardWithin(event, kPause) ? std::min(event.InRow + 1, kLongest) : 0;
    return Mathf::Pow(10.0f, event.Further * static_cast<float>(event.InRow) / 20);
}

// For how long it has come so quickly that it is one sound for ears.
float NoteQuick(AudioEvent& event) {
    constexpr double kPause = 0.11;
    // Also needs the old LastHeard. Sounds at 0, 0.1 and 0.2 seconds are told 0, 0.1 and 0.2,
    // while a pause of 0.11 or more starts again at 0.
    if (!WasHeardWithin(event, kPause)) event.QuickSince = s_now;
    return static_cast<float>(s_now - event.QuickSince);
}

// Any but the last one, and of four or more any but the last two.
int ChooseOther(AudioChoices& latest, int count) {
    constexpr int kMany = 4;
    // With a single sound the loop below would never find another. From four on, two are ruled out
    // and at least two remain: after 2 and 0 it is 1 or 3.
    if (count == 1) return 0;
    int choice = latest[0];
    while (choice == latest[0] || (count >= kMany && choice == latest[1])) choice = s_chance.Next(0, count);
    latest = {choice, latest[0]};
    return choice;
}

// A volley that goes on, and what was heard just now, have some of their own.
AudioClip* ChooseSound(AudioEvent& event, const AudioVolley* volley) {
    if (event.Bus == AudioBus::MUS) return ChoosePiece(event);
    const bool goesOn = volley && volley->sounds > 0 && !event.Volley.empty();
    const bool isReminder = !event.Again.empty() && WasJustHeard(event);
    // A volley comes before a reminder. Each of the three lists remembers its own latest choices,
    // as their indices mean different clips.
    const std::vector<Ref<AudioClip>>& sounds = goesOn ? event.Volley : isReminder ? event.Again : event.Sounds;
    AudioChoices& latest = goesOn ? event.LastVolley : isReminder ? event.LastAgain : event.LastSounds;
    return sounds.empty() ? nullptr : sounds[ChooseOther(latest, static_cast<int>(sounds.size()))].Get();
}

// Whether it has only just begun.
bool IsTooSoon(AudioEvent& event, const GameObject* object) {
    const double longest = std::max(event.Gap, event.OthersGap);
    // Starts older than the longer gap can't matter any more, which keeps the list short.
    std::erase_if(event.LastStarts, [&](const AudioStart& start) { return s_now - start.time >= longest; });
    return !event.Loop && std::ranges::any_of(event.LastStarts, [&](const AudioStart& start) {
        // Without an object the plain gap holds against every start. With gaps of 0.1 and 0.03, a
        // start 0.05 seconds ago blocks the same object but not another.
        const bool isAnother = object && start.object.Identity() != object;
        return s_now - start.time < (isAnother ? event.OthersGap : event.Gap);
    });
}

// What he fires with it without a pause.
AudioVolley* FindVolley(AudioEvent& event, const Object* shooter) {
    auto found = std::ranges::find_if(event.Volleys,
                                      [&](const AudioVolley& volley) { return volley.shooter.Identity() == shooter; });
    return found == event.Volleys.end() ? nullptr : &*found;
}

// That to which his next shot belongs; null for whatever isn't fired at players.
AudioVolley* NoteShot(AudioEvent& event, GameObject* shooter) {
    if (event.Hushes == 1 || event.Loop) return nullptr;
    // Cleared out before the search, so a shooter who has paused long enough begins a new volley.
    // The pointer returned is into this list and holds until the next volley is added or erased.
    std::erase_if(event.Volleys, [](const AudioVolley& volley) { return volley.IsRowOver(s_now); });
    AudioVolley* volley = FindVolley(event, shooter);
    if (!volley) volley = &event.Volleys.emplace_back(shooter);
    volley->NoteShot(s_now);
    return volley;
}

// Whether what one hears stands for the next shot, too. Of several who fire the same without a pause one hears one.
bool IsHeardAnyway(const AudioEvent& event, const AudioVolley& volley) {
    const auto standsForAll = [](const AudioVolley& other) {
        return other.sounds > 1 && other.heardUntil > s_now && !other.IsOver(s_now);
    };
    // The first shot of a shooter always passes the second test, so a newcomer is heard even while
    // others fire.
    return volley.heardUntil > s_now || (volley.sounds > 0 && std::ranges::any_of(event.Volleys, standsForAll));
}

float ChoosePitch(const AudioEvent& event, const GameObject* object) {
    const bool isEffect = event.Bus == AudioBus::SFX && !event.Loop;
    const float range = isEffect ? std::max(event.PitchRange, kLeastPitchRange) : event.PitchRange;
    const auto* emitter = event.Sized && object ? object->GetComponent<AudioEmitter>() : nullptr;
    // In semitones. The chance part lies between minus and plus the range.
    return event.Pitch + (emitter ? emitter->Pitch : 0) + range * static_cast<float>(s_chance.NextDouble() * 2 - 1);
}

// Makes the sound but leaves adding it to the list to the caller. The clip may be null, when the
// event came too soon, is covered by a volley or has no sounds. The result still has an id then,
// and the shot is still counted.
Playing NewPlaying(AudioEvent* event, GameObject* object) {
    AudioVolley* volley = NoteShot(*event, object);
    const bool isHeardAnyway = volley && IsHeardAnyway(*event, *volley);
    AudioClip* clip = isHeardAnyway || IsTooSoon(*event, object) ? nullptr : ChooseSound(*event, volley);
    // Both notes compare with the last time the event was heard, so they come before it is
    // updated.
    const float volumeInRow = clip ? NoteInRow(*event) : 1;
    const float known = clip ? NoteQuick(*event) : 0;
    if (clip) {
        event->LastStarts.push_back({s_now, object});
        event->LastHeard = s_now;
    }
    // The id that the next line gives out.
    if (clip && event->Bus == AudioBus::MUS) clip->LastBegun = s_lastId + 1;
    // Semitones become a speed: 12 double it and -12 halve it.
    Playing playing(++s_lastId, event, object, clip, Mathf::Exp2(ChoosePitch(*event, object) / 12));
    playing.ScaleVolume(volumeInRow);
    playing.SetKnownFor(known);
    if (clip && volley) {
        playing.ScaleVolume(volley->Volume());
        playing.SetInVolley(volley->NoteSound(s_now, clip->Length()));
    }
    return playing;
}

// What stands for shots ends with them.
void EndVolleys() {
    for (Playing& playing : s_playing) {
        if (!playing.StandsForShots() || playing.IsStopping() || playing.Event()->Volley.empty()) continue;
        const AudioVolley* volley = FindVolley(*playing.Event(), playing.Shooter());
        // Only the part that stands for shots fades. It happens once the shooter's volley is over
        // or forgotten.
        if (!volley || volley->IsOver(s_now)) playing.Stop(kVolleyEnd);
    }
}

// A piece begins with another opening than last time, and the first time with whichever the run's seed gives.
void ChooseOpening(Playing& playing) {
    constexpr int kMany = 60;
    AudioClip* clip = playing.Clip();
    if (!clip || playing.Event()->Bus != AudioBus::MUS) return;
    // If the seed gives 17 the first time, the next opening is 18. After Rewind the stored -1
    // makes it 0.
    clip->LastOpening = clip->LastOpening ? *clip->LastOpening + 1 : Random::Save().Next(0, kMany);
    playing.SetOpening(*clip->LastOpening);
}

bool IsMeant(const std::string& name, const std::vector<std::string>& patterns) {
    return std::ranges::any_of(patterns, [&](std::string_view pattern) {
        // A star counts only at the end: "amb_*" means "amb_rain", while "amb" means nothing but
        // itself.
        return pattern.ends_with('*') ? name.starts_with(pattern.substr(0, pattern.size() - 1)) : name == pattern;
    });
}

// Runs before the new sound is in the list, so an event whose pattern fits its own name stops only
// earlier sounds.
void StopOthers(const AudioEvent& event, const GameObject* object) {
    for (Playing& playing : s_playing) {
        const AudioEvent& other = *playing.Event();
        if (playing.Sounds() && (event.Everywhere || playing.IsOn(object)) && (other.Loop || !event.OnlyLoops) &&
            IsMeant(other.Name, event.Stops))
            playing.Stop(event.FadeOut);
    }
}

// Ends the first of the least important ones when there are too many.
void MakeRoom(const AudioEvent& event) {
    // Lasting sounds and those already fading don't count. The list is in order of beginning, and
    // only a lower priority replaces the candidate, so among equals the earliest goes. At most one
    // is ended for each new sound.
    size_t alike = 0, all = 0;
    Playing* firstAlike = nullptr;
    Playing* least = nullptr;
    for (Playing& playing : s_playing) {
        if (!playing.Sounds() || playing.IsStopping() || playing.Lasts()) continue;
        ++all;
        if (!least || playing.Event()->Priority < least->Event()->Priority) least = &playing;
        if (playing.Event() != &event) continue;
        ++alike;
        if (!firstAlike) firstAlike = &playing;
    }
    if (alike >= static_cast<size_t>(event.Limit))
        firstAlike->Stop(kQuickEnd);
    else if (all >= kMostSounds)
        least->Stop(kQuickEnd);
}

// The piece that an event would begin, when it is already playing under whatever name, or only fading away.
Playing* FindSamePiece(const Playing& next) {
    const AudioEvent& event = *next.Event();
    if (event.Bus != AudioBus::MUS || !event.Loop) return nullptr;
    auto found = std::ranges::find_if(s_playing, [&](const Playing& playing) {
        const AudioEvent& other = *playing.Event();
        return playing.Sounds() && playing.Clip() == next.Clip() && other.Loop && other.Pitch == event.Pitch;
    });
    return found == s_playing.end() ? nullptr : &*found;
}

// Music goes over to what its event means by now, or to its full end.
void FollowSwitches() {
    // The count is taken beforehand, since old pieces that fade out are added at the end and need
    // no look of their own.
    for (size_t i = 0, count = s_playing.size(); i < count; ++i) {
        Playing& old = s_playing[i];
        if (old.Event()->Bus != AudioBus::MUS || old.IsStopping()) continue;
        AudioEvent* event = s_events.Find(old.Event()->Name, old.Object());
        const bool isSame = event == old.Event();
        // Nothing changes while the name still leads to the same event, unless its end parameter
        // has risen above 0 and the end isn't playing yet.
        if (!event || (isSame && (old.IsEnd() || s_mix.Parameter(event->EndParameter) <= 0))) continue;
        Playing next = NewPlaying(event, old.Object());
        // The id and the callback go over to the new piece. To the caller it stays one sound, and
        // the callback comes only when the music as a whole ends.
        next.id = std::exchange(old.id, 0);
        next.whenEnded = std::exchange(old.whenEnded, nullptr);
        if (isSame) {
            next.BeginEndOf(old, kFullEnd);
        } else {
            ChooseOpening(next);
            next.KeepStepWith(old);
        }
        old.Stop(isSame ? kFullEnd : event->FadeIn);
        // The new piece takes the old one's place in the list, and the old one, now in next, is
        // kept only if there is something to fade out.
        std::swap(old, next);
        if (next.WasHeard()) s_playing.push_back(std::move(next));
    }
}

// What he has begun with an event, and not ended yet.
Playing* FindHeld(const Component* holder, std::string_view event) {
    const std::string name = AudioEventIndex::Lower(event);
    auto found = std::ranges::find_if(s_playing, [&](const Playing& playing) {
        // One that is fading counts as ended, so its holder can begin the same event again at
        // once.
        return playing.IsHeldBy(holder) && !playing.IsStopping() && playing.Event()->Name == name;
    });
    return found == s_playing.end() ? nullptr : &*found;
}

// The common way in for Audio::Post and HeldSound::Begin. All that concerns other sounds is done
// before the new one joins the list, so it can't stop or displace itself.
uint32_t Begin(AudioEvent& event, std::string_view eventName, GameObject* object, Component* holder, float volume,
               std::function<void(uint32_t playingId)> whenEnded = {}) {
    Playing playing = NewPlaying(&event, object);
    playing.ScaleVolume(volume);
    if (holder) playing.HoldFor(holder);
    ChooseOpening(playing);
    if (Playing* same = FindSamePiece(playing)) playing.TakeOver(*same);
    StopOthers(event, object);
    if (!event.SetSwitch.empty()) s_events.SetSwitch(event.SetSwitch, event.SetValue, nullptr);
    // Changes that come back by themselves are started here once. The others hold as long as the
    // sound does, and ApplyLasting collects them each frame.
    for (const AudioBusChange& change : event.Mix)
        if (change.Back > 0) s_mix.MakeRoom(change);

    if (playing.Sounds() && !holder) MakeRoom(event);
    // Noted even when nothing sounds, with no clip name, so a record shows that the event was
    // posted.
    s_posts.push_back({std::string(eventName), playing.Sounds() ? playing.Clip()->Name() : ""});
    playing.id = s_lastId;
    playing.begun = s_now;
    playing.whenEnded = std::move(whenEnded);
    s_playing.push_back(std::move(playing));
    return s_lastId;
}

// What lasts changes the mix, and has a say in what else is heard. Of too many loops of a kind the latest are.
void ApplyLasting() {
    std::vector<AudioBusChange> changes;
    std::map<AudioBus, uint32_t> holds;  // the sound before which all others stand still
    std::map<const AudioEvent*, int> alike;
    const AudioRoom* room = nullptr;
    // From the latest to the earliest, so the first room found is the newest one.
    for (Playing& playing : std::views::reverse(s_playing)) {
        if (!playing.Lasts() || playing.IsStopping()) continue;
        const AudioEvent& event = *playing.Event();
        // With a limit of 2 the oldest of three loops is mute. It isn't stopped, and is heard
        // again as soon as one of the later ones ends.
        playing.SetIsMute(++alike[&event] > event.Limit);
        if (!room && event.Room.Volume > 0) room = &event.Room;
        for (const AudioBusChange& change : event.Mix) {
            if (change.Back > 0) continue;
            changes.push_back(change);
            if (change.Holds) holds[change.Bus] = std::max(holds[change.Bus], playing.id);
        }
    }
    s_mix.SetHeld(changes);
    s_mixer->SetRoom(room ? *room : AudioRoom());
    // A second pass, because every hold has to be known first. If sound 7 holds a bus, 5 stands
    // still there while 7 and 9 go on.
    for (Playing& playing : s_playing) {
        const AudioBus bus = playing.Event()->Bus;
        auto hold = holds.find(bus);
        const bool waits = playing.Event()->WaitsForRoom && !playing.WasHeard() && s_mix.IsMakingRoom(bus);
        playing.SetIsStill(waits || (hold != holds.end() && playing.id < hold->second));
    }
}

// What players must hear, the nearer the more.
void HushOthers() {
    float volume = 1;
    bool isUrgent = false;
    for (const Playing& playing : s_playing) {
        if (!playing.Sounds() || playing.IsStopping()) continue;
        const float left = playing.Hushes();
        // The strongest wins, and they don't add up: 0.5 and 0.3 together leave 0.3.
        volume = std::min(volume, left);
        // The tune comes back above volleys that go on, and a heart that beats all the time is no news.
        isUrgent |= left < 1 && playing.IsNews() && playing.Event()->Bus == AudioBus::SFX;
    }
    s_mix.SetHush(volume);
    s_mix.SetIsUrgent(isUrgent);
}

void EndFinished() {
    // Copied out and erased before any callback runs, since a callback may post sounds and so
    // change the list.
    std::vector<Playing> ended;
    for (Playing& playing : s_playing)
        if (playing.HasEnded()) ended.push_back(playing);
    std::erase_if(s_playing, [](const Playing& playing) { return playing.HasEnded(); });
    for (const Playing& playing : ended)
        if (playing.whenEnded) GuardCallback([&] { playing.whenEnded(playing.id); });
}
}  // namespace

uint32_t Audio::LoadBank(std::string_view name) {
    auto known = std::ranges::find(s_banks, name);
    if (known == s_banks.end()) {
        Pack* pack = Pack::Open(name);
        if (!pack) {
            Log::Error("There is no sound bank '{0}'", name);
            return 0;
        }
        for (AudioEventList* list : pack->LoadEach<AudioEventList>()) AddEvents(*list);
        known = s_banks.emplace(known, name);
    }
    // The id is the bank's place in the list, counted from 1. Loading a bank again gives the same
    // id and adds no events twice, and 0 means that there is none.
    return static_cast<uint32_t>(known - s_banks.begin() + 1);
}

uint32_t Audio::LoadBank(std::string_view name, std::function<void(uint32_t bankId)> whenLoaded) {
    uint32_t id = LoadBank(name);
    // Called on failure as well, with 0.
    FrameLoop::Post([id, whenLoaded = std::move(whenLoaded)] { whenLoaded(id); });
    return id;
}

void Audio::AddEvents(AudioEventList& events) {
    s_events.Add(events);
    for (const AudioBusChange& level : events.Levels) s_mix.SetLevel(level.Bus, level.Volume);
}

uint32_t Audio::Post(std::string_view eventName, GameObject* object,
                     std::function<void(uint32_t playingId)> whenEnded) {
    std::string name = AudioEventIndex::Lower(eventName);
    AudioEvent* event = s_events.Find(name, object);
    if (!event) {
        // An unknown event is still recorded, but the warning comes only once for each name. The
        // callback is never called for it.
        s_posts.push_back({name, ""});
        if (s_unknown.insert(name).second) Log::Warning("There is no audio event '{0}'", eventName);
        return 0;
    }
    // Post has no holder, so nobody could end such a sound. These have to go through HeldSound.
    if (event->Lasts()) {
        Log::Error("Nobody holds the sound '{0}', which lasts", eventName);
        return 0;
    }
    return Begin(*event, eventName, object, nullptr, 1, std::move(whenEnded));
}

void Audio::Rewind(std::string_view eventName, const GameObject* object) {
    // ChooseOpening adds one to the last opening, so -1 leads back to the first.
    if (const AudioEvent* event = s_events.Find(AudioEventIndex::Lower(eventName), object))
        for (AudioClip* clip : event->Sounds)
            if (clip) clip->LastOpening = -1;
}

bool Audio::IsPlaying(uint32_t playingId) {
    // Pieces that were replaced by FollowSwitches have the id 0 while they fade, so 0 must not be
    // looked for.
    return playingId != 0 && std::ranges::count(s_playing, playingId, &Playing::id) > 0;
}

void HeldSound::Begin(Component* holder, std::string_view event, GameObject* object, float volume) {
    if (!object) object = holder->gameObject();
    AudioEvent* found = s_events.Find(AudioEventIndex::Lower(event), object);
    if (!found) {
        // Left to Post, which records the name and warns about it.
        Audio::Post(event, object);
        return;
    }
    // A sound that ends by itself needs no holder and is begun like any other, each time it is
    // asked for.
    if (!found->Lasts()) holder = nullptr;
    Playing* own = holder ? FindHeld(holder, event) : nullptr;
    // Beginning again what already plays does nothing. If a switch has made the name mean another
    // event, the old sound gives way to the new one.
    if (own && own->Event() == found) return;
    if (own) own->Stop(kQuickEnd);
    ::Begin(*found, event, object, holder, volume);
}

void HeldSound::End(Component* holder, std::string_view event, std::string_view ending) {
    Playing* own = FindHeld(holder, event);
    if (!own) return;
    GameObject* object = own->Object();
    const AudioEvent* found = s_events.Find(AudioEventIndex::Lower(ending), object);
    // The ending decides how fast the sound fades. If it isn't found, kLoopEnd does.
    own->Stop(found ? found->FadeOut : kLoopEnd);
    if (!ending.empty()) Audio::Post(ending, object);
}

// Can be called each frame with the wanted state. It returns true only when this call has begun
// the sound, and false for ending it or for no change.
bool HeldSound::Keep(Component* holder, bool isOn, std::string_view event, std::string_view ending,
                     GameObject* object) {
    if (isOn == IsOn(holder, event)) return false;
    isOn ? Begin(holder, event, object) : End(holder, event, ending);
    return isOn;
}

void HeldSound::Grow(const GameObject* object) {
    for (Playing& playing : std::views::reverse(s_playing)) {
        // Looks only among the newest sounds that haven't been heard yet, so shots of the same
        // moment make one sound bigger and older ones stay as they are.
        if (playing.WasHeard()) return;
        if (playing.IsOn(object) && playing.Event()->Hushes < 1) return playing.AddShot();
    }
}

void HeldSound::Bend(const Component* holder, std::string_view event, float semitones) {
    if (Playing* own = FindHeld(holder, event)) own->Bend(semitones);
}

bool HeldSound::IsOn(const Component* holder, std::string_view event) { return FindHeld(holder, event) != nullptr; }

void Audio::StopAll() {
    // They only begin to fade here. EndFinished removes them and calls their callbacks in a later
    // frame.
    for (Playing& playing : s_playing) playing.Stop(playing.Event()->Bus == AudioBus::MUS ? kMusicEnd : kQuickEnd);
}

void Audio::ClearPreparedEvents() { s_events.PackClipsAgain(); }

void Audio::SetSwitch(std::string_view name, std::string_view value, GameObject* object) {
    s_events.SetSwitch(AudioEventIndex::Lower(name), AudioEventIndex::Lower(value), object);
}

void Audio::SetParameter(std::string_view name, float value) {
    std::optional<AudioBus> bus;
    // "VOL_SFX" sets the volume of that bus. A name that fits no bus is kept as an ordinary
    // parameter.
    if (name.starts_with("VOL_")) bus = ParseEnum<AudioBus>(name.substr(4));
    if (bus)
        s_mix.SetVolume(*bus, value);
    else
        s_mix.SetParameter(name, value);
}

void Audio::SetPanningRule(AudioPanningRule rule) { s_mix.SetPanningRule(rule); }

void Audio::EachFrame() {
    float seconds = Time::UnscaledDeltaTime();
    s_now += seconds;
    s_framePosts = std::exchange(s_posts, {});
    // What lasts and what hushes is settled before the mix advances, and the music switches before
    // the voices are gathered, so all of it is heard in the same frame.
    ApplyLasting();
    EndVolleys();
    HushOthers();
    s_mix.Advance(seconds);
    FollowSwitches();
    // Without a device in an unattended run no voices are made, but the sounds still advance and
    // end, so callbacks come as usual.
    const bool isHeard = s_isForDevice || !SystemInfo::isUnattended;
    std::vector<Voice> voices;
    for (Playing& playing : s_playing) {
        if (isHeard && playing.Sounds()) playing.AddVoices(voices, s_mix);
        playing.Advance(seconds, s_mix);
    }
    s_mixer->SetVoices(std::move(voices));
    EndFinished();
    if (s_isForDevice || SystemInfo::isUnattended) return;
    // Two values for each moment, left and right. A frame of half a second still gets only 0.1
    // seconds of sound. Unless somebody has asked, the buffer gets its size but isn't mixed.
    s_frameSound.resize(2 * static_cast<size_t>(std::lround(std::min(seconds, 0.1f) * Mixer::kRate)));
    if (s_isRecorded) s_mixer->Mix(s_frameSound);
}

// Whoever has asked once hears each frame.
std::span<const float> Audio::FrameSound() {
    // The first to ask gets the current frame mixed on the spot, and from then on EachFrame does
    // it.
    if (!std::exchange(s_isRecorded, true) && !s_frameSound.empty()) s_mixer->Mix(s_frameSound);
    return s_frameSound;
}
std::span<const PostedSound> AudioRecord::LastFrame() { return s_framePosts; }

std::vector<LastingSound> AudioRecord::Loops() {
    std::vector<LastingSound> loops;
    for (const Playing& playing : s_playing)
        if (playing.Lasts() && playing.Sounds() && !playing.IsStopping())
            loops.push_back({playing.Event()->Name, static_cast<float>(s_now - playing.begun), playing.Holder()});
    return loops;
}

void Audio::OpenDevice() {
    s_isForDevice = true;
    AudioDevice::Open([](std::span<float> stereo) { s_mixer->Mix(stereo); });
}

void Audio::CloseDevice() {
    // Closed before the flag falls, so that EachFrame doesn't mix while the device may still be
    // doing so.
    AudioDevice::Close();
    s_isForDevice = false;
}

// Forgets all sounds, banks and events. The sounds' callbacks aren't called.
void Audio::Reset() {
    s_playing.clear();
    // An open device goes on using the mixer, so it is only emptied then and not replaced.
    if (s_isForDevice)
        s_mixer->SetVoices({});
    else
        s_mixer.emplace();
    s_banks.clear();
    s_events = {};
    s_unknown.clear();
    s_mix = {};
    s_posts.clear();
    s_framePosts.clear();
    s_chance = RandomGenerator(0);
    s_frameSound.clear();
    s_isRecorded = false;
}
