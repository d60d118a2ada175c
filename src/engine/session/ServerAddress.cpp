#include "engine/session/ServerAddress.h"

#include <curl/curl.h>

#include <cstdlib>
#include <memory>

static std::string PartOf(CURLU* url, CURLUPart part) {
    char* text = nullptr;
    if (curl_url_get(url, part, &text, 0) != CURLUE_OK) return {};
    std::string result = text;
    curl_free(text);
    return result;
}

ServerAddress::ServerAddress(const std::string& text) : host(text), service(text) {
    if (text.empty()) return;
    const bool isProgram = text.find("://") == std::string::npos;
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), &curl_url_cleanup);
    // What is no address leads nowhere, and the log says so.
    if (curl_url_set(url.get(), CURLUPART_URL, ((isProgram ? "http://" : "") + text).c_str(), 0) != CURLUE_OK) return;
    host = PartOf(url.get(), CURLUPART_HOST);
    const std::string scheme = PartOf(url.get(), CURLUPART_SCHEME);
    std::string port = PartOf(url.get(), CURLUPART_PORT);
    if (port.empty() && isProgram) port = std::to_string(kUsualRelayPort);
    if (!port.empty() && scheme != "https") roomPort = std::atoi(port.c_str());
    service = scheme + "://" + host + (port.empty() ? "" : ":" + port) + PartOf(url.get(), CURLUPART_PATH);
    service.resize(service.find_last_not_of('/') + 1);
}
