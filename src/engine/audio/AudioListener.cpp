/*
 * Enabled listeners wait here in order, so when the last is disabled the one enabled before it
 * takes over.
 */
#include "engine/audio/AudioPlaces.h"

CLASS(AudioListener, Component);

static std::vector<AudioListener*> s_listeners;

AudioListener* AudioListener::Current() { return s_listeners.empty() ? nullptr : s_listeners.back(); }

void AudioListener::WhenEnabled() { s_listeners.push_back(this); }

void AudioListener::WhenDisabled() { std::erase(s_listeners, this); }
