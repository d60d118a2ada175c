/*
 * Holds a reference to each sent request until its transfer is finished.
 */
#include "engine/web/WebCarrier.h"

WebRequest::Transfer* WebCarrier::Keep(WebRequest* request) {
    m_sent.push_back(request);
    return Of(request);
}

// The transfer must be of a kept request.
void WebCarrier::Finish(const Transfer* transfer) {
    auto found = std::ranges::find_if(m_sent, [&](auto& request) { return Of(request.Get()) == transfer; });
    // Keeps the request alive past the erase.
    Ref<WebRequest> request = *found;
    m_sent.erase(found);
    request->Finish();
}
