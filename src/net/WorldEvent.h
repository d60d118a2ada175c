#pragma once
#include "engine/scene/Scene.h"
#include "net/ClientBaseNbe.h"
#include "net/SharedEvent.h"

// On which of the peers that hear of an event it happens: on all, or not on the one that tells it.
enum class Hearers { All, Others };

// Something that happens to the world or the run on one peer, and then on the other. It is declared in the .cpp of the
// class to which it happens, and told without asking for a partner: alone, nobody hears of it.
//
//     static const WorldEvent<bool> s_rainbowRun("RainbowModeSync", EventPath::FromHost, &ApplyRainbowRun);
//     s_rainbowRun.Tell(isOn);
//
// A method is called on the only object of its class, if there is one.
template <class... Args>
class WorldEvent {
public:
    template <class Action>
    WorldEvent(std::string_view name, EventPath path, Action action, Hearers hearers = Hearers::Others)
        : m_event(Format("ClientBaseNbe.{0}", name), path,
                  [action, hearers](ClientBaseNbe* hub, const Args&... arguments) {
                      if (!ClientBaseNbe::Own() || (hub->IsOwner() && hearers == Hearers::Others)) return;
                      if constexpr (std::is_member_function_pointer_v<Action>)
                          CallOnly(action, arguments...);
                      else
                          action(arguments...);
                  }) {}

    void Tell(const Args&... arguments) const { m_event.Tell(ClientBaseNbe::Own(), arguments...); }
    // The host's word to somebody who has joined.
    void TellOnly(uint64_t clientId, const Args&... arguments) const {
        m_event.TellOnly(ClientBaseNbe::Own(), TargetsOf(EventPath::ToOwner, clientId), arguments...);
    }

private:
    template <class Owner, class Method>
    static void CallOnly(Method Owner::* method, const Args&... arguments) {
        if (Owner* found = FindFirst<Owner>(true)) (found->*method)(arguments...);
    }

    SharedEvent<ClientBaseNbe, Args...> m_event;
};
