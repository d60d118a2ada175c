#pragma once
#include "app/SingletonBase.h"

// The lines of the chat that are not yet shown.
class ChatMessgeService : public SingletonBase<ChatMessgeService> {
public:
    void Init();

    void AddChatMessge(const std::string& content) { m_chatDataList.push_back(content); }
    const std::vector<std::string>& ChatDataList() const { return m_chatDataList; }
    void ClearAllMessge() { m_chatDataList.clear(); }

private:
    std::vector<std::string> m_chatDataList;
};
