#pragma once
#include <memory>

// Keeps players from everything else while the game waits for a service, as long as this or a copy of it lives. Whoever
// is to answer takes one along, so that it goes with the answer, and also when there will never be one:
//     service->AskFriend(id, [waiting = WaitingSign()](bool isFriend) { ... });
class WaitingSign {
public:
    WaitingSign();
    // For what he can do without: soon he is told what he waits for, and may go back. Who answers then asks WasLeft().
    static WaitingSign Leavable();
    bool WasLeft() const;

    // Whether he may leave all that he waits for now.
    static bool CanLeave();
    static void Leave();

private:
    class Wait;
    explicit WaitingSign(std::shared_ptr<Wait> wait);

    std::shared_ptr<Wait> m_wait;
};

// Hides the sign while the player himself is asked something.
class WaitingBreak {
public:
    WaitingBreak();

private:
    std::shared_ptr<void> m_hold;
};
