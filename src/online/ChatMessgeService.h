#pragma once
#include "core/SingletonBase.h"

// One line of the chat as it is shown, with its colours.
struct MessgeData {
    std::string content;
};

// The lines of the chat that are not yet shown. Whoever shows them takes them all, and then clears them.
class ChatMessgeService : public SingletonBase<ChatMessgeService> {
public:
    // Listens to the team.
    void Init();
    void OnCommonMessageGet(const std::string& content) { AddChatMessge(content); }

    void AddChatMessge(const std::string& content);
    int GetChatMessageCount() const { return static_cast<int>(ChatDataList.size()); }
    // Null when there is no such line. The oldest is 0.
    const MessgeData* GetChatMessge(int index) const;
    void ClearAllMessge() { ChatDataList.clear(); }

private:
    std::vector<MessgeData> ChatDataList;
    bool m_isListening = false;
};
