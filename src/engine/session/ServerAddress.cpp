/*
 * Splits an address as written by people into the host, the port for the rooms and the base URL of
 * the online service. The constructor lets curl take the text apart through PartOf, and for an
 * address without a scheme IsNear decides between http and https.
 */
#include "engine/session/ServerAddress.h"

#include <arpa/inet.h>
#include <curl/curl.h>

#include <algorithm>
#include <cstdlib>
#include <memory>

#include "engine/text/TextParts.h"
#include "engine/text/Utf8.h"

// Empty for a part the address lacks. With flags 0 curl doesn't fill in the scheme's usual port,
// so an unwritten port is empty too. The text belongs to curl and is copied before it is freed.
static std::string PartOf(CURLU* url, CURLUPart part) {
    char* text = nullptr;
    if (curl_url_get(url, part, &text, 0) != CURLUE_OK) return {};
    std::string result = text;
    curl_free(text);
    return result;
}

// Whether only one's own network, or one that friends have made, leads there.
static bool IsNear(const std::string& host) {
    static constexpr struct {
        uint32_t first;
        int bits;
    } kNetworks[] = {{0x7f000000, 8},  {0x0a000000, 8},  {0xac100000, 12},
                     {0xc0a80000, 16}, {0xa9fe0000, 16}, {0x64400000, 10}};
    // As routers give them. Whoever is at such a .box out there needs https:// before it.
    constexpr std::string_view kEndings[] = {".box", ".home",  ".home.arpa",  ".internal",
                                             ".lan", ".local", ".localdomain"};
    in_addr number{};
    if (inet_pton(AF_INET, host.c_str(), &number) == 1)
        return std::ranges::any_of(kNetworks, [address = ntohl(number.s_addr)](const auto& network) {
            return (address ^ network.first) >> (32 - network.bits) == 0;
        });
    return host.find_first_of(".:") == std::string::npos ||
           std::ranges::any_of(kEndings, [&host](std::string_view ending) { return host.ends_with(ending); });
}

// The service starts as a copy of the host, which works because host is declared before it. Both
// keep the trimmed text if curl can't read it.
ServerAddress::ServerAddress(const std::string& text) : host(Trim(text)), service(host) {
    if (host.empty()) return;
    const bool isBare = host.find("://") == std::string::npos;
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), &curl_url_cleanup);
    // What is no address leads nowhere, and the log says so.
    if (curl_url_set(url.get(), CURLUPART_URL, ((isBare ? "http://" : "") + host).c_str(), 0) != CURLUE_OK) return;
    host = Utf8::LowerCase(PartOf(url.get(), CURLUPART_HOST));
    const bool isSecure = isBare ? !IsNear(host) : PartOf(url.get(), CURLUPART_SCHEME) == "https";
    std::string port = PartOf(url.get(), CURLUPART_PORT);
    if (!port.empty() && (isBare || !isSecure)) roomPort = std::atoi(port.c_str());
    if (isBare) port = isSecure ? "" : std::to_string(roomPort);
    service = (isSecure ? "https://" : "http://") + host + (port.empty() ? "" : ":" + port) +
              PartOf(url.get(), CURLUPART_PATH);
    // An address without a path has "/" from curl, which goes here.
    service.resize(service.find_last_not_of('/') + 1);
}
