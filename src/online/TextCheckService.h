#pragma once
#include "core/SingletonBase.h"
#include "engine/core/Dictionary.h"
#include "engine/scene/Task.h"

// Where a text is to be read: as a name or description, or in the chat.
enum class TextCheckSceneType : int { Info = 0, Chat = 1 };

class TextCheckService : public SingletonBase<TextCheckService> {
public:
    // What is to be shown of a text that a player wrote.
    Task<std::string> TextCheckQuery(std::string text, TextCheckSceneType sceneType);

private:
    Dictionary<std::string, std::string> m_TextCheckCache;
};
