/*
 * Forks a process that keeps the steps of the others and runs a relay in the same rounds, until
 * the meeting is destroyed.
 */
#pragma once
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "engine/core/Log.h"
#include "engine/net/RelayProtocol.h"
#include "engine/net/RelayServer.h"
#include "engine/net/StepKeeper.h"

// Of processes that keep step, with a relay. It begins once all are there.
class Meeting {
public:
    explicit Meeting(const StepTerms& terms) {
        m_keeper = fork();
        if (m_keeper != 0) return;
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        StepKeeper keeper(m_file, terms);
        RelayServer relay(kUsualRelayPort);
        while (keeper.BeginRound()) {
            relay.Update(Step::Seconds());
            keeper.EndRound();
        }
        // Leaves without running the destructors and exit handlers inherited from the test.
        _exit(0);
    }
    ~Meeting() {
        Step::Leave();
        kill(m_keeper, SIGKILL);
        waitpid(m_keeper, nullptr, 0);
        unlink(m_file.c_str());
    }
    Meeting(const Meeting&) = delete;

    bool TakeSeat(int seat) const { return Step::Join({m_file, seat}); }

private:
    // Set before the constructor forks, so both processes use the same name, made from the
    // parent's id.
    const std::string m_file = Format("/tmp/meeting-{0}", getpid());
    pid_t m_keeper = 0;
};
