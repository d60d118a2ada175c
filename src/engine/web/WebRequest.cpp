/*
 * Keeps the main thread's side of an HTTP request. The setters fill a Transfer, the first Send
 * hands the request to the one carrier, and Finish takes over what the transfer brought back. The
 * carrier is made on demand: WebInStep while Step::IsOn() holds, else WebWorker.
 */
#include "engine/web/WebRequest.h"

#include "engine/net/Step.h"
#include "engine/scene/Errors.h"
#include "engine/scene/FrameLoop.h"
#include "engine/web/WebInStep.h"
#include "engine/web/WebWorker.h"

namespace {
std::unique_ptr<WebCarrier> s_carrier;

void StopCarrier() { s_carrier.reset(); }

// Made for the first request, gone with the world.
WebCarrier& Carrier() {
    // The static's initialiser runs once, so StopCarrier is registered a single time, however many
    // carriers come and go.
    static const bool s_isWatched = (FrameLoop::OnReset.Add<&StopCarrier>(), true);
    if (s_isWatched && !s_carrier)
        s_carrier = Step::IsOn() ? std::unique_ptr<WebCarrier>(new WebInStep) : std::make_unique<WebWorker>();
    return *s_carrier;
}
}  // namespace

WebRequest::WebRequest(std::string address) : m_transfer(std::make_shared<Transfer>()) {
    m_transfer->address = std::move(address);
}

Ref<WebRequest> WebRequest::Get(std::string address) { return New<WebRequest>(std::move(address)); }

Ref<WebRequest> WebRequest::Post(std::string address, std::string body) {
    auto request = New<WebRequest>(std::move(address));
    request->m_transfer->isPost = true;
    request->m_transfer->body = std::move(body);
    request->SetHeader("Content-Type", "application/json; charset=utf-8");
    return request;
}

void WebRequest::SetHeader(const std::string& name, std::string value) { m_transfer->headers[name] = std::move(value); }

void WebRequest::SetPatience(int seconds) { m_transfer->patience = seconds; }

WebRequest* WebRequest::Send() {
    if (!std::exchange(m_isSent, true)) Carrier().Send(this);
    return this;
}

void WebRequest::Abort() {
    // Asks for s_carrier directly, so that aborting doesn't create a carrier.
    if (s_carrier && !IsDone()) s_carrier->Abort(this);
}

// IsDone reads m_result, which is therefore set after the answer, error and status, but before
// OnCompleted tells anyone.
void WebRequest::Finish() {
    m_answer = std::move(m_transfer->answer);
    m_error = std::move(m_transfer->error);
    m_statusCode = m_transfer->statusCode;
    m_result = m_transfer->result;
    GuardCallback([this] { OnCompleted(this); });
}
