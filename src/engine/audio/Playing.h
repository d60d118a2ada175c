#pragma once
#include "engine/audio/AudioEvent.h"
#include "engine/audio/Mixer.h"
#include "engine/scene/GameObject.h"

class AudioMix;

// A posted event from its start to its end. It goes by the game's clock and hears nothing of the mixer, so that it ends
// in the same frame on every machine.
class Playing {
public:
    uint32_t id = 0;  // 0 for music that was replaced and only fades away
    std::function<void(uint32_t playingId)> whenEnded;
    double begun = 0;  // by the clock of all sounds

    // The clip is null for events that don't sound.
    Playing(uint32_t voiceId, AudioEvent* event, GameObject* object, AudioClip* clip, float speed);
    // Music begins with another opening each time.
    void SetOpening(int opening) { m_opening = opening; }

    AudioEvent* Event() const { return m_event; }
    GameObject* Object() const { return m_object; }
    const class Object* Shooter() const { return m_object.Identity(); }  // also when he is gone
    bool IsOn(const GameObject* object) const { return m_object.Identity() == object; }
    // Whether there is something to hear, and whether that is to go on.
    bool Sounds() const { return m_clip != nullptr; }
    bool IsStopping() const { return m_isStopping; }
    // Before that it can be changed without a break.
    bool WasHeard() const { return m_seconds > 0; }
    // Ends with him.
    void HoldFor(Component* holder) { m_holder = holder; }
    Component* Holder() const { return m_holder; }
    bool IsHeldBy(const Component* holder) const { return m_holder.Identity() == holder; }
    // Whether it goes on until it is stopped.
    bool Lasts() const { return m_holder.Identity() != nullptr; }
    // Stands still, and goes on from there; or is only unheard. What nobody has heard yet waits with its beginning.
    void SetIsStill(bool isStill);
    void SetIsMute(bool isMute) { m_isMute = isMute; }
    // Of this time only.
    void ScaleVolume(float volume) { m_volume *= volume; }
    // So long it has gone on before.
    void SetKnownFor(float seconds) { m_known = seconds; }
    // Is the how manieth sound of a volley. From the second one on it stands for shots that are still to come.
    void SetInVolley(int number);
    bool StandsForShots() const { return m_inVolley > 1; }
    // One more is fired at once.
    void AddShot() { ++m_shots; }
    void Bend(float semitones) { m_bend = Mathf::Exp2(semitones / 12); }
    void FadeIn(float seconds);
    void Stop(float fadeSeconds);

    // The volume that it leaves to those that yield.
    float Hushes() const;
    // Has only just begun, and isn't a volley that goes on.
    bool IsNews() const;

    void Advance(float seconds, const AudioMix& mix);
    bool HasEnded() const;
    void AddVoices(std::vector<Voice>& voices, const AudioMix& mix);
    AudioClip* Clip() const { return m_clip; }
    // The same piece goes on as if nothing had happened, and the other one is over.
    void TakeOver(Playing& other);
    // Goes on from the same place of the bar.
    void KeepStepWith(const Playing& other) { m_inStepWith = other.m_voiceId; }
    // Goes on from the same place of the tune, but in the full end of the piece.
    void BeginEndOf(const Playing& other, float fadeSeconds);
    bool IsEnd() const { return m_isEnd; }

private:
    bool StandsStill() const { return m_isStill && m_presence == 0; }
    void EndSoon();
    float Fanfare() const;
    float Settled() const;

    uint32_t m_voiceId;
    uint32_t m_inStepWith = 0;
    int m_opening = 0;
    bool m_isEnd = false;
    Ref<AudioEvent> m_event;
    Ref<GameObject> m_object;
    Ref<Component> m_holder;
    Ref<AudioClip> m_clip;
    std::shared_ptr<AudioSource> m_source;  // from when it is first heard
    std::optional<Vector3> m_place;
    float m_speed;
    float m_bend = 1;
    float m_width;
    float m_volume = 1;
    float m_known = 0;
    int m_inVolley = 1;
    int m_shots = 1;
    float m_seconds = 0;
    float m_fade = 1;
    float m_fadeSpeed = 0;  // a second
    float m_presence = 1;   // 0 while it stands still or is mute
    bool m_isStopping = false;
    bool m_isStill = false, m_isMute = false;
};
