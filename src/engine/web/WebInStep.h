#pragma once
#include "engine/web/WebCarrier.h"

// Takes requests to whoever serves their port in the step, and so their answers always come in the same frame.
class WebInStep : public WebCarrier {
public:
    ~WebInStep() override;

    void Send(WebRequest* request) override;
    void Abort(WebRequest* request) override;

private:
    struct Asked {
        Transfer* transfer;
        uint32_t port;  // for the answer
        double until;
    };

    void LookForAnswers();
    void LookAgain();
    static bool HasEnded(const Asked& asked);

    std::vector<Asked> m_asked;
    bool m_isLooking = false;
};
