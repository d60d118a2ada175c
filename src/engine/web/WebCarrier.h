#pragma once
#include <curl/curl.h>

#include "engine/web/WebRequest.h"

// What goes over to the carrier and comes back. Where that is a thread, only one of the two uses it at a time.
struct WebRequest::Transfer {
    std::string address;
    std::map<std::string, std::string> headers;
    std::string body;
    bool isPost = false;
    int patience = 10;  // seconds

    CURL* handle = nullptr;
    curl_slist* headerLines = nullptr;

    WebResult result = WebResult::InProgress;
    std::string answer;
    int statusCode = 0;
    std::string error;
    char errorText[CURL_ERROR_SIZE] = "";
};

// Brings requests to their servers, and back with the answers.
class WebCarrier {
public:
    virtual ~WebCarrier() = default;

    virtual void Send(WebRequest* request) = 0;
    virtual void Abort(WebRequest* request) = 0;

protected:
    using Transfer = WebRequest::Transfer;

    // Of a request that is kept until it is finished.
    Transfer* Keep(WebRequest* request);
    static Transfer* Of(const WebRequest* request) { return request->m_transfer.get(); }
    void Finish(const Transfer* transfer);

private:
    std::vector<Ref<WebRequest>> m_sent;
};
