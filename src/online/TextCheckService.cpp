/*
 * Has a text filtered by the query for its scene and remembers the result, so that the same text
 * is asked about only once it is not yet known.
 */
#include "online/TextCheckService.h"

#include "net/PlayerService.h"
#include "online/SDKEntry.h"
#include "online/SDKRecords.h"

Task<std::string> TextCheckService::TextCheckQuery(std::string text, TextCheckSceneType sceneType) {
    if (const std::string* known = m_TextCheckCache.Find(text)) co_return *known;
    const std::string userId = PlayerService::SelfPlayerObjectId();
    const std::optional<SDKTextCheckResponse> answer = sceneType == TextCheckSceneType::Chat
                                                           ? co_await SDKEntry::TextCheckChatSceneQuery(text, userId)
                                                           : co_await SDKEntry::TextCheckInfoSceneQuery(text, userId);
    // Without a result the text comes back unchanged and isn't remembered, so the next call asks
    // again.
    if (!answer || !answer->HasResult) co_return text;
    co_return m_TextCheckCache[text] = answer->ResultInfo.filtered_text;
}
