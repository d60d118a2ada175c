#pragma once
#include "engine/net/Step.h"
#include "engine/net/WebCarrier.h"

// What a program asks a web server in the same step, and what that one answers.
struct WebQuestion {
    std::string path;
    std::string token;
    std::string body;
};

// Takes requests to whoever serves their port in the step, and so their answers always come in the same frame.
class WebInStep : public WebCarrier {
public:
    ~WebInStep() override;

    void Send(WebRequest* request) override;
    void Abort(WebRequest* request) override;

    static StepLetter Write(const WebQuestion& question, uint32_t from, int to);
    static WebQuestion Read(const StepLetter& letter);
    static StepLetter Answer(int from, uint32_t to, int status, const std::string& body);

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
