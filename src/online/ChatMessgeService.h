#pragma once
#include "app/SingletonBase.h"

// The lines of the chat that are not yet shown.
class ChatMessgeService : public SingletonBase<ChatMessgeService> {
public:
    // Listens to the team.
    void Init();
    void OnCommonMessageGet(const std::string& content) { AddChatMessge(content); }

    void AddChatMessge(const std::string& content) { m_chatDataList.push_back(content); }
    int GetChatMessageCount() const { return static_cast<int>(m_chatDataList.size()); }
    const std::vector<std::string>& ChatDataList() const { return m_chatDataList; }
    void ClearAllMessge() { m_chatDataList.clear(); }

private:
    std::vector<std::string> m_chatDataList;
    bool m_isListening = false;
};
