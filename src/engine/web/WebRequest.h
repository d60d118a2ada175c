#pragma once
#include "engine/core/Routine.h"

ENUM(WebResult, InProgress, Success, ConnectionError, ProtocolError, DataProcessingError);

// One HTTP request and its answer:
//
//     Ref<WebRequest> request = WebRequest::Post(address, ToJson(body));
//     co_await request->Send();
//     if (request->Result() == WebResult::Success) Read(request->Text());
//
// Servers are checked against the system's certificates. Whoever is silent for too long counts as not there: no request
// lasts for ever. There is no second try. Dropping the request doesn't end it; Abort does.
class WebRequest final : public Operation {
public:
    explicit WebRequest(std::string address);
    static Ref<WebRequest> Get(std::string address);
    // As JSON, unless SetHeader says otherwise.
    static Ref<WebRequest> Post(std::string address, std::string body);

    void SetHeader(const std::string& name, std::string value);
    // For how many seconds the server may be silent: 10, unless it answers only when there is something to tell.
    void SetPatience(int seconds);
    // Returns the request itself, to be awaited.
    WebRequest* Send();
    // Ends it with a ConnectionError.
    void Abort();

    bool IsDone() const override { return m_result != WebResult::InProgress; }
    WebResult Result() const { return m_result; }
    // What went wrong; empty after a success.
    const std::string& Error() const { return m_error; }
    // 0 when the server didn't answer.
    int StatusCode() const { return m_statusCode; }
    // The answer's body as it came: UTF-8, a picture's bytes and so on.
    const std::string& Text() const { return m_answer; }

private:
    friend class WebCarrier;
    struct Transfer;

    void Finish();

    std::shared_ptr<Transfer> m_transfer;
    WebResult m_result = WebResult::InProgress;
    std::string m_error;
    std::string m_answer;
    int m_statusCode = 0;
    bool m_isSent = false;
};
