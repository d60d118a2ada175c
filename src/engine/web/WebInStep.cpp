/*
 * Carries web requests as letters between ports of Step instead of over HTTP. Send opens a port of
 * its own for each request and posts a look for the answer, which repeats through FrameLoop while
 * requests are open. A request ends with its answer or when its time is over; then its port is
 * closed and the base class finishes it.
 */
#include "engine/web/WebInStep.h"

#include "engine/net/Message.h"
#include "engine/net/WebLetters.h"
#include "engine/scene/FrameLoop.h"

WebInStep::~WebInStep() {
    for (const Asked& asked : m_asked) Step::Close(asked.port);
}

// The path and the port of an address such as http://127.0.0.1:7780/ranking; port 0 where it isn't in the step.
static std::pair<std::string, int> PlaceOf(const std::string& address) {
    static constexpr std::string_view kHere = "http://127.0.0.1:";
    if (!address.starts_with(kHere)) return {};
    // Without a slash the path is empty.
    const size_t path = std::min(address.find('/', kHere.size()), address.size());
    // The number ends at the first character that is no digit, so the slash needs no cutting off.
    return {address.substr(path), std::atoi(address.c_str() + kHere.size())};
}

void WebInStep::Send(WebRequest* request) {
    static constexpr std::string_view kBearer = "Bearer ";
    Transfer* transfer = Keep(request);
    const auto [path, port] = PlaceOf(transfer->address);
    const std::string& word = transfer->headers["Authorization"];
    const uint32_t own = StepLetter::kWebPorts + Step::NewPort();
    Step::Open(own);
    const std::string token = word.starts_with(kBearer) ? word.substr(kBearer.size()) : "";
    if (port != 0) Step::Send(WebLetters::Write({path, token, transfer->body}, own, port));
    // An address outside the step gets no letter and a time of 0, so it fails at a later look
    // instead of inside Send.
    m_asked.push_back({transfer, own, port != 0 ? Step::Seconds() + transfer->patience : 0});
    LookAgain();
}

void WebInStep::Abort(WebRequest* request) {
    const auto found = std::ranges::find(m_asked, Of(request), &Asked::transfer);
    // The request isn't finished here: the next look finds its time over, unless an answer is
    // there already.
    if (found != m_asked.end()) found->until = 0;
}

void WebInStep::LookForAnswers() {
    // Cleared first, so that a Send during this look can post the next one.
    m_isLooking = false;
    std::vector<const Transfer*> ended;
    std::erase_if(m_asked, [&](const Asked& asked) {
        if (!HasEnded(asked)) return false;
        Step::Close(asked.port);
        ended.push_back(asked.transfer);
        return true;
    });
    // Comes after the entries have left m_asked, since they point to transfers that the requests
    // own, and since a Send set off by Finish would change the list during the search.
    for (const Transfer* transfer : ended) Finish(transfer);
    if (!m_asked.empty()) LookAgain();
}

void WebInStep::LookAgain() {
    // However many requests are open, one look at a time is waiting.
    if (!std::exchange(m_isLooking, true)) FrameLoop::Post([this] { LookForAnswers(); });
}

bool WebInStep::HasEnded(const Asked& asked) {
    Transfer& transfer = *asked.transfer;
    const std::optional<StepLetter> letter = Step::Receive(asked.port);
    if (!letter) {
        // Written at each look without a letter; an answer that still comes replaces it.
        transfer.result = WebResult::ConnectionError;
        transfer.error = "nobody answers";
        return asked.until < Step::Seconds();
    }
    MessageReader answer(letter->text);
    // The status comes first in the letter, and what remains is the body.
    transfer.statusCode = answer.Read<int>();
    transfer.answer = answer.Rest();
    // A 404 is an answer too: it ends as ProtocolError, with its body kept.
    const bool isFine = transfer.statusCode < 400;
    transfer.result = isFine ? WebResult::Success : WebResult::ProtocolError;
    transfer.error = isFine ? "" : Format("the server answered with status {0}", transfer.statusCode);
    return true;
}
