#pragma once
#include "engine/net/Network.h"
#include "net/MonsterStateNbe.h"
#include "net/SharedEvent.h"

// Something that befalls an enemy on one peer, whether the host's or not, and then on the other one, too:
//
//     static const MonsterEvent<> s_givesUp("GivesUp", &GiveUp);
//     s_givesUp.Tell(enemy);
//
// Of an enemy that only this peer has, nobody hears.
template <class... Args>
class MonsterEvent : public SharedEvent<MonsterStateNbe, uint64_t, Args...> {
public:
    MonsterEvent(const char* name, std::function<void(AIActor* monster, const Args&... arguments)> action)
        : SharedEvent<MonsterStateNbe, uint64_t, Args...>(
              Format("MonsterStateNbe.{0}", name), EventPath::ToAll,
              [action = std::move(action)](MonsterStateNbe* nbe, uint64_t sender, const Args&... arguments) {
                  AIActor* held = sender == Network::LocalClientId() ? nullptr : nbe->HoldMonster();
                  if (held) action(held, arguments...);
              },
              CallRight::Anybody) {}

    using SharedEvent<MonsterStateNbe, uint64_t, Args...>::Tell;
    void Tell(const AIActor* monster, const Args&... arguments) const {
        MonsterStateNbe* nbe = nullptr;
        if (MonsterStateNbe::GetMonsterNbe(monster->NetObjID, nbe)) Tell(nbe, Network::LocalClientId(), arguments...);
    }
};
