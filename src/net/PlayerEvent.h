#pragma once
#include "net/PlayerStateNbe.h"
#include "net/SharedEvent.h"

// Whom an event happens to: the player's copy on the other peer, or the player on his own peer as well.
enum class Whom { Copy, Everybody };

// Something that a player does, or that happens to him, and then to his copy on the other peer. It is declared in the
// .cpp of the class to which it happens, and told without asking for a partner: alone, nobody hears of it.
//
//     static const PlayerEvent<int> s_changeGun({2075711478, 2282912511}, &PlayerController::RemotePlayerChangeGun);
//     s_changeGun.Tell(this, change);
//
// The action takes the player before the arguments, or the arguments alone.
template <class... Args>
class PlayerEvent {
public:
    template <class Action>
    PlayerEvent(EventIds ids, Action action, EventPath path = EventPath::ToOthers, Whom whom = Whom::Copy,
                CallRight right = CallRight::Owner, Delivery delivery = Delivery::Reliable)
        : m_right(right),
          m_event(
              ids, path,
              [action, whom](PlayerStateNbe* state, const Args&... arguments) {
                  PlayerController* player = state->IsOwner() && whom == Whom::Copy ? nullptr : state->HoldPlayer();
                  if (!player) return;
                  if constexpr (std::is_invocable_v<Action, PlayerController*, const Args&...>)
                      std::invoke(action, player, arguments...);
                  else
                      action(arguments...);
              },
              right, delivery) {}

    // Of somebody else's player only that peer tells, unless anybody may.
    void Tell(const PlayerController* player, const Args&... arguments) const {
        m_event.Tell(PlayerStateNbe::Of(player, m_right), arguments...);
    }
    // Of this peer's player.
    void Tell(const Args&... arguments) const { m_event.Tell(PlayerStateNbe::Own(), arguments...); }

private:
    CallRight m_right;
    SharedEvent<PlayerStateNbe, Args...> m_event;
};
